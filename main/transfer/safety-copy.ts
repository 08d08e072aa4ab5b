import { copyFileSync, renameSync, rmSync } from 'node:fs';
import { flushFile } from '../../lib/files/flush-file.ts';
import { dbPath } from '../database/index.ts';
import { userDataPath } from '../shell/index.ts';

/**
 * Keeps what is about to be replaced; restoring the copy undoes the replacement. Nothing of the core runs meanwhile, so the
 * copy has every write made until now. It gets its name when it is complete.
 */
export const makeSafetyCopy = (occasion: 'backup' | 'prerestore'): string => {
  const path = userDataPath(`tavelo-bingo-${occasion}-${Date.now()}.db`);
  const unfinished = `${path}.part`;
  try {
    copyFileSync(dbPath, unfinished);
    flushFile(unfinished);
    renameSync(unfinished, path);
  } finally {
    rmSync(unfinished, { force: true });
  }
  console.log(`Backup created: ${path}`);
  return path;
};
