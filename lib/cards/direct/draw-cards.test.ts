/*
 * Draws whole decks into uncompressed A4 documents and reads positions, sizes and page counts back
 * from the PDF operators. The tests hold the layout to fixed numbers, so a changed margin or
 * header height shows up here. Each test changes only the part of the deck it is about.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { CardCell } from '../../common/cards/grid.ts';
import { SEED_ROW } from '../card-settings-defaults.ts';
import { createCardDocument } from './card-fonts.ts';
import { type DrawnDeck, drawCards } from './draw-cards.ts';

/**
 * Only a grid of 5 gets a free square; a grid of 4 is songs throughout.
 */
const grid = (size: number, text = 'Song'): CardCell[][] =>
  Array.from({ length: size }, (_, row) =>
    Array.from({ length: size }, (_, column) =>
      size === 5 && row === 2 && column === 2
        ? { id: '__free__', title: '★', artist: '' }
        : { id: `${row}-${column}`, title: text, artist: 'Artist' },
    ),
  );

/** Draws the deck and answers the operators of the uncompressed pages. */
const draw = async (change: Partial<DrawnDeck>) => {
  const document = createCardDocument({ size: 'A4', margin: 20, compress: false });
  const cards = [1, 2, 3].map((cardNumber) => ({ cardNumber, grid: grid(5) }));
  await drawCards(document, { cards, settings: { ...SEED_ROW, id: 1 }, playlistName: 'Party', ...change });
  document.end();
  const written = Buffer.concat(await document.toArray()).toString('latin1');
  // The word boundary keeps the page tree's /Pages entry out of the count.
  return { pages: written.match(/\/Type \/Page\b/g)?.length, written };
};

test('two cards to a page, the last alone; squares where cards have always had them', async () => {
  const { pages, written } = await draw({});
  assert.equal(pages, 2);
  const squares = [...written.matchAll(/^([\d.]+) ([\d.]+) 113\.056 62 re$/gm)].map(([, x, y]) => `${x} ${y}`);
  // Corners of the first and last squares: 15 + 4 × 113.056 = 467.224 across and 85 + 4 × 62 = 333
  // down. The lower card adds half the page height, 420.945.
  for (const corner of ['15 85', '467.224 333', '15 505.945', '467.224 753.945']) assert.ok(squares.includes(corner));
});

test('a title that runs over its square adds no page', async () => {
  const cards = [1, 2].map((cardNumber) => ({ cardNumber, grid: grid(5, 'endless '.repeat(50)) }));
  assert.equal((await draw({ cards })).pages, 1);
});

test('a portrait logo ends above the grid', async () => {
  const onePixelByTwo =
    'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAACCAAAAAC86un7AAAADElEQVR4nGNgYGAAAAAEAAH2FzhVAAAAAElFTkSuQmCC';
  const { written } = await draw({ settings: { ...SEED_ROW, id: 1, logo_image_file: onePixelByTwo } });
  // The picture is 30 wide and 60 high, with its lower edge at 85, just where the first row of
  // squares begins.
  assert.match(written, /^30 0 0 -60 15 85 cm$/m);
});

test('a number of four digits stands in its ring on one line', async () => {
  const sizesOf = async (cardNumber: number) => {
    const { written } = await draw({ cards: [{ cardNumber, grid: grid(4, '') }], playlistName: '' });
    // Titles and name are empty and sizes up to 11 are dropped, so the number's own size is what
    // remains.
    return [...written.matchAll(/^\/F\d+ (\S+) Tf$/gm)].map(([, size]) => Number(size)).filter((size) => size > 11);
  };
  assert.deepEqual([await sizesOf(999), await sizesOf(1000)], [[25], [18]]);
});

test('a long name and header text end above the grid', async () => {
  const card = { cardNumber: 1, grid: grid(4, '').map((cells) => cells.map((cell) => ({ ...cell, artist: '' }))) };
  const settings = { ...SEED_ROW, id: 1, header_text: 'every Friday from eight '.repeat(3) };
  const { written } = await draw({ cards: [card], settings, playlistName: 'A night of music '.repeat(6) });
  // PDF measures up from the foot of the page, so the height is turned round to compare with the
  // grid's top at 85. Clipped text is still written, so this tests the shrinking of the name and
  // not the clip.
  const baselines = [...written.matchAll(/^1 0 0 1 \S+ (\S+) Tm$/gm)].map(([, y]) => 841.89 - Number(y));
  // Guards against passing because no text was found.
  assert.ok(baselines.length > 4);
  assert.deepEqual(
    baselines.filter((y) => y > 85),
    [],
  );
});

test('a damaged card fails the drawing by name', async () => {
  // Still four rows, but the last is empty, so its first square has no cell.
  const cards = [{ cardNumber: 7, grid: [...grid(4).slice(1), []] }];
  await assert.rejects(draw({ cards }), /^Error: Card 7 is damaged and cannot be printed\./);
});
