/*
 * Checks how stored themes are listed, opened and chosen for print and for phones. Rows are
 * written straight into the database, so that a test can set up records and marks that the normal
 * way of saving might not produce. The answers are then read through the module's own functions,
 * or through a page for the full reply to a request.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { openTestDatabase } from '../../test/support/database.ts';
import { openPage } from '../../test/support/page.ts';
import { run } from '../database/index.ts';
import {
  activeDigitalId,
  forPhones,
  full,
  get,
  light,
  list,
  picturesForRelay,
  registerThemes,
  resolvePrintTheme,
  themeImages,
} from './index.ts';

// No relay is passed, which is why the first test expects digitalRunning to be false.
registerThemes();
// Two tests store a theme called 'mine', and the first expects an empty library, so none may see
// another's rows.
beforeEach(openTestDatabase);

const CLASSIC = 'tavelo-classic';

/**
 * An object is stored as JSON and a string just as it is, which lets a test store a broken record
 * such as '{'.
 */
const store = (id: string, name = id, record: object | string = {}) =>
  run(
    'INSERT INTO card_themes (id, name, json, created_at, updated_at) VALUES (?, ?, ?, 1, 2)',
    id,
    name,
    typeof record === 'string' ? record : JSON.stringify(record),
  );

const storeImage = (themeId: string, slot: string, data: Uint8Array, version: string | null = null) =>
  run('INSERT INTO card_theme_images VALUES (?, ?, ?, ?, ?)', themeId, slot, 'image/webp', data, version);

/**
 * A column name can't be a bound value, so it goes into the SQL text and the type allows just
 * these two. This updates without inserting, so the state row must already exist.
 */
const mark = (column: 'default_print_id' | 'active_digital_id', id: string) =>
  run(`UPDATE card_theme_state SET ${column} = ?`, id);

/**
 * Sixteen bytes that carry the marks of a WebP header and no picture; nothing here decodes them.
 */
const webp = Buffer.from('RIFF0000WEBPVP8 ');

test('a new library lists the built-in theme alone', async () => {
  const answer = await openPage().ask('themes-list');
  assert.ok(answer.success);
  const { themes, ...marks } = answer;
  assert.deepEqual(marks, {
    success: true,
    inPlayId: CLASSIC,
    digitalRunning: false,
    defaultThemeId: CLASSIC,
    activeDigitalId: CLASSIC,
    designerThemesAvailable: true,
    designerThemeNames: ['Midnight Gold', 'Neon Plum', 'Retro Diner', 'Fresh Mint', 'Newsprint'],
    phoneFonts: ['Arial', 'Helvetica', 'Georgia', 'Times New Roman', 'Courier New', 'Verdana', 'Trebuchet MS'],
  });
  assert.deepEqual(themes, [
    {
      id: CLASSIC,
      name: 'Tavelo Classic',
      builtIn: true,
      isDefault: true,
      inUse: true,
      hasDigital: false,
      updatedAt: null,
      swatch: { card: '#ffffff', cell: '#ffffff', grid: '#000000', title: '#000000', artist: '#000000' },
      phoneSwatch: ['#f4f4f4', '#ffffff', '#333333', '#008000', '#28a745'],
    },
  ]);
});

test('themes are listed by name, and a damaged one still reads as a theme', () => {
  for (const name of ['beta', 'alpha 2', 'Alpha']) store(name);
  store('broken', 'Broken', '{');
  // Upper and lower case sort together after the built-in theme. Plain character order would put
  // 'Broken' before 'alpha 2'.
  assert.deepEqual(
    list().themes.map(({ name }) => name),
    ['Tavelo Classic', 'Alpha', 'alpha 2', 'beta', 'Broken'],
  );
  const { theme, phone } = get('broken');
  assert.deepEqual([theme?.id, theme?.name, theme?.digital, phone?.hasDigital], ['broken', 'Broken', null, false]);
  assert.deepEqual(get('gone'), { theme: null, builtIn: false, phone: null });
});

test('the theme to print with: the one asked for, or the default when none is', () => {
  store('mine');
  store('house');
  mark('default_print_id', 'house');
  // An id that is gone prints the built-in theme, not the default; only an empty or missing id
  // falls back to 'house'.
  const cases: [asked: string | undefined, printed: string][] = [
    ['mine', 'mine'],
    [CLASSIC, CLASSIC],
    ['gone', CLASSIC],
    ['', 'house'],
    [undefined, 'house'],
  ];
  for (const [asked, printed] of cases) assert.equal(resolvePrintTheme(asked).id, printed);
  mark('default_print_id', 'gone');
  assert.equal(resolvePrintTheme().id, CLASSIC);
  assert.equal(list().defaultThemeId, CLASSIC);
});

test('a theme starred for phones is in play once it has a phone half', () => {
  store('paper only');
  mark('active_digital_id', 'paper only');
  // The mark is stored, but it counts for nothing while the theme's digital half is null.
  assert.equal(activeDigitalId(), CLASSIC);
  assert.equal(forPhones(), null);
  assert.deepEqual(picturesForRelay(), {});
  assert.deepEqual(
    list().themes.map(({ inUse }) => inUse),
    [true, false],
  );

  store('both', 'both', { digital: { page: { bg: '#123456', image: 'pageBg' } } });
  storeImage('both', 'pageBg', webp, 'version-of-page');
  // The phone half names only pageBg, so this logo must stay out of the message, the relay's
  // fields and both readings below.
  storeImage('both', 'phoneLogo', webp);
  mark('active_digital_id', 'both');
  const message = forPhones();
  // Phones are told the version of the picture, not the slot name 'pageBg' that the record holds.
  assert.deepEqual([message?.page.bg, message?.page.image, message?.logo.image], ['#123456', 'version-of-page', null]);
  // The strict comparison also looks at prototypes, so the Buffer is copied into a plain
  // Uint8Array to match.
  assert.deepEqual(picturesForRelay(), { background: { contentType: 'image/webp', data: new Uint8Array(webp) } });
  assert.equal(light('both')?.digital.logo.image, null);
  assert.equal(full('both')?.pictures.logo, null);
  assert.equal(get('both').phone?.background?.dataUrl, `data:image/webp;base64,${webp.toString('base64')}`);
});

test('opening a theme throws away pictures that were picked and never saved', () => {
  store('mine');
  storeImage('mine', 'logo', webp);
  storeImage('mine', 'logo:pending', webp);
  // Looks without discarding, to prove that the staged picture was there before the plain get
  // below removes it.
  get('mine', { discardPending: false });
  assert.deepEqual(Object.keys(themeImages('mine')), ['logo', 'logo:pending']);
  get('mine');
  assert.deepEqual(Object.keys(themeImages('mine')), ['logo']);
  assert.deepEqual(themeImages(CLASSIC), {});
});
