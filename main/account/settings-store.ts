/** Values by key in a file beside the database. Older versions also kept the host's session in it. */
import { existsSync, readFileSync } from 'node:fs';
import { writeWhole } from '../../lib/files/write-whole.ts';
import { userDataPath } from '../shell/paths.ts';

export const storedValues = (): Record<string, unknown> => {
  const path = userDataPath('config.json');
  return existsSync(path) ? JSON.parse(readFileSync(path, 'utf8')) : {};
};

export const storeValues = (values: Readonly<Record<string, unknown>>) =>
  writeWhole(userDataPath('config.json'), JSON.stringify(values, null, 2));
