import { renameSync, writeFileSync } from 'node:fs';

/** Writes a small file of the application's own: it is there whole or as it was before, also after a loss of power. */
export const writeWhole = (path: string, content: string | Uint8Array, { mode = 0o666 } = {}) => {
  const unfinished = `${path}.part`;
  writeFileSync(unfinished, content, { mode, flush: true });
  renameSync(unfinished, path);
};
