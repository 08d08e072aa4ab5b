/*
 * Follows themes between computers by three roads: a theme file, a merged configuration and an
 * online library. A local server plays the library, answering from a map that the tests refill.
 * Its address must be in the environment before the modules under test load, so they are imported
 * dynamically further down. The tests play the page's part as well, handing over pictures as if it
 * had redrawn them, and then compare what was stored with what set out.
 */
import assert from 'node:assert/strict';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { after, beforeEach, mock, test } from 'node:test';
import { openTestDatabase } from '../../test/support/database.ts';
import { jpegOf, pngOf, webpClaiming, webpOf } from '../../test/support/theme-pictures.ts';

/** The library: what each path answers. */
const answers = new Map<string, { status?: number; headers?: Record<string, string>; body: string }>();
/**
 * The whole url is the key, query included, so a file asked for without its '?v=abc' gets the 404
 * of an unknown path.
 */
const server = createServer(({ url = '' }, response) => {
  const { status = 200, headers = {}, body } = answers.get(url) ?? { status: 404, body: '' };
  response.writeHead(status, headers).end(body);
}).listen(0, '127.0.0.1');
// Port 0 lets the system pick a free one, and the address can't be read until the server is
// listening.
await new Promise((listening) => server.once('listening', listening));
after(() => server.close());
process.env.LIBRARY_BASE_URL = `http://127.0.0.1:${(server.address() as AddressInfo).port}/`;

/**
 * Static imports would run before the lines above, and a module that reads LIBRARY_BASE_URL as it
 * loads would miss it.
 */
const { openPage } = await import('../../test/support/page.ts');
const { transaction } = await import('../database/index.ts');
const { get, list, mergeConfiguration, registerThemes, themeImages } = await import('./index.ts');
const { savePrint, saveDigital, duplicate, stagePrintImage, setDefaultPrint } = await import('./change-themes.ts');
const { exportPictures, exportText, importText, matchPaper, peekImport } = await import('./theme-files.ts');
const { holdThemeFile } = await import('./held-files.ts');

registerThemes();
const page = openPage();
// Refusals are logged, and these tests provoke many on purpose.
for (const level of ['error', 'warn'] as const) mock.method(console, level, () => {});
beforeEach(openTestDatabase);

/** A theme with a picture in each half. */
const partyTheme = () => {
  const theme = duplicate(undefined, 'Party');
  theme.print.card.image = 'cardBg';
  theme.print.card.bg = '#aa0000';
  // The theme must exist before a picture is staged for it, and the picture must be staged before
  // savePrint names its slot. The phone half comes from saveDigital alone.
  stagePrintImage(theme.id, 'cardBg', pngOf(30, 20));
  savePrint({ theme, pendingImages: ['cardBg'] });
  saveDigital({ id: theme.id, pictures: { page: webpOf('page') } });
  return theme.id;
};

test('a theme file gives back the same theme, with the pictures that a page drew again', () => {
  const id = partyTheme();
  assert.deepEqual(exportPictures(id), { page: webpOf('page') });
  // With no redrawn picture from a page, the stored phone picture stays behind and is reported
  // instead of being put in the file.
  const missing = exportText(id, undefined);
  assert.deepEqual(missing.problems, ['phone background picture']);
  const { text, problems } = exportText(id, { page: jpegOf(10, 10) });
  assert.deepEqual(problems, []);

  const { pictures, phonePictures } = peekImport(text);
  assert.deepEqual([Object.keys(pictures), Object.keys(phonePictures)], [['cardBg'], ['page']]);
  const copy = importText(text, { cardBg: pngOf(30, 20) }, { page: webpOf('page') });
  assert.deepEqual(copy.problems, []);
  assert.equal(copy.theme.name, 'Party (2)');
  // The copy has its own id and name, so both are blanked and all the rest must match.
  const look = (themeId: string) => ({ ...get(themeId).theme, id: '', name: '' });
  assert.deepEqual(look(copy.theme.id), look(id));
  // importText works a phone picture's version out of its bytes, so the same bytes must bring back
  // the same version.
  assert.deepEqual(themeImages(copy.theme.id), themeImages(id));

  // One picture is missing and the other is a string instead of bytes. Both are reported, and the
  // new theme must not go on naming slots that hold nothing.
  const spoilt = importText(text, {}, { page: 'a picture' });
  assert.deepEqual(spoilt.problems, ['card background picture', 'phone background picture']);
  assert.deepEqual([spoilt.theme.print.card.image, spoilt.theme.digital?.page.image], [null, null]);
});

