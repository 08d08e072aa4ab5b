import assert from 'node:assert/strict';
import { test } from 'node:test';
import {
  contrastRatio,
  imageDimensions,
  imageSizeAllowed,
  MAX_IMAGE_BYTES,
  normaliseTheme,
  packThemeFile,
  previewCards,
  printContrastWarnings,
  sniffImage,
  uniqueThemeName,
  unpackThemeFile,
} from './index.ts';

const png = (width: number, height: number, length = 24) => {
  const bytes = Buffer.alloc(length);
  bytes.write('\x89PNG\r\n\x1a\n', 'latin1');
  bytes.write('IHDR', 12);
  bytes.writeUInt32BE(width, 16);
  bytes.writeUInt32BE(height, 20);
  return bytes;
};
// An APP0 and a table segment stand before the progressive frame header; a fill byte stands between them.
const jpeg = Buffer.from('ffd8ffe00004aaaaffffc40003aaffc2001108012c01900301110002110103110100', 'hex');

test('pictures are judged by their first bytes', () => {
  assert.equal(sniffImage(png(1, 1)), 'image/png');
  assert.equal(sniffImage(png(1, 1).subarray(0, 11)), null);
  assert.equal(sniffImage(Buffer.from('GIF89a............')), null);
  assert.deepEqual(imageDimensions(jpeg), { width: 400, height: 300 });
  for (let length = 0; length < 20; length += 1) assert.equal(imageDimensions(jpeg.subarray(0, length)), null);
  assert.equal(imageDimensions(Buffer.from(png(5, 5)).fill('IEND', 12, 16)), null);
  const sizes: [number, number, boolean][] = [
    [12_000, 3_333, true],
    [12_000, 3_334, false],
    [12_001, 1, false],
    [0, 10, false],
    [0xffffffff, 1, false],
  ];
  for (const [width, height, allowed] of sizes) assert.equal(imageSizeAllowed(png(width, height)), allowed);
});

const themed = {
  name: 'Party',
  print: { logo: { image: 'logo' }, card: { image: 'cardBg' } },
  digital: { page: { image: 'pageBg' } },
};

test('a theme and its pictures survive the file', () => {
  const images = {
    logo: { mime: 'image/png', data: png(10, 10) },
    cardBg: { mime: 'image/jpeg', data: jpeg },
    pageBg: { mime: 'image/png', data: png(9, 9, MAX_IMAGE_BYTES) },
    freeSpace: { mime: 'image/png', data: png(1, 1) },
  };
  const { freeSpace: _unused, ...used } = images;
  const kept = Object.entries(used).map(([slot, { mime, data }]) => [slot, { mime, data: new Uint8Array(data) }]);
  const read = unpackThemeFile(packThemeFile(themed, images));
  assert.deepEqual(read, { theme: normaliseTheme(themed).theme, images: Object.fromEntries(kept), problems: [] });
});

test('a picture that cannot be used is dropped and named', () => {
  const file = JSON.parse(packThemeFile(themed));
  const cases: unknown[] = [
    undefined,
    'text',
    { data: 7 },
    { data: Buffer.from('GIF89a......').toString('base64') },
    { data: png(1, 1, MAX_IMAGE_BYTES + 1).toString('base64') },
    { data: png(1, 1).toString('base64').replace('/', '_').concat('_') },
  ];
  for (const logo of cases) {
    const { theme, images, problems } = unpackThemeFile(
      JSON.stringify({ ...file, digital: null, images: { logo, cardBg: { data: jpeg.toString('base64') } } }),
    );
    assert.deepEqual([problems, Object.keys(images)], [['logo image'], ['cardBg']]);
    assert.deepEqual([theme.print.logo.image, theme.print.card.image], [null, 'cardBg']);
  }
});

