import { closeSync, fsyncSync, openSync } from 'node:fs';

/** Waits until a written file is on the disk itself, so that it outlives a loss of power. */
export const flushFile = (path: string) => {
  const file = openSync(path, 'r+');
  try {
    fsyncSync(file);
  } finally {
    closeSync(file);
  }
};
