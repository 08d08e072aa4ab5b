/*
 * Changes the theme library through the page's requests and checks the answers, the stored themes
 * and pictures, and what phones are told. The registration is shared by all tests: its callbacks
 * write to `told` and read `live`, which are set back, with a new test database, before each test.
 */
import assert from 'node:assert/strict';
import { beforeEach, mock, test } from 'node:test';
import { openTestDatabase } from '../../test/support/database.ts';
import { openPage } from '../../test/support/page.ts';
import { jpegOf, pngOf, webpOf } from '../../test/support/theme-pictures.ts';
import { row } from '../database/index.ts';
import { get, list, registerThemes, themeImages } from './index.ts';

const CLASSIC = 'tavelo-classic';
const told: { picture: boolean }[] = [];
let live = true;
// `live` is read through a function, so a test can end the game by assigning it.
registerThemes({ cardThemeChanged: (change) => void told.push(change), isLive: () => live });
const page = openPage();
for (const level of ['error', 'warn'] as const) mock.method(console, level, () => {});

beforeEach(() => {
  openTestDatabase();
  // Emptied, not replaced, so the array stays the one that the callback pushes to.
  told.length = 0;
  live = true;
});

const create = async (name: string) => {
  // Without an id there is no source theme, so this is a copy of the built-in one under the given
  // name.
  const made = await page.ask('themes-duplicate', { name });
  return made.success ? made.theme : assert.fail(made.message);
};
const names = () => list().themes.map(({ name }) => name);
const messageOf = (answer: { message?: string | undefined }) => answer.message;

test('no two themes share a name: a paper save numbers it, a phone save refuses it', async () => {
  const foo = await create('foo');
  const other = await create('other');
  // All four saves rename the same theme. Its own name does not count as taken, so the second
  // 'Untitled theme' gets no number; the control character in the last name is cleaned away and
  // leaves nothing.
  for (const [name, saved] of [
    ['Foo', 'Foo (2)'],
    ['TAVELO CLASSIC', 'TAVELO CLASSIC (2)'],
    ['', 'Untitled theme'],
    [' \u0007 ', 'Untitled theme'],
  ]) {
    const answer = await page.ask('themes-save-print', { theme: { ...other, name: name ?? '' }, pendingImages: [] });
    assert.equal(answer.success && answer.theme.name, saved);
  }
  assert.equal(
    messageOf(await page.ask('themes-save-digital', { id: other.id, name: 'FOO' })),
    'There is already a theme called "FOO".',
  );
  assert.equal(messageOf(await page.ask('themes-save-digital', { id: other.id, name: ' ' })), 'A theme needs a name.');
  // A theme may take its own name in other letters, here 'foo' as 'Foo'.
  assert.ok((await page.ask('themes-save-digital', { id: foo.id, name: 'Foo' })).success);
  // 'Foo (2)' is free again, since the other theme has been renamed since.
  assert.equal((await create('Foo')).name, 'Foo (2)');
  const copy = await page.ask('themes-duplicate', { id: foo.id });
  assert.equal(copy.success && copy.theme.name, 'Foo copy');
});

test('the built-in theme and one that is gone refuse every change', async () => {
  const builtIn = /^Tavelo Classic is built in/;
  assert.match(messageOf(await page.ask('themes-delete', CLASSIC)) ?? '', builtIn);
  assert.match(messageOf(await page.ask('themes-save-digital', { id: CLASSIC })) ?? '', builtIn);
  const { theme } = get(CLASSIC);
  assert.ok(theme);
  assert.match(messageOf(await page.ask('themes-save-print', { theme, pendingImages: [] })) ?? '', builtIn);
  const gone = 'That theme is no longer there.';
  assert.equal(messageOf(await page.ask('themes-get', 'gone')), gone);
  assert.equal(messageOf(await page.ask('themes-delete', 'gone')), gone);
  assert.equal(messageOf(await page.ask('themes-set-active', 'gone')), gone);
  // Unlike starring, this accepts an unknown id: it stores null, and the built-in theme is the
  // default.
  assert.ok((await page.ask('themes-set-default', 'gone')).success);
  assert.equal(list().defaultThemeId, CLASSIC);
});

