/*
 * Checks the phone half of a theme from several sides: cleaning it, sending it to phones, deriving
 * it from paper, warning about it and storing its pictures. Most cases name just the fields they
 * are about and let the normalising functions fill in the rest. Expected colours are worked out
 * from how layers mix, so a change to the mixing or to the defaults shows up here.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { normaliseTheme } from '../vendor/card-theme/index.ts';
import { cleanDigital, defaultDigital, deriveDigital, forPhones } from './digital-theme-format.ts';
import { isWebp, MAX_PICTURE_BYTES, pictureVersion, storedPictureType } from './phone-pictures.ts';
import { warnings } from './phone-warnings.ts';

test('picture fields say which pictures exist, whatever the input says', () => {
  assert.deepEqual(cleanDigital('theme'), defaultDigital());
  const claimed = { page: { image: 'pageBg' }, logo: { image: 'phoneLogo' } };
  // The input claims page and logo, but the second argument decides: the page loses its picture,
  // and the card gains one that it never claimed.
  const { page, card, logo } = cleanDigital(claimed, { page: false, card: true, logo: true });
  assert.deepEqual([page.image, card.image, logo.image], [null, 'panelBg', 'phoneLogo']);
});

test('phones are told picture versions and never slot names', () => {
  // Without versions no picture counts as present, so the claimed slot is dropped while the colour
  // stays.
  const plain = forPhones({ page: { image: 'pageBg', bg: '#123456' } });
  assert.deepEqual([plain.v, plain.logo, plain.page.image, plain.page.bg], [1, { image: null }, null, '#123456']);
  const pictured = forPhones(null, { page: 'version-of-page', card: null, logo: 'version-of-logo' });
  assert.deepEqual(
    [pictured.page.image, pictured.card.image, pictured.logo.image],
    ['version-of-page', null, 'version-of-logo'],
  );
  // `Object.keys` makes the order of the fields part of the check, which `deepEqual` on the
  // message itself would not.
  assert.deepEqual(Object.keys(pictured).slice(0, 5), ['v', 'logo', 'page', 'card', 'button']);
});

test('a phone half that looks like the paper half', () => {
  const derive = (print: object) => deriveDigital(normaliseTheme({ print }).theme.print);
  const card = (bgOpacity: number, imageOpacity: number) => {
    const { page, card: panel } = derive({ card: { bg: '#f00', bgOpacity, image: 'cardBg', imageOpacity } });
    return [page.bg, page.image, page.imageOpacity, panel.bg, panel.bgOpacity];
  };
  // The picture is seen at 0.6 × 0.75 = 0.45. Of the remaining 0.55, red has 0.25, a share of
  // about 0.45 over white, which gives #ff8b8b. The panel is clear so that it does not cover the
  // picture.
  assert.deepEqual(card(0.25, 0.6), ['#ff8b8b', 'pageBg', 0.45, '#ff8b8b', 0]);
  // Nothing shows beneath a fully opaque picture, so the colour falls back to white instead of
  // dividing by zero.
  assert.deepEqual(card(0, 1).slice(0, 3), ['#ffffff', 'pageBg', 1]);
  assert.deepEqual(card(1, 1).slice(0, 3), ['#ff0000', 'pageBg', 0]);
  // Without a picture the colour is simply mixed with white, and the fit set for paper is ignored
  // in favour of `cover`.
  const plain = derive({ card: { bg: '#f00', bgOpacity: 0.5, imageFit: 'contain' } });
  assert.deepEqual(plain.page, { bg: '#ff8080', bgOpacity: 1, image: null, imageOpacity: 1, imageFit: 'cover' });
  assert.deepEqual([plain.card.bg, plain.card.bgOpacity], ['#ff8080', 1]);
  // A thin line is kept at 1 at least, but 0 stays no line. The limit of 4 comes from the
  // normalising, as the rounding step has no upper bound.
  const lines = [0, 0.3, 2.6, 5].map((widthPt) => derive({ grid: { widthPt } }).grid.width);
  assert.deepEqual(lines, [0, 1, 3, 4]);
  assert.deepEqual(deriveDigital(null), defaultDigital());
});

test('what is hard to read on a phone is named', () => {
  // The defaults raise no warning, so each sentence below stems from the fields its case changes.
  assert.deepEqual(warnings(null), []);
  const fonts = (title: string, header: string) => warnings({ title: { family: title }, header: { family: header } });
  assert.deepEqual(fonts('ARIAL', 'Inter'), [
    'The heading font "Inter" may not be installed on every device. A device without it shows a standard font instead.',
  ]);
  // The same font in another case is reported once, for the title.
  assert.equal(fonts('Inter', 'inter').length, 1);
  const cases: [object, string[]][] = [
    [{ marked: { bg: '#fff', fg: '#000' } }, ['A marked square is the same colour as an unmarked one.']],
    [
      { marked: { bg: '#eee', fg: '#000' } },
      [
        'A marked square looks much like an unmarked one. A border on it would help.',
        'A winning square looks much like a marked one.',
      ],
    ],
    [{ marked: { bg: '#fff', fg: '#000', border: true, borderColor: '#000' } }, []],
    [
      { marked: { radius: 50 } },
      ['With a rounded mark, part of the title sits on the square itself and is hard to read there.'],
    ],
    [{ next: { color: '#fff' } }, ['The "one to go" frame is hard to see against the squares.']],
    [{ doubles: { bgOpacity: 0 } }, ['A Show Doubles square is the same colour as an ordinary one.']],
  ];
  for (const [digital, sentences] of cases) assert.deepEqual(warnings(digital), sentences);
});

test('pictures for phones are small WebP files, named by their bytes', () => {
  // Only the two marks that `isWebp` reads are set; the rest is zeros, so this is no picture that
  // could be decoded.
  const webp = (length: number) => {
    const bytes = Buffer.alloc(length);
    bytes.write('RIFF');
    bytes.write('WEBP', 8);
    return bytes;
  };
  // The 12 bytes of the header alone are too few, and the upper limit itself is still allowed.
  const cases: [Buffer | null, boolean][] = [
    [null, false],
    [webp(12), false],
    [webp(13), true],
    [webp(MAX_PICTURE_BYTES), true],
    [webp(MAX_PICTURE_BYTES + 1), false],
    [Buffer.alloc(20), false],
  ];
  for (const [bytes, accepted] of cases) assert.equal(isWebp(bytes), accepted);
  // Pins the SHA-1 in base64url without padding, since other programs compute the same name.
  assert.equal(pictureVersion(Buffer.from('abc')), 'qZk-NkcGgWq6PiVxeFDCbJzQ2J0');
  // `isWebp` would accept these bytes, but this stricter check finds no usable picture in them.
  assert.equal(storedPictureType(webp(20)), null);
});
