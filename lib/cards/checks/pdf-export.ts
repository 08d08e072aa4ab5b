import { once } from 'node:events';
import { writeFile } from 'node:fs/promises';
import { Worker } from 'node:worker_threads';
import { errorMessage } from '../../common/error-message.ts';
import { replaceFile } from '../../files/replace-file.ts';
import { keepProblemChars, type PrintedItem, type TextProblem } from './printed-text.ts';

/** The PDF was made and could not be saved: drawing it another way would fail at the same place. */
export class WriteFailed extends Error {}

type FindMissing = (bytes: Uint8Array, items: readonly PrintedItem[]) => TextProblem[] | Promise<TextProblem[]>;

const missingInWorker: FindMissing = async (bytes, items) => {
  const worker = new Worker(new URL('./pdf-check-worker.ts', import.meta.url), { workerData: { bytes, items } });
  const [missing] = await once(worker, 'message');
  return missing;
};

interface CheckedWrite {
  /** Nothing is on disk while it runs. */
  print: () => Promise<{ bytes: Uint8Array; overflow?: readonly string[] }>;
  items: readonly PrintedItem[];
  /** Characters that the host was warned of before and chose to print: asking again reads as not listening. */
  acceptedChars?: ReadonlySet<string>;
  /** True to save anyway. */
  confirmMissing: (missing: TextProblem[]) => Promise<boolean>;
  confirmOverflow?: (songs: readonly string[]) => Promise<boolean>;
  path: string;
  onCheckError?: (error: unknown) => void;
  findMissing?: FindMissing;
}

/**
 * Prints, checks the bytes for lost characters, asks about what the host should know, and only then replaces the file at
 * `path`, in one step. The check is advice: where it cannot run, the file is written all the same.
 */
export const writeCheckedPdf = async ({
  print,
  items,
  acceptedChars = new Set(),
  confirmMissing,
  confirmOverflow = async () => true,
  path,
  onCheckError = () => {},
  findMissing = missingInWorker,
}: CheckedWrite): Promise<'written' | 'cancelled'> => {
  const { bytes, overflow = [] } = await print();
  let missing: TextProblem[] = [];
  try {
    missing = keepProblemChars(await findMissing(bytes, items), (character) => !acceptedChars.has(character));
  } catch (error) {
    onCheckError(error);
  }
  if (missing.length && !(await confirmMissing(missing))) return 'cancelled';
  if (overflow.length && !(await confirmOverflow(overflow))) return 'cancelled';
  try {
    await replaceFile(path, (unfinished) => writeFile(unfinished, bytes));
  } catch (error) {
    throw new WriteFailed(errorMessage(error), { cause: error });
  }
  return 'written';
};
