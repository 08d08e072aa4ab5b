/*
 * Hands broken and sound input to normaliseTheme and compares the rebuilt theme, and the problems
 * it names, with what is expected. Themes rebuilt the same way then feed the helpers that list
 * pictures, lay colours over one another and collect fonts. Many expected values are those of the
 * standard card, so a change to its defaults shows here too. Each test makes its own themes, so
 * changing one in place does not reach the next test.
 */
import assert from 'node:assert/strict';
import { describe, test } from 'node:test';
import {
  classicCopy,
  clearMissingImages,
  DEFAULT_DIGITAL,
  normaliseTheme,
  printFamilies,
  printSurfaces,
  rgba,
  safeFontFamily,
  TAVELO_CLASSIC,
  themeSwatch,
  usedImageSlots,
} from './index.ts';

describe('rebuilding a theme from outside', () => {
  test('what is no theme reads as the standard card, without problems', () => {
    for (const input of [null, undefined, 7, 'theme', [], {}]) {
      // The copy carries the id and name of the built-in theme, which input without either cannot
      // have, so both are replaced here.
      assert.deepEqual(normaliseTheme(input), {
        theme: { ...classicCopy(), id: '', name: 'Untitled theme' },
        problems: [],
      });
    }
  });

  // A row without a fifth value expects silence: a readable number out of range is pulled in (50
  // becomes 36) and long text is cut, but an unreadable value falls back to the standard one and
  // is named. A null colour counts as not given, an empty one as wrong. The emoji takes two UTF-16
  // units, so after 23 letters it would pass 24 and goes whole, not by half.
  const values: [part: string, key: string, given: unknown, kept: unknown, problem?: string][] = [
    ['header', 'sizePt', '20', 20],
    ['header', 'sizePt', ' 0x14 ', 20],
    ['header', 'sizePt', 50, 36],
    ['header', 'sizePt', true, 18, 'header size'],
    ['header', 'sizePt', ' ', 18, 'header size'],
    ['header', 'sizePt', Number.POSITIVE_INFINITY, 18, 'header size'],
    ['sub', 'sizePt', 9.25, 9.25],
    ['title', 'color', ' ABC', '#aabbcc'],
    ['title', 'color', 123456, '#123456'],
    ['title', 'color', '#12345', '#000000', 'title colour'],
    ['title', 'color', '', '#000000', 'title colour'],
    ['title', 'color', null, '#000000'],
    ['title', 'upper', 'true', false, 'title capitals'],
    ['free', 'fallback', 'Star', 'text', 'free space style'],
    ['free', 'text', '  FREE\u0007SPACE ', 'FREE SPACE'],
    ['free', 'text', 'x'.repeat(30), 'x'.repeat(24)],
    ['free', 'text', `${'x'.repeat(23)}😀`, 'x'.repeat(23)],
    ['free', 'text', 42, 'FREE', 'free space text'],
    ['card', 'image', 'cardBg', 'cardBg'],
    ['card', 'image', 'logo', null, 'card background image'],
    ['artist', 'family', '  DIN   2014 ', 'DIN 2014'],
    ['artist', 'family', 'Arial;}body{', '', 'artist font'],
    ['artist', 'family', '-Arial', '', 'artist font'],
  ];
  for (const [part, key, given, kept, problem] of values) {
    test(`${part}.${key} of ${JSON.stringify(given)} is ${JSON.stringify(kept)}`, () => {
      const { theme, problems } = normaliseTheme({ print: { [part]: { [key]: given } } });
      assert.deepEqual((theme.print as unknown as Record<string, Record<string, unknown>>)[part]?.[key], kept);
      assert.deepEqual(problems, problem ? [problem] : []);
    });
  }

  test('names, ids and the order of problems', () => {
    const read = (input: object) => {
      const { theme, problems } = normaliseTheme(input);
      return [theme.id, theme.name, problems];
    };
    // The underscore is outside THEME_ID, and a refused id is dropped without a problem; so is a
    // blank name.
    assert.deepEqual(read({ id: 'a_b', name: '   ' }), ['', 'Untitled theme', []]);
    assert.deepEqual(read({ id: 'a'.repeat(65), name: 7 }), ['', 'Untitled theme', ['theme name']]);
    assert.deepEqual(read({ id: 'a'.repeat(64), name: 'n'.repeat(61) }), ['a'.repeat(64), 'n'.repeat(60), []]);
    const { problems } = normaliseTheme({
      digital: { page: { bg: 'x' } },
      print: { fit: { mode: 'x', minPt: 'x' }, title: { color: 'x' } },
      name: 1,
    });
    // Problems follow the order in which fields are read, not that of the input: name, then print,
    // then digital.
    assert.deepEqual(problems, [
      'theme name',
      'smallest text size',
      'fit mode',
      'title colour',
      'phone background colour',
    ]);
  });

  test('only known keys come through, in the order of the format, sharing nothing with the input', () => {
    const input = { script: 'x', print: { script: {}, header: { style: 'x' } }, digital: { page: { onload: 'x' } } };
    const { theme } = normaliseTheme(input);
    assert.deepEqual(Object.keys(theme), ['format', 'version', 'id', 'name', 'print', 'digital']);
    // Compared as text because deepEqual would overlook a different order of keys.
    assert.deepEqual(JSON.stringify(theme.print), JSON.stringify(TAVELO_CLASSIC.print));
    assert.deepEqual(theme.digital, DEFAULT_DIGITAL);
    theme.print.fit.minPt = 9;
    assert.equal(TAVELO_CLASSIC.print.fit.minPt, 7);
  });

  test('a range that turns round, and a phone title too small to mean its size', () => {
    // The upper limit gives way: 8 is raised to the lower limit of 14.
    assert.equal(normaliseTheme({ print: { fit: { minPt: 14, maxPt: 8 } } }).theme.print.fit.maxPt, 14);
    const sizes = [5, 7.99, 8, 100].map((size) => normaliseTheme({ digital: { title: { size } } }).theme.digital);
    assert.deepEqual(
      sizes.map((digital) => digital?.title.size),
      [0, 0, 8, 40],
    );
    assert.equal(normaliseTheme({ digital: [] }).theme.digital, null);
  });
});