test('a picture that claims to be huge is handed to no page', () => {
  const { text } = exportText(partyTheme(), undefined);
  // Only the base64 of the picture is swapped, so the file still unpacks, now with a PNG that
  // claims 400 megapixels.
  const huge = text.replace(
    Buffer.from(pngOf(30, 20)).toString('base64'),
    Buffer.from(pngOf(20_000, 20_000)).toString('base64'),
  );
  // replace returns the text unchanged when it finds nothing, so this makes sure the swap took
  // place.
  assert.notEqual(huge, text);
  assert.deepEqual(peekImport(huge).pictures, {});
});

test('a held file is imported once, and only the newest four are held', async () => {
  const { text } = exportText('tavelo-classic', undefined);
  // With room for four, the fifth file pushes out the first: tokens[0] is dead and tokens[4] is
  // good.
  const tokens = Array.from({ length: 5 }, () => {
    const held = holdThemeFile(text);
    return held.success ? held.token : '';
  });
  const finish = (token = '') => page.ask('themes-import-finish', { token, pictures: {}, phonePictures: {} });
  assert.equal((await finish(tokens[0])).message, 'Choose the theme file again.');
  assert.ok((await finish(tokens[4])).success);
  // Finishing used the token up, so the same file can't be added twice.
  assert.equal((await finish(tokens[4])).message, 'Choose the theme file again.');
});

test('the phone look of a paper half takes its pictures along', () => {
  const matched = matchPaper(partyTheme());
  assert.deepEqual([matched.pictures.page, matched.pictures.logo], [pngOf(30, 20), null]);
  // The paper half names the slot cardBg, while the phone half derived from it has to name its own
  // slot, pageBg.
  assert.equal(matched.digital.page.image, 'pageBg');
  assert.deepEqual(matchPaper('tavelo-classic').pictures, { page: null, card: null, logo: null });
});

/**
 * A theme in the form that a configuration carries it. The changes are spread last, so a test can
 * override the id, the theme or its pictures.
 */
const bundled = (id: string, changes: object = {}) => {
  const { theme } = get(id);
  const images = Object.entries(themeImages(id)).map(([slot, image]) => ({
    slot,
    data: Buffer.from(image?.data ?? []).toString('base64'),
  }));
  return { id, name: theme?.name, theme, images, ...changes };
};
const merge = (bundle: object) => transaction(() => mergeConfiguration(bundle));
const counts = ({ added, updated, alreadyHere }: ReturnType<typeof merge>) => [added, updated, alreadyHere];

