/*
 * Checks, with widths reckoned by counting characters, that text is split into breakable pieces,
 * wrapped into lines and shrunk until it fits. Since each character is as wide as the size, the
 * widths in the wrapping cases are numbers of characters. The tables pass the text itself as the
 * assertion message, which names the case that failed.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { breakableChunks, fitCardText, wrapCardText } from './card-text.ts';

/** Every character is as wide as the text is high. */
const widthOf = (text: string, size = 1) => [...new Intl.Segmenter().segment(text)].length * size;

test('lines break between words, in every script', () => {
  const cases: [string, string[]][] = [
    ['Don’t Stop (Me) Now', ['Don’t ', 'Stop ', '(Me) ', 'Now']],
    ['<b>Bold</b> & Brave', ['<b>Bold</b> ', '& ', 'Brave']],
    ['月亮代表我的心', ['月亮', '代表', '我的', '心']],
    ['สวัสดีชาวโลก', ['สวัสดี', 'ชาว', 'โลก']],
    ['', []],
  ];
  for (const [text, chunks] of cases) assert.deepEqual(breakableChunks(text), chunks, text);
});

test('a line holds what fits; only a word too long for any line is broken, and never within a character', () => {
  const cases: [string, number, string[]][] = [
    ['Like a Rolling Stone', 10, ['Like a', 'Rolling', 'Stone']],
    ['  Spaces   galore ', 6, ['Spaces', 'galore']],
    ['A Donaudampfschiff', 6, ['A', 'Donaud', 'ampfsc', 'hiff']],
    ['👨‍👩‍👧‍👦👨‍👩‍👧‍👦👨‍👩‍👧‍👦', 2, ['👨‍👩‍👧‍👦👨‍👩‍👧‍👦', '👨‍👩‍👧‍👦']],
    ['Wide', 0.5, ['W', 'i', 'd', 'e']],
    ['   ', 5, []],
  ];
  for (const [text, width, lines] of cases) assert.deepEqual(wrapCardText(widthOf, text, width), lines, text);
});

test('text is as large as its room allows, whole blocks of it together', () => {
  const fit = (texts: string[], width: number, height: number, least: number) =>
    fitCardText(
      (text, _block, size) => widthOf(text, size),
      texts.map((text) => ({ text, family: 'Arial', size: 10 })),
      width,
      height,
      least,
    );
  const roomy = fit(['Prince', 'Kiss'], 100, 24, 0.5);
  assert.deepEqual(
    [roomy.scale, roomy.fits, roomy.blocks.map(({ lines }) => lines)],
    [1, true, [['Prince'], ['Kiss']]],
  );

  // Two lines of 10 × 1.2 need 24 at full size, so a height of 18 allows 0.75, and the search ends
  // at it or just below. The empty text gets no block.
  const tight = fit(['Prince', '', 'Kiss'], 100, 18, 0.5);
  assert.ok(tight.fits && tight.scale <= 0.75 && tight.scale > 0.74, `${tight.scale}`);
  assert.equal(tight.blocks.length, 2);

  // At half size ten characters go on a line, which makes three lines of 6 each: 18 where 12 is
  // allowed.
  const hopeless = fit(['Prince and The Revolution'], 50, 12, 0.5);
  assert.deepEqual([hopeless.scale, hopeless.fits], [0.5, false]);
});
