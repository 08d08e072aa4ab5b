import { randomUUID } from 'node:crypto';
import { open, realpath, rename, rm } from 'node:fs/promises';
import { basename, dirname, join } from 'node:path';
import { getSystemErrorMessage } from 'node:util';

/** Waits until a written file is on the disk itself. A slow stick takes seconds, in which the caller goes on with its work. */
const flush = async (path: string) => {
  await using file = await open(path, 'r+');
  await file.sync();
};

/** Tells a failed write with the path that the host chose: the system's own text names the hidden file beside it. */
const inPlainWords = (error: unknown, path: string, unfinished: string): unknown => {
  const { errno, path: about = unfinished } = error as NodeJS.ErrnoException;
  if (!errno || about !== unfinished) return error;
  return new Error(`${getSystemErrorMessage(errno)}: ${path}`, { cause: error });
};

/**
 * Puts a file in its place only once it is complete. `write` gets the path of a hidden file beside the target; a failure, or
 * the end of the process half way, leaves whatever stood at `path` as it was.
 */
export const replaceFile = async (path: string, write: (unfinished: string) => Promise<void>): Promise<void> => {
  const target = await realpath(path).catch(() => path);
  const unfinished = join(dirname(target), `.${basename(target).slice(0, 50)}.${randomUUID().slice(0, 8)}.part`);
  try {
    await write(unfinished);
    await flush(unfinished);
    await rename(unfinished, target);
  } catch (error) {
    await rm(unfinished, { force: true });
    throw inPlainWords(error, path, unfinished);
  }
};
