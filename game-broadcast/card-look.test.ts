/*
 * Checks how themes and the host's settings become plain drawing values, without opening a window.
 * Whole looks are compared, so a field that is added or falls back differently shows up here. The
 * looks are then fed to the painter of single squares, and the alert and the picture boxes are
 * checked with inputs and results of their own.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { CardSettings } from '../lib/common/cards/settings.ts';
import { bingoAlertLook } from './bingo-alert-look.ts';
import { cardOverlayLook, cardSquarePaint } from './card-look.ts';
import { fitPictureBox } from './pictures.ts';

/**
 * Colours and a font that no theme below uses, so a themed look that borrowed from the settings
 * would be noticed.
 */
const settings = { title_font_color: '112233', header_font_color: '445566', header_font: 'Georgia' } as CardSettings;

test('a theme gives the card its look; what it leaves out or gets wrong is the phones’ own', () => {
  // Mixes good values with bad ones: colour names, the three-digit "#abc", a bold that is text, a
  // radius out of range and a font name with CSS in it.
  const look = cardOverlayLook(
    {
      page: { bg: '#000000', bgOpacity: 0.5, imageFit: 'contain' },
      card: { bg: 'red', bgOpacity: 2 },
      grid: { color: '#FF5FD2', width: 3 },
      title: { color: '#abc', family: ' Comic Neue ', bold: 'yes', upper: true },
      marked: { bg: '#ff5fd2', border: true, borderColor: 'white', radius: 60 },
      free: null,
      header: { color: '#ffe45e', family: 'x; background: url(evil)', bold: false },
    },
    settings,
  );
  // Half-opaque black over white gives 127.5 per channel, hence #808080. The line of 3 is doubled
  // to 6. The border is asked for, but its colour cannot be read, so there is none.
  assert.deepEqual(look, {
    paper: '#808080',
    pagePicture: { opacity: 1, fit: 'contain' },
    panel: { bg: '#ffffff', opacity: 1, picture: { opacity: 1, fit: 'cover' } },
    cell: { bg: '#ffffff', opacity: 1 },
    grid: { color: '#ff5fd2', width: 6 },
    text: '#000000',
    family: '"Comic Neue", Arial, sans-serif',
    bold: false,
    upper: true,
    marked: { bg: '#ff5fd2', opacity: 1, fg: '#ffffff', border: null, radius: 0 },
    win: { bg: '#ffd700', opacity: 1, fg: '#000000' },
    free: { bg: '#ffd700', fg: '#000000', winsToo: false },
    header: { color: '#ffe45e', family: 'Arial', ring: '#ffe45e', bold: false },
  });
  // Widths double after the range check: 0 stays 0 and draws no line, while 5 is out of range and,
  // like a missing width, becomes 1 and then 2.
  const widths = [0, 5, undefined].map((width) => cardOverlayLook({ grid: { width } }, settings).grid.width);
  assert.deepEqual(widths, [0, 2, 2]);
});

test('the free square wins with the others on the plain card, and keeps its colours in a theme', () => {
  const plain = cardOverlayLook(null, settings);
  const themed = cardOverlayLook({ free: { bg: '#5ee7ff', fg: '#1b1035' } }, settings);
  const free = { isFree: true, isPlayed: true, isWinning: true };
  // On the plain card only the ground turns to the winning colour; the words keep the free
  // square's white.
  assert.deepEqual(cardSquarePaint(plain, free), { ground: plain.win, mark: null, text: '#ffffff' });
  assert.deepEqual(cardSquarePaint(themed, free).ground, { bg: '#5ee7ff', opacity: 1 });

  // The first square is both played and winning: winning is asked first, so it is gold and not
  // green.
  const paints = [
    { isFree: false, isPlayed: true, isWinning: true },
    { isFree: false, isPlayed: true, isWinning: false },
    { isFree: false, isPlayed: false, isWinning: false },
  ].map((square) => cardSquarePaint(plain, square));
  // An unplayed square has no mark, and its words take the title colour of the settings.
  assert.deepEqual(
    paints.map(({ mark, text }) => [mark?.bg, text]),
    [
      ['#ffd700', '#000000'],
      ['#008000', '#ffffff'],
      [undefined, '#112233'],
    ],
  );
});

test('the bingo alert reads in every theme, and without one is in the colours of the song’s words', () => {
  const words = { broadcast_title_font_color: 'ff0000', broadcast_title_background_color: '0000ff' };
  // Each case is a theme, the display settings and the look expected. A page colour that cannot be
  // read makes the whole theme count as none. Then a missing opacity becomes 80 per cent, 150 is
  // cut to 100, and "red" gives way to the standard colour.
  const cases: [unknown, Parameters<typeof bingoAlertLook>[1], object][] = [
    [
      { page: { bg: '#000000', bgOpacity: 0.5 }, header: { color: '#ffffff' }, grid: { color: '#abcdef' } },
      {},
      { bg: '#808080', head: '#ffffff', fg: '#ffffff', border: '#abcdef' },
    ],
    // Yellow on white would not be seen.
    [
      { page: { bg: '#FFFFFF' }, header: { color: '#ffff00' }, cell: { fg: '#0000aa' } },
      {},
      { bg: '#ffffff', head: '#222222', fg: '#0000aa', border: null },
    ],
    [{ page: { bg: 'white' } }, words, { bg: 'rgba(0, 0, 255, 0.8)', head: '#ff0000', fg: '#ff0000', border: null }],
    [
      null,
      { broadcast_title_background_opacity: 150, broadcast_title_font_color: 'red' },
      { bg: 'rgba(0, 0, 0, 1)', head: '#b8fc70', fg: '#b8fc70', border: null },
    ],
  ];
  for (const [theme, display, look] of cases) assert.deepEqual(bingoAlertLook(theme, display), look);
});

test('a picture covers its box or fits into it, in the middle', () => {
  const wide = { width: 200, height: 100 };
  const box = { width: 100, height: 100 };
  // To fit, the picture is halved to 100 by 50, which leaves 25 above and below.
  assert.deepEqual(fitPictureBox(wide, box, 'contain'), { x: 0, y: 25, width: 100, height: 50 });
  // To cover, it keeps its size, and 50 hang over on the left and on the right.
  assert.deepEqual(fitPictureBox(wide, box, 'cover'), { x: -50, y: 0, width: 200, height: 100 });
  // A picture without a width has no shape to scale, so there is no box.
  assert.equal(fitPictureBox({ width: 0, height: 100 }, box, 'cover'), null);
});
