import { readdirSync, rmSync } from 'node:fs';
import { userDataPath } from '../shell/index.ts';

/** Removes what an export, an import or a restore that was killed has left behind: each is a whole copy of the database. */
export const removeUnfinishedCopies = () => {
  rmSync(userDataPath('exporting'), { recursive: true, force: true });
  for (const name of readdirSync(userDataPath())) {
    if (/\.db\.(part|restoring)(-journal)?$/.test(name)) rmSync(userDataPath(name), { force: true });
  }
};
