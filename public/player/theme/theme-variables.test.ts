/*
 * Checks the translation from a host's theme to style properties by comparing exact strings. The
 * first test follows valid themes through the derived colours and sizes, the second holds the
 * output to the list of known names, and the third feeds in malformed values and expects nothing
 * to come out. `check` is the shared helper; it leaves out of account the properties that a case
 * does not name.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { DEFAULT_DIGITAL } from '../../../lib/vendor/card-theme/index.ts';
import { THEME_VARIABLES, themeVariables } from './theme-variables.ts';

const VERSION = 'dQw4w9WgXcQ-dQw4w9WgXcQ_abc';

const colours = (theme: unknown) =>
  Object.fromEntries([...themeVariables(theme).vars].map(([name, value]) => [name.replace('--tb-', ''), value]));

/** Only the properties that the case names are compared; null is one that is not set. */
const check = (theme: unknown, expected: Record<string, string | null>) => {
  const set = colours(theme);
  for (const [name, value] of Object.entries(expected)) {
    // A property that is missing from the map reads as null, so an expected null means that it was
    // not set.
    assert.equal(set[name] ?? null, value, `${name} of ${JSON.stringify(theme)}`);
  }
};

test('a theme becomes the properties that the page is painted with', () => {
  // Black at half opacity over white gives 127.5 a channel, rounded to 128, which is 80 in
  // hexadecimal.
  check({ page: { bg: '#000000', bgOpacity: 0.5 } }, { 'page-bg': '#808080', 'page-fg': '#ffffff' });
  check({ page: { bg: '#AAAAAA' } }, { 'page-bg': '#aaaaaa', 'page-fg': '#222222' });
  // An invisible card shows the plain page behind it, so its text is dark although the card colour
  // is dark too.
  check(
    { card: { bg: '#102030', bgOpacity: 0 } },
    { 'card-bg': 'rgba(16, 32, 48, 0)', 'card-border': 'transparent', 'card-fg': '#222222' },
  );
  check({ button: { bg: '#ffee00' } }, { 'btn-fg': '#222222', 'btn-hover': '#ffee00' });
  check(
    { marked: { bg: '#008000', radius: 50, border: true, borderColor: '#ffffff' } },
    { 'marked-radius': '50%', 'marked-inset': '8%', 'marked-border': 'inset 0 0 0 1px #ffffff' },
  );
  // A radius of 60 is out of range and is dropped without taking the mark's colour with it.
  check({ marked: { bg: '#008000', radius: 60 } }, { 'marked-radius': null, 'marked-under': 'transparent' });
  check(
    { cell: { bg: '#111111' }, win: { bg: '#ffd700', bgOpacity: 0.5 } },
    {
      'win-bg': 'rgba(17, 17, 17, 1)',
      'win-layer': 'linear-gradient(rgba(255, 215, 0, 0.5), rgba(255, 215, 0, 0.5))',
      'win-glow-out': 'rgba(255, 215, 0, 0)',
    },
  );
  // At 0.4 the tint is too faint to decide the text colour, so the title's colour is used.
  check({ doubles: { bg: '#ffffcc', bgOpacity: 0.4 }, title: { color: '#abcdef' } }, { 'double-fg': '#abcdef' });
  check(
    { page: { bg: '#ffffff' }, title: { color: '#ffff00' } },
    { 'box-fg': '#222222', 'box-muted': 'rgba(34, 34, 34, 0.75)' },
  );
  // On a grid of 3 the size is 20 * 4 / 3 = 26.7 pixels, which gives 21.3 as the least, 7.4cqi
  // between and 42.7 as the most.
  check(
    { title: { size: 20, family: 'Fredoka One', bold: true }, header: { size: 28, bold: false } },
    {
      'title-size-g3': 'clamp(21.3px, 7.4cqi, 42.7px)',
      'title-size-g4': 'clamp(16px, 5.6cqi, 32px)',
      'title-size-g5': 'clamp(12.8px, 4.4cqi, 25.6px)',
      'title-font': '"Fredoka One", Arial, sans-serif',
      'header-size': '28px',
      'header-weight': 'normal',
    },
  );
  // A grid width of 0 has to come back as 0, not as the default of 1.
  const { image, logo, layout, fitMode } = themeVariables({
    page: { image: VERSION },
    logo: { image: VERSION },
    header: { size: 20, family: 'Lobster' },
    grid: { width: 0 },
    fit: { mode: 'max' },
  });
  assert.deepEqual(
    [image, logo, layout, fitMode],
    [VERSION, VERSION, { headerPx: 20, headerFont: true, gridPx: 0 }, 'max'],
  );
});

test('a whole theme sets nothing that the next one would not take away', () => {
  const known = new Set(THEME_VARIABLES);
  assert.equal(known.size, 54);
  // `applyTheme` walks only this list, so a name outside it would never reach the page.
  for (const name of themeVariables(DEFAULT_DIGITAL).vars.keys()) assert.ok(known.has(name), name);
});

test('no value of a theme gets into the style sheet but in its own form', () => {
  const harmful = [
    '#FFF',
    'red',
    'rgb(0,0,0)',
    '#12345g',
    'red;}body{display:none',
    'url(//evil.example)',
    7,
    null,
    {},
  ];
  for (const value of harmful) {
    // The quote added to the family matters: a plain word such as 'red' would pass as a font name.
    const theme = {
      page: { bg: value, bgOpacity: value, image: value, imageFit: value },
      card: { bg: value, image: value },
      marked: { bg: value, radius: value, borderColor: value, border: true },
      title: { color: value, family: typeof value === 'string' ? `${value}"` : value, size: value },
      grid: { color: value, width: typeof value === 'number' ? value : `${value}` },
      logo: { image: value },
      next: value,
    };
    const { vars, image, cardImage, logo } = themeVariables(theme);
    assert.deepEqual([[...vars], image, cardImage, logo], [[], '', '', ''], String(value));
  }
  for (const family of ['-Lobster', 'A"B', 'A;B', 'A'.repeat(81)]) check({ title: { family } }, { 'title-font': null });
  // One is a character too short, the others hold a slash and an equals sign.
  for (const image of ['abcdefg', 'abc/defgh', 'abcdefgh='])
    assert.equal(themeVariables({ page: { image } }).image, '');
  // The first two lie just outside the range, and the last is text rather than a number.
  for (const size of [7, 41, '20']) check({ title: { size } }, { 'title-size-g4': null });
  for (const theme of [null, undefined, 'theme', [], 7]) assert.equal(themeVariables(theme).vars.size, 0);
});