test('a picked paper picture is kept by the save that names it, and each half is saved without the other', async () => {
  const theme = await create('Mine');
  const stage = (slot: 'logo' | 'cardBg', bytes: Uint8Array) =>
    page.ask('themes-stage-print-image', { themeId: theme.id, slot, bytes });
  const refusal = 'That file could not be used. Choose a JPEG or PNG picture.';
  // One pixel too wide, no width at all, one byte over 3 MiB, and a WebP, which paper does not
  // take. The next line shows that 2000 by 2000 still passes.
  for (const bytes of [pngOf(2001, 10), pngOf(0, 1), pngOf(10, 10, 3 * 1024 * 1024 + 1), webpOf('a')]) {
    assert.equal(messageOf(await stage('logo', bytes)), refusal);
  }
  assert.ok((await stage('logo', pngOf(2000, 2000))).success);
  // Takes the place of the PNG staged just before in the same slot, hence the JPEG type found
  // after the save.
  assert.ok((await stage('logo', jpegOf(20, 10))).success);
  await stage('cardBg', pngOf(5, 5));
  theme.print.logo.image = 'logo';
  theme.print.card.image = 'cardBg';
  // Both pictures were staged but one is named. The save drops every pending picture that it does
  // not name, so the card's reference to its background comes back as null.
  const saved = await page.ask('themes-save-print', { theme, pendingImages: ['logo'] });
  assert.ok(saved.success);
  assert.deepEqual([saved.theme.print.logo.image, saved.theme.print.card.image], ['logo', null]);
  assert.deepEqual(Object.keys(themeImages(theme.id)), ['logo']);
  assert.equal(themeImages(theme.id).logo?.mime, 'image/jpeg');

  await page.ask('themes-save-digital', { id: theme.id, pictures: { page: webpOf('page') } });
  // The `digital: null` given here is ignored, because a paper save puts the stored phone half
  // back in.
  const again = await page.ask('themes-save-print', {
    theme: { ...saved.theme, digital: null, print: { ...saved.theme.print, logo: { image: null } } },
    pendingImages: [],
  });
  assert.ok(again.success && again.theme.digital?.page.image === 'pageBg', 'the phone half stays');
  assert.deepEqual(Object.keys(themeImages(theme.id)), ['pageBg'], 'a logo that was removed is gone');
});

test('a refused phone save changes nothing', async () => {
  const theme = await create('Mine');
  const answer = await page.ask('themes-save-digital', {
    id: theme.id,
    name: 'New name',
    pictures: { page: webpOf('fine'), logo: webpOf('x'.repeat(512 * 1024)) },
  });
  assert.match(messageOf(answer) ?? '', /^That picture could not be used\./);
  assert.deepEqual([themeImages(theme.id), get(theme.id).theme?.name], [{}, 'Mine']);
});

test('phones of a running game hear of what they are shown, and of pictures only when those change', async () => {
  const theme = await create('Mine');
  const other = await create('Other');
  const save = (id: string, pictures?: { page: Uint8Array | null }) =>
    page.ask('themes-save-digital', { id, pictures });
  // The steps build on one another and must keep this order. Phones are told when the starred
  // theme's phone half changes what they show, so changes to the other theme, to paper or to a
  // star already set tell nothing.
  const steps: [what: string, () => Promise<unknown>, told: { picture: boolean }[]][] = [
    ['starred without a phone half', () => page.ask('themes-set-active', theme.id), []],
    ['its first phone half', () => save(theme.id), [{ picture: true }]],
    ['its colours', () => save(theme.id), [{ picture: false }]],
    ['its picture', () => save(theme.id, { page: webpOf('a') }), [{ picture: true }]],
    ['another theme', () => save(other.id, { page: webpOf('a') }), []],
    ['starred once more', () => page.ask('themes-set-active', theme.id), []],
    ['paper', async () => page.ask('themes-save-print', { theme, pendingImages: [] }), []],
    ['another one is deleted', () => page.ask('themes-delete', other.id), []],
    ['it is deleted', () => page.ask('themes-delete', theme.id), [{ picture: true }]],
  ];
  for (const [what, change, expected] of steps) {
    told.length = 0;
    assert.partialDeepStrictEqual(await change(), { success: true, digitalRunning: true }, what);
    assert.deepEqual(told, expected, what);
  }
  live = false;
  assert.partialDeepStrictEqual(await page.ask('themes-list'), { digitalRunning: false, inPlayId: CLASSIC });
});

test('designer themes are added once on a computer, but for those whose name is taken', async () => {
  // Written small, to show that names are compared without regard to case: 'Newsprint' is left
  // out.
  await create('newsprint');
  const added = await page.ask('themes-add-designer');
  assert.partialDeepStrictEqual(added, {
    added: ['Midnight Gold', 'Neon Plum', 'Retro Diner', 'Fresh Mint'],
    skipped: ['Newsprint'],
  });
  // The stored mark ends the second call early, so not even the name that is taken is reported as
  // skipped.
  assert.partialDeepStrictEqual(await page.ask('themes-add-designer'), { added: [], skipped: [] });
  // The built-in theme, the host's own and the four added.
  assert.equal(names().length, 6);
  assert.equal(list().designerThemesAvailable, false);
  assert.equal(row<{ n: number }>('SELECT count(*) AS n FROM card_theme_images')?.n, 0);
});
