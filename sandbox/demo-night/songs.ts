import { spawn } from 'node:child_process';
import { createHash } from 'node:crypto';
import { once } from 'node:events';
import { existsSync, mkdirSync, mkdtempSync, readFileSync, renameSync, rmSync } from 'node:fs';
import { join } from 'node:path';

const CACHE = join(import.meta.dirname, '../../node_modules/.cache/demo-night');
const MAKER = join(import.meta.dirname, 'make-songs.ts');

/** Songs made from other notes, or in another way, lie in another folder. */
const folderOfSongs = (): string => {
  const sources = ['tunes.ts', 'synthesiser.ts', 'make-songs.ts'].map((name) => join(import.meta.dirname, name));
  const digest = createHash('sha256');
  for (const source of sources) digest.update(readFileSync(source));
  return join(CACHE, digest.digest('hex').slice(0, 12));
};

/** The folder with the songs of Demo Night, made on first use and kept. */
export const madeSongs = async (): Promise<string> => {
  const folder = folderOfSongs();
  if (existsSync(folder)) return folder;
  mkdirSync(CACHE, { recursive: true });
  const unfinished = mkdtempSync(join(CACHE, 'making-'));
  try {
    const maker = spawn(process.execPath, [MAKER, unfinished], { stdio: ['ignore', 'ignore', 'inherit'] });
    const [code] = await once(maker, 'close');
    if (code !== 0) throw new Error('The songs of Demo Night could not be made.');
    // Another sandbox may have made them meanwhile.
    if (!existsSync(folder)) renameSync(unfinished, folder);
    return folder;
  } finally {
    rmSync(unfinished, { recursive: true, force: true });
  }
};
