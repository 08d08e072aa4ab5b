/** Words on a card's square: where lines may break, and how large they can be. */

export interface TextBlock {
  text: string;
  family: string;
  size: number;
}

export interface FittedBlock<Block> {
  block: Block;
  size: number;
  lines: string[];
}

/**
 * One `scale` holds for all the blocks. `fits` is false when even the smallest scale allowed is
 * too large; the lines are there to be drawn all the same.
 */
export interface FittedText<Block> {
  scale: number;
  fits: boolean;
  blocks: FittedBlock<Block>[];
}

const words = new Intl.Segmenter(undefined, { granularity: 'word' });
const characters = new Intl.Segmenter(undefined, { granularity: 'grapheme' });

/** Scripts that put no spaces between their words. */
const UNSPACED =
  /[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Thai}\p{Script=Lao}\p{Script=Khmer}\p{Script=Myanmar}]/u;

/** The pieces between which a line may break. Punctuation stays with the word before it. */
export const breakableChunks = (text: string): string[] => {
  const chunks: string[] = [];
  let before: Intl.SegmentData | undefined;
  for (const segment of words.segment(text)) {
    // Both must be words: a bracket or a full stop beside a Thai or Chinese word is no place to
    // break.
    const isBetweenWords = before?.isWordLike && segment.isWordLike;
    const breaks =
      !before ||
      /\s$/.test(before.segment) ||
      (isBetweenWords && (UNSPACED.test(before.segment) || UNSPACED.test(segment.segment)));
    if (breaks) chunks.push(segment.segment);
    else chunks[chunks.length - 1] += segment.segment;
    before = segment;
  }
  return chunks;
};

/** A word wider than the line is broken, but never within a character. */
export const wrapCardText = (measure: (text: string) => number, text: string, maxWidth: number): string[] => {
  const lines: string[] = [];
  let line = '';
  const finishLine = () => {
    if (line.trim()) lines.push(line.trimEnd());
    line = '';
  };
  // Blanks at the end do not count, as `finishLine` cuts them off: "Like a " takes 6 characters of
  // the width, not 7.
  const fits = (piece: string) => measure((line + piece).trimEnd()) <= maxWidth;

  for (const chunk of breakableChunks(text)) {
    if (fits(chunk)) {
      line += chunk;
      continue;
    }
    finishLine();
    const start = chunk.trimStart();
    if (fits(start)) {
      line = start;
      continue;
    }
    for (const { segment } of characters.segment(start)) {
      // An empty line takes its first character even if that is too wide; a width of 0.5 still
      // gives one character a line. What is left of the word stays open, and the next chunk may
      // join it.
      if (line && !fits(segment)) finishLine();
      if (line || segment.trim()) line += segment;
    }
  }
  finishLine();
  return lines;
};

const HALVINGS = 8;

/** The largest text that fits, not below `minScale` of its size. */
export const fitCardText = <Block extends TextBlock>(
  measure: (text: string, block: Block, size: number) => number,
  blocks: readonly Block[],
  maxWidth: number,
  maxHeight: number,
  minScale: number,
  lineFactor = 1.2,
): FittedText<Block> => {
  const layOut = (scale: number): FittedText<Block> => {
    const fitted = blocks
      .filter(({ text }) => text)
      .map((block): FittedBlock<Block> => {
        const size = block.size * scale;
        return { block, size, lines: wrapCardText((text) => measure(text, block, size), block.text, maxWidth) };
      });
    const height = fitted.reduce((sum, { size, lines }) => sum + lines.length * size * lineFactor, 0);
    // The height alone does not tell: a single character wider than the room still makes a line.
    const isNarrow = fitted.every(({ block, size, lines }) =>
      lines.every((line) => measure(line, block, size) <= maxWidth),
    );
    return { scale, fits: height <= maxHeight && isNarrow, blocks: fitted };
  };

  const whole = layOut(1);
  if (whole.fits || minScale >= 1) return whole;
  let best = layOut(minScale);
  if (!best.fits) return best;
  // From here on `best` fits and `tooLarge` does not. Each round halves the gap between them, so 8
  // rounds between 0.5 and 1 leave 0.5 / 256, about 0.002. What comes back is a layout that was
  // tried and did fit.
  let tooLarge = 1;
  for (let halvings = 0; halvings < HALVINGS; halvings++) {
    const middle = layOut((best.scale + tooLarge) / 2);
    if (middle.fits) best = middle;
    else tooLarge = middle.scale;
  }
  return best;
};
