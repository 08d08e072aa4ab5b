import { parseMediaFilename } from '../../../lib/library/filename-parser.ts';
import { MAX_DEPTH } from '../../../lib/library/folders.ts';
import { says, type Tie } from '../ties.ts';

/** A row of the table that shows what becomes of a file's name. */
const named = (file: string): Tie => {
  const { artist, title } = parseMediaFilename(file);
  return { words: [`${file} | `, ' | ', ''], figures: [artist ?? 'None', title ?? 'None'] };
};

export const figures: readonly Tie[] = [
  says`up to ${MAX_DEPTH} deep`,
  named('Lanterns - Summer Again.mp4'),
  named('Lanterns - Summer Again (Official Video) [HD].mp4'),
  named('Lanterns - Summer Again (One More Time).mp4'),
  named('Summer Again.mp4'),
];
