/** Values by key in a file beside the database. Older versions also kept the host's session in it. */
import { existsSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { userDataPath } from '../shell/paths.ts';

export const storedValues = (): Record<string, unknown> => {
  const path = userDataPath('config.json');
  return existsSync(path) ? JSON.parse(readFileSync(path, 'utf8')) : {};
};

export const storeValues = (values: Readonly<Record<string, unknown>>) => {
  const path = userDataPath('config.json');
  writeFileSync(`${path}.part`, JSON.stringify(values, null, 2));
  renameSync(`${path}.part`, path);
};