test('a theme points only at pictures that are there', () => {
  const { theme } = normaliseTheme({
    print: { logo: { image: 'logo' }, card: { image: 'cardBg' }, free: { image: 'freeSpace' } },
    digital: { page: { image: 'pageBg' }, card: { image: 'panelBg' }, logo: { image: 'phoneLogo' } },
  });
  assert.deepEqual(usedImageSlots(theme), ['logo', 'cardBg', 'freeSpace', 'pageBg', 'panelBg', 'phoneLogo']);
  // This clears the pictures in the theme itself, so the full list has to be checked first.
  assert.deepEqual(usedImageSlots(clearMissingImages(theme, ['logo'])), ['logo']);
});

test('colours laid over one another', () => {
  assert.deepEqual(printSurfaces(classicCopy()), { card: '#ffffff', cell: '#ffffff', free: '#ffffff' });
  const { theme } = normaliseTheme({
    print: {
      card: { bg: '#ff0000', bgOpacity: 0.5 },
      cell: { bg: '#000', bgOpacity: 1 },
      grid: { color: '#0f0', widthPt: 0 },
      free: { fill: '#fff', fillOpacity: 0.5 },
    },
  });
  // Half red over white paper gives #ff8080. The opaque black cell hides that, and half white over
  // black gives #808080.
  assert.deepEqual(printSurfaces(theme), { card: '#ff8080', cell: '#000000', free: '#808080' });
  // A grid of no width takes the colour of the cell, not its own green.
  assert.equal(themeSwatch(theme).grid, '#000000');
  assert.equal(rgba('#ff8800', 0.12345), 'rgba(255, 136, 0, 0.123)');
  assert.equal(rgba('?', 2), 'rgba(0, 0, 0, 1)');
});

test('fonts that a theme names', () => {
  const { theme } = normaliseTheme({
    print: { header: { family: 'Bebas Neue' }, artist: { family: 'Inter' }, title: { family: 'Bebas Neue' } },
  });
  // Title repeats the header's font and sub names none, so two of the four fields remain.
  assert.deepEqual(printFamilies(theme), ['Bebas Neue', 'Inter']);
  assert.equal(safeFontFamily('ヒラギノ角ゴ W3'), 'ヒラギノ角ゴ W3');
  assert.equal(safeFontFamily('a'.repeat(81)), '');
});