test('what is no theme file is refused in words for the host', () => {
  const file = (change: object) => JSON.stringify({ format: 'tavelo-card-theme', version: 1, ...change });
  const notOne = /^This file is not a card theme\.$/;
  const cases: [unknown, RegExp][] = [
    [undefined, /too large/],
    [' '.repeat(38_168_167), /^This file is too large to be a card theme\.$/],
    ['{', notOne],
    ['[]', notOne],
    ['null', notOne],
    [file({ format: 'tavelo-card-theme ' }), notOne],
    [file({ version: '1' }), notOne],
    [file({ version: 1.5 }), notOne],
    // At the size a file may have, this would keep the whole application waiting.
    [file({ print: JSON.parse('['.repeat(99) + ']'.repeat(99)) }), notOne],
    [file({ version: 0 }), notOne],
    [file({ version: 2 }), /^This theme was made by a newer version of the app\. Update the app to use it\.$/],
  ];
  for (const [text, message] of cases) assert.throws(() => unpackThemeFile(text), { message });
});

test('no two themes share a name', () => {
  const cases: [name: string, taken: string[], unique: string][] = [
    ['Party', [], 'Party'],
    ['Party', ['party'], 'Party (2)'],
    ['Party (2)', ['party (2)', 'Party'], 'Party (3)'],
    ['Tavelo Classic', ['Tavelo Classic'], 'Tavelo Classic (2)'],
    ['x'.repeat(60), ['X'.repeat(60)], `${'x'.repeat(54)} (2)`],
  ];
  for (const [name, taken, unique] of cases) assert.equal(uniqueThemeName(name, taken), unique);
});

test('colours that would be hard to read on paper are named', () => {
  assert.equal(contrastRatio('#000', '#fff'), 21);
  assert.equal(contrastRatio('#123456', '#123456'), 1);
  const grey = '#959595'; // just under the limit on white
  const warnings = (print: object, content = {}) => printContrastWarnings(normaliseTheme({ print }).theme, content);
  const faint = { color: grey };
  const cases: [print: object, content: object, sentences: string[]][] = [
    [{}, {}, []],
    [{ title: { color: '#949494' } }, {}, []],
    [
      { title: faint, artist: faint },
      { displayOption: 'Title Only' },
      ['The song title is hard to read against its square.'],
    ],
    [
      { title: faint, artist: faint },
      { displayOption: 'Artist Only' },
      ['The artist is hard to read against its square.'],
    ],
    [{ sub: faint }, { hasHeaderText: false }, []],
    [{ grid: { color: '#eee' } }, {}, ['The grid lines are hard to see.']],
    [{ grid: { color: '#eee', widthPt: 0 } }, {}, []],
    [{ free: { color: '#fff', text: '' } }, {}, []],
    [
      { free: { color: '#fff', text: '', fallback: 'star' } },
      {},
      ['The free-space star is hard to see against its square.'],
    ],
    [{ free: { color: '#fff' } }, { hasFreeSquare: false }, []],
    [{ card: { image: 'cardBg', imageOpacity: 0 } }, {}, []],
    [
      { header: faint, card: { image: 'cardBg', bgOpacity: 1 } },
      {},
      ['The playlist name is hard to read against the card background.'],
    ],
    [
      { header: faint, card: { image: 'cardBg' } },
      {},
      ['This theme has a background picture, so check the preview to make sure the text is easy to read over it.'],
    ],
  ];
  for (const [print, content, sentences] of cases) assert.deepEqual(warnings(print, content), sentences);
  const dark = { cell: { bg: '#000', bgOpacity: 1 }, title: { color: '#fff' }, artist: { color: '#fff' } };
  assert.deepEqual(warnings({ ...dark, grid: { color: '#eee' }, free: { color: '#fff' } }), []);
});

test('sample cards have the asked grid, and the free square in the middle', () => {
  const free = (gridType: string) =>
    previewCards(gridType).map(({ cardNumber, grid }) => [
      cardNumber,
      grid.length,
      grid.flat().filter(({ id }) => !id),
    ]);
  const middle = [{ id: null, title: 'FREE', artist: '' }];
  assert.deepEqual(free('4x4'), [
    [1, 4, []],
    [100, 4, []],
  ]);
  assert.deepEqual(free('5x5'), [
    [1, 5, []],
    [100, 5, []],
  ]);
  assert.deepEqual(free('5x5-free'), [
    [1, 5, middle],
    [100, 5, middle],
  ]);
  assert.deepEqual(previewCards('5x5-free')[0]?.grid[2]?.[2], middle[0]);
  const ids = previewCards('5x5').flatMap(({ grid }) => grid.flat().map(({ id }) => id));
  assert.equal(new Set(ids).size, 50);
});
