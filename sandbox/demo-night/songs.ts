import { spawn } from 'node:child_process';
import { createHash } from 'node:crypto';
import { once } from 'node:events';
import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';

const CACHE = join(import.meta.dirname, '../../node_modules/.cache/demo-night');
const MAKER = join(import.meta.dirname, 'make-songs.ts');

/** Songs made from other notes, or in another way, lie in another folder. */
const folderOfSongs = (seconds: number): string => {
  const digest = createHash('sha256');
  for (const name of ['tunes.ts', 'synthesiser.ts', 'make-songs.ts']) {
    digest.update(readFileSync(join(import.meta.dirname, name)));
  }
  return join(CACHE, `${digest.digest('hex').slice(0, 12)}-${seconds}`);
};

/** The folder with the songs of Demo Night, made on first use and kept. */
export const madeSongs = async (seconds: number): Promise<string> => {
  const folder = folderOfSongs(seconds);
  if (existsSync(folder)) return folder;
  const maker = spawn(process.execPath, [MAKER, folder, String(seconds)], { stdio: ['ignore', 'ignore', 'inherit'] });
  await once(maker, 'close');
  if (!existsSync(folder)) throw new Error('The songs of Demo Night could not be made.');
  return folder;
};