test('themes of another computer join those here; the same theme is not copied, and marks follow it', () => {
  const id = partyTheme();
  // The same look under another id is counted as already here, and the mark that named the foreign
  // id must land on the local one.
  const twin = merge({ themes: [bundled(id, { id: 'of-the-other' })], defaultPrintId: 'of-the-other' });
  assert.deepEqual([counts(twin), list().defaultThemeId], [[0, 0, 1], id]);

  // The new print half makes this a different theme, so it is added; as 'Party' is taken, it
  // becomes 'Party (2)'.
  const recoloured = { ...get(id).theme, print: { card: { bg: '#00aa00' } } };
  const changed = merge({ themes: [bundled(id, { id: 'other', theme: recoloured })], activeDigitalId: 'unknown' });
  assert.deepEqual(counts(changed), [1, 0, 0]);
  assert.equal(get('other').theme?.name, 'Party (2)');
  assert.equal(list().defaultThemeId, id, 'a mark that is not named stays');

  // A known id with other content is updated in place, and an empty picture list clears the stored
  // ones. A defaultPrintId of null resets the mark, whereas leaving it out, as above, keeps it.
  const replaced = merge({ themes: [bundled(id, { theme: recoloured, images: [] })], defaultPrintId: null });
  assert.deepEqual([counts(replaced), themeImages(id)], [[0, 1, 0], {}]);
  assert.equal(list().defaultThemeId, 'tavelo-classic');

  // Of five entries only the last can join; the others are skipped without failing the merge. It
  // has no name and gets 'Imported theme', and both its pictures are dropped: one is no picture,
  // the other claims 256 megapixels.
  const odd = merge({
    themes: [
      7,
      {},
      { id: 'tavelo-classic' },
      { id: 'a/b' },
      {
        id: 'under_score',
        images: [
          { slot: 'logo', data: '!' },
          { slot: 'pageBg', data: webpClaiming(16_000, 16_000).toBase64() },
        ],
      },
    ],
    defaultPrintId: 'under_score',
  });
  assert.deepEqual(
    [counts(odd), odd.dropped],
    [
      [1, 0, 0],
      ['Imported theme: logo', 'Imported theme: phone background picture'],
    ],
  );
  const { defaultThemeId, themes } = list();
  // Looked up through the mark and by name, since the theme need not keep the id 'under_score'.
  assert.equal(themes.find((theme) => theme.id === defaultThemeId)?.name, 'Imported theme');
  assert.ok(get(defaultThemeId).theme?.id, 'its id is one that a theme can have');

  setDefaultPrint(id);
  // A list that is no array, or has 2001 entries, is refused as a whole, unlike single odd
  // entries.
  for (const themes of [{}, new Array(2001).fill({})]) {
    assert.throws(() => merge({ themes }), /^Error: The card themes in this file are damaged\.$/);
  }
});

test('the online library: its list is rebuilt, and what it cannot supply is told from a lost connection', async () => {
  const theme = {
    id: 'neon-night',
    name: ' Neon Night ',
    categories: ['retro', 'gone'],
    tags: ['a', 'a', ' ', 7],
    v: 'abc',
  };
  // One theme should be left of three entries: the repeat and the malformed id go. Within it the
  // name is trimmed, the unlisted category 'gone' is dropped, and the tags shrink to a single 'a'.
  const listed = { categories: [{ id: 'retro', name: 'Retro' }], themes: [theme, theme, { id: 'Bad_Id', name: 'x' }] };
  answers.set('/library.json', { body: JSON.stringify(listed) });
  answers.set('/files/neon-night.tavelotheme?v=abc', { body: exportText('tavelo-classic', undefined).text });
  // Both answers are ready on the server, yet the install is refused because no list has been
  // fetched so far.
  assert.match((await page.ask('themes-library-install', 'neon-night')).message ?? '', /no longer in the library/);

  const list = await page.ask('themes-library-list');
  assert.ok(list.success);
  assert.equal(list.themes.length, 1);
  assert.partialDeepStrictEqual(list.themes[0], {
    name: 'Neon Night',
    categories: ['retro'],
    tags: ['a'],
    paper: [3, 2],
  });
  assert.match(list.themes[0]?.previews.paper ?? '', /\/previews\/neon-night-paper\.jpg\?v=abc$/);
  const held = await page.ask('themes-library-install', 'neon-night');
  // The name comes from inside the downloaded file, not from the library's entry 'Neon Night'.
  assert.equal(held.success && held.name, 'Tavelo Classic');

  answers.set('/files/neon-night.tavelotheme?v=abc', { body: 'no theme' });
  assert.match(
    (await page.ask('themes-library-install', 'neon-night')).message ?? '',
    /^"Neon Night" could not be installed: This file is not/,
  );
  // An answer that arrives but can't be used, even a list without themes, must read differently
  // from no connection. The long body is 2,097,153 bytes, one over 2 MiB. The redirect counts as
  // unreachable: following it would end in a 404 and the other message.
  const cases: [object, RegExp][] = [
    [{ status: 404, body: '' }, /sent something/],
    [{ body: '{' }, /sent something/],
    [{ body: '{"themes":[]}' }, /sent something/],
    [{ body: 'x'.repeat(2 * 1024 * 1024 + 1) }, /sent something/],
    [{ status: 302, headers: { Location: '/library' }, body: '' }, /could not be reached/],
  ];
  for (const [answer, message] of cases) {
    // The same path gets a new answer each round, so the list has to be fetched afresh for the
    // messages to match.
    answers.set('/library.json', answer as { body: string });
    assert.match((await page.ask('themes-library-list')).message ?? '', message);
  }
});
