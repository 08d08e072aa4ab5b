/*
 * Tests the Card Themes page from the outside, with a fake core that holds themes in a map, and a
 * few of its helpers directly. The page tests open the console, go to the page by its link, and
 * compare what it shows with what the map or the recorded calls contain. A test that needs other
 * answers spreads its own over those of themesCore, so both work on the same map. The direct tests
 * cover the squares of the sample card and the sizes and file types of pictures.
 */
import assert from 'node:assert/strict';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { test } from 'node:test';
import { CARD_FONT_FILES, FONTS_DIR } from '../../../lib/cards/fonts/font-files.ts';
import type { DigitalSave, GridType, Themed } from '../../../lib/common/themes/answers.ts';
import type { ShownLibraryTheme } from '../../../lib/common/themes/library.ts';
import type { ThemeList } from '../../../lib/common/themes/list.ts';
import {
  type CardTheme,
  CLASSIC_ID,
  classicCopy,
  DEFAULT_DIGITAL,
  themeSwatch,
} from '../../../lib/vendor/card-theme/index.ts';
import { type CoreAnswers, openConsolePage } from '../../../test/support/core-api.ts';
import { until } from '../../../test/support/until.ts';
import { phoneSquareState, type Stage, sampleCard } from './phone/square-state.ts';
import { fitLongEdge } from './pictures/draw-picture.ts';
import { paperAttempts } from './pictures/print-picture.ts';

/**
 * Wraps a result in the fields of a successful answer. The result is spread last, so it would win
 * over a default of the same name.
 */
const themed = <Result extends object>(result: Result): Themed<Result> => ({
  success: true,
  inPlayId: CLASSIC_ID,
  digitalRunning: false,
  ...result,
});

/** What the previewed page shows, by its name there. */
const PARTS = {
  ['a1'.repeat(32)]: new TextEncoder().encode('<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>'),
  ['b2'.repeat(32)]: new Uint8Array(readFileSync(join(FONTS_DIR, CARD_FONT_FILES.Helvetica))),
};
/**
 * Object.keys gives these names in the order they were written, so the picture comes first and the
 * font second.
 */
const [PICTURE, FONT] = Object.keys(PARTS);

/** A core that keeps themes by their id, the built-in one first. */
const themesCore = (...names: string[]) => {
  // A map keeps the order of insertion, and setting a known key again leaves its place alone. The
  // built-in theme therefore stays first, and a saved theme doesn't move in the list.
  const themes = new Map<string, CardTheme>([[CLASSIC_ID, classicCopy()]]);
  for (const name of names) themes.set(name, { ...classicCopy(), id: name, name });
  const rendered: { theme: CardTheme }[] = [];
  // Built anew on each call, so a theme saved or deleted meanwhile shows the next time the page
  // asks.
  const list = (): ThemeList => ({
    defaultThemeId: CLASSIC_ID,
    activeDigitalId: CLASSIC_ID,
    designerThemesAvailable: false,
    designerThemeNames: [],
    phoneFonts: [],
    themes: [...themes].map(([id, theme]) => ({
      id,
      name: theme.name,
      builtIn: id === CLASSIC_ID,
      isDefault: id === CLASSIC_ID,
      inUse: false,
      hasDigital: false,
      updatedAt: null,
      swatch: themeSwatch(theme),
      phoneSwatch: [],
    })),
  });
  const answers: CoreAnswers['themes'] = {
    list: () => themed(list()),
    // An empty id opens the built-in theme. An unknown id leaves theme undefined, which
    // structuredClone passes through, and the answer is then a failure. Known themes go out as
    // copies, so changing one doesn't touch the map.
    get: (id) => {
      const theme = themes.get(id || CLASSIC_ID);
      const opened = { theme: structuredClone(theme), builtIn: id === CLASSIC_ID };
      return (theme ? themed(opened) : { success: false, message: 'gone' }) as never;
    },
    savePrint: ({ theme }) => {
      themes.set(theme.id, theme);
      return themed({ theme });
    },
    remove: (id) => {
      themes.delete(id);
      return themed({});
    },
    previewPlaylists: () => [],
    listFonts: () => ({ success: true, families: [] }),
    // Plays a renderer that sends its picture and font only when the page doesn't say it holds
    // both. Without them it answers with the parts and a count of 0 shrunk; with both held it
    // sends no parts and a count of 3. The count on screen thus tells whether the page kept the
    // parts.
    renderPreview: (preview) => {
      rendered.push(preview);
      // When held is missing, includes is never reached and the result is undefined, which every
      // takes as false.
      const isHeld = Object.keys(PARTS).every((name) => preview.held?.includes(name));
      const report = JSON.stringify({ grown: 0, shrunk: isHeld ? 3 : 0, overflowing: 1 });
      // The page carries only the names of the parts where their base64 data belongs. Unless they
      // are replaced by the data, the picture doesn't decode, the promise rejects and no report is
      // posted.
      const html = `<style>@font-face{font-family:card;src:url(data:font/ttf;base64,${FONT})}</style>
        <img src="data:image/svg+xml;base64,${PICTURE}">
        <script nonce="${preview.nonce}">
          const shown = [document.images[0].decode(), ...Array.from(document.fonts, (font) => font.load())];
          const report = { type: 'card-preview-report', report: ${report} };
          globalThis.__cardsReady = Promise.all(shown).then(() => parent.postMessage(report, '*'));
        </script>`;
      return {
        success: true,
        html,
        parts: isHeld ? {} : PARTS,
        warnings: ['The artist is hard to read.'],
        ownCards: false,
        gridType: '5x5-free',
      };
    },
  };
  return { themes, rendered, answers };
};

/**
 * Opens the console as a host who has a token and a profile but whose sync fails, then goes to the
 * page by its link. Only the themes answers differ between tests.
 */
const openThemes = async (themes: CoreAnswers['themes']) => {
  const host = { id: 'host', businessName: 'The Fox', email: null, firstName: null, lastName: null };
  const { page } = await openConsolePage({
    auth: { getToken: () => 'token' },
    profile: { get: () => host as never, sync: () => ({ success: false, error: 'offline' }) },
    players: { isEnabled: () => false },
    themes,
  });
  await page.getByRole('link', { name: 'Card Themes' }).click();
  return page;
};

test('a theme is edited, previewed and saved, and no edit is lost without a question', async () => {
  const { themes, rendered, answers } = themesCore('mine', 'other');
  // Taken out before the test puts a slower savePrint in its place, which still ends by calling
  // this one.
  const { savePrint = assert.fail } = answers;
  const page = await openThemes(answers);
  assert.equal(await page.getByLabel('Smallest size (pt)').isDisabled(), true, 'the built-in theme is only shown');
  await page.getByText('All text fits at its set size').waitFor();
  // The arrow key moves from the built-in theme to the next in the list, which is "mine", and
  // Enter opens it.
  await page.getByRole('button', { name: /^Tavelo Classic/ }).press('ArrowDown');
  await page.keyboard.press('Enter');
  await page.getByLabel('Smallest size (pt)').fill('12');
  await page.getByLabel('Background colour, as a hex colour').fill('AA0000');
  // These counts come with an answer that had both parts held, so seeing them proves that the page
  // sent the names back.
  await page.getByText('3 shrunk to fit · 1 too long even at the smallest size').waitFor();
  await page.getByText('The artist is hard to read.').waitFor();
  // 99 is out of bounds, so it stays in the box only while that has the focus. Moving to the name
  // brings back 12, the last value that was taken.
  await page.getByLabel('Smallest size (pt)').fill('99');
  await page.getByLabel('Theme name').focus();
  assert.equal(await page.getByLabel('Smallest size (pt)').inputValue(), '12', 'what is no size stays out');

  // Choosing another theme and leaving the page ask different questions. No must keep the edits in
  // both cases, as the save below still needs them.
  await page.getByRole('button', { name: 'other' }).click();
  await page.getByText('This theme has changes that are not saved. Discard them?').waitFor();
  await page.getByRole('button', { name: 'No' }).click();
  await page.getByRole('link', { name: 'Home' }).click();
  await page.getByText('Leave and discard them?').waitFor();
  await page.getByRole('button', { name: 'No' }).click();

  // Holds the save open so that the key press falls in the middle of it.
  const saving = Promise.withResolvers<void>();
  answers.savePrint = async (save) => {
    await saving.promise;
    return savePrint(save);
  };
  await page.getByRole('button', { name: 'Save', exact: true }).click();
  await page.getByLabel('Smallest size (pt)').press('ArrowUp');
  saving.resolve();
  await page.getByRole('button', { name: 'Save', exact: true, disabled: true }).waitFor();
  assert.equal(await page.getByLabel('Smallest size (pt)').inputValue(), '12', 'nothing is edited during the save');
  // Only the smallest size was edited, so the largest is still 36. The colour was typed as AA0000
  // and is kept with a hash and in small letters.
  const { fit, card } = themes.get('mine')?.print ?? assert.fail();
  assert.deepEqual([fit.minPt, fit.maxPt], [12, 36]);
  assert.equal(card.bg, '#aa0000');
  assert.equal(rendered.at(-1)?.theme.print.card.bg, '#aa0000');

  await page.getByRole('button', { name: 'Delete theme' }).click();
  await page.getByRole('button', { name: 'Yes' }).click();
  // Deleting the open theme brings the built-in one up, and the other theme stays.
  await page.getByText('Built in').waitFor();
  assert.deepEqual([...themes.keys()], [CLASSIC_ID, 'other']);
});

test('a theme gets its look for phones by its star, and phones are told what the host sees', async () => {
  const { themes, answers } = themesCore('mine');
  const saves: DigitalSave[] = [];
  const starred: string[] = [];
  const phone = { inUse: false, background: null, cardBackground: null, logo: null };
  const page = await openThemes({
    ...answers,
    // A theme without a look for phones is sent the default one with hasDigital false, so the
    // editor has something to show and can still tell that nothing is stored.
    get: (id) => {
      const theme = themes.get(id || CLASSIC_ID) ?? assert.fail();
      const digital = theme.digital ?? structuredClone(DEFAULT_DIGITAL);
      const hasDigital = theme.digital !== null;
      return themed({ theme, builtIn: id === CLASSIC_ID, phone: { ...phone, hasDigital, digital } });
    },
    // Records the save and writes it to the map, so the next get reports hasDigital as true.
    saveDigital: (save) => {
      saves.push(save);
      themes.set(save.id, { ...(themes.get(save.id) ?? assert.fail()), digital: save.digital ?? null });
      return themed({ changedPicture: false });
    },
    setActive: (id) => {
      starred.push(id);
      return themed({});
    },
    cardLogo: () => null,
    checkDigital: ({ button }) => (button.bg === '#000000' ? ['The button text is hard to read.'] : []),
  });
  await page.getByRole('button', { name: 'Digital' }).click();
  await page.getByText("Tavelo Classic is the phones' standard look").waitFor();
  // True once the lower edge of the phone is less than 720 pixels from the top. It is polled
  // because the layout may not have settled.
  const phoneFits = async () => {
    const phone = await page.getByLabel('How a phone will look').boundingBox();
    return phone !== null && phone.y + phone.height < 720;
  };
  await until(phoneFits, 'the whole phone in sight');
  await page.getByRole('button', { name: 'mine' }).click();
  await page.getByText('This theme has no look for phones yet').waitFor();
  // The colour box is looked up inside the section headed Buttons, so one with the same label
  // elsewhere isn't filled instead.
  const buttons = page.locator('section').filter({ has: page.getByRole('heading', { name: 'Buttons' }) });
  await buttons.getByLabel('Colour, as a hex colour').fill('000000');
  await page.getByText('The button text is hard to read.').waitFor();
  await page.getByRole('button', { name: 'Star for phones' }).click();
  await page.getByText('Unsaved changes').waitFor({ state: 'detached' });
  // The star on a theme that has no stored look saves it first and then sets it active: one save
  // with the edited colour, and one star.
  assert.deepEqual([saves.length, saves[0]?.digital?.button.bg, starred], [1, '#000000', ['mine']]);

  // Now the look is stored but has a new edit. The star must ask for a save and set nothing
  // active, so the count stays at one.
  await buttons.getByLabel('Colour, as a hex colour').fill('#112233');
  await page.getByRole('button', { name: 'Star for phones' }).click();
  await page.getByText('Save your changes first, so phones get the theme as you see it.').waitFor();
  assert.equal(starred.length, 1);
  await page.getByRole('button', { name: 'Paper', exact: true }).click();
  await page.getByRole('button', { name: 'Yes' }).click();
  await page.getByText('Fitting', { exact: true }).waitFor();
  assert.equal(await page.getByLabel('Theme name').inputValue(), 'mine', 'it stays open on the other side');
});

test('the squares of the phone preview show each moment of a game', () => {
  // Draws a stage as one string per row, with a letter for the state of each square.
  const at = (gridType: GridType, stage: Stage) => {
    const card = sampleCard(gridType);
    const letters = { plain: '.', marked: 'x', free: '*', next: 'n', win: 'w', double: 'd' };
    return card.map((line, row) =>
      line.map((_, column) => letters[phoneSquareState(card, row, column, stage)]).join(''),
    );
  };
  // The free square is the middle of the 5x5-free card, third row and third column. The 4x4 card
  // below has none.
  assert.deepEqual(at('5x5-free', 'play'), ['x....', 'xx...', '..*..', '...x.', '.x..x']);
  assert.deepEqual(at('4x4', 'play'), ['x...', 'xx..', '..x.', '.x.x']);
  // Index 1 is the second row. Before the win four squares are marked and the fifth is awaited;
  // after it all five are winning ones.
  assert.deepEqual([at('5x5', 'next')[1], at('5x5-free', 'win')[1]], ['xxxxn', 'wwwww']);
  assert.deepEqual(at('5x5', 'doubles').slice(0, 3), ['xd...', 'xx...', '..xd.']);
});

test('a theme of the online library is found, installed and open when the library closes', async () => {
  // The library lists this theme as " Retro Diner". It must count as installed although capitals
  // and the space in front differ.
  const { themes, answers } = themesCore('retro diner');
  // Makes an SVG that is tiny as a file but claims any size. At 20,000 a side it claims 400
  // million pixels, so it loads and yet has to stay hidden.
  const preview = (side: number) =>
    `data:image/svg+xml,${encodeURIComponent(`<svg xmlns="http://www.w3.org/2000/svg" width="${side}" height="${side}"/>`)}`;
  const size = {
    v: '',
    paper: [3, 2],
    phone: [9, 16],
    previews: { paper: preview(30), phone: preview(20_000) },
  } as const;
  const listed = (id: string, name: string, tags: string[]) =>
    ({ ...size, id, name, tags, description: '', categories: ['bars'], keywords: '' }) as unknown as ShownLibraryTheme;
  const page = await openThemes({
    ...answers,
    // No theme belongs to the second category, so it must get no button.
    libraryList: () => ({
      success: true,
      title: '',
      categories: [
        { id: 'bars', name: 'Bars' },
        { id: 'none', name: 'Empty' },
      ],
      themes: [listed('retro', ' Retro Diner', []), listed('neon', 'Neon Café', ['R&B'])],
    }),
    // Installing takes two calls: this one answers with a token, and importFinish then puts the
    // theme into the map.
    libraryInstall: () => themed({ token: 't', name: 'Neon Café', pictures: {}, phonePictures: {} }),
    // The theme comes back under another name than the library's, and the page has to show this
    // one. The reported problem doesn't stop it from counting as installed.
    importFinish: () => {
      const theme = { ...classicCopy(), id: 'new', name: 'Neon Café (2)' };
      themes.set('new', theme);
      return themed({ theme, problems: ['phone logo'] });
    },
  });
  await page.getByRole('button', { name: 'Card Themes Library' }).click();
  await page.getByRole('button', { name: 'Installed' }).waitFor();
  await page.getByAltText('Neon Café as a printed card').waitFor();
  assert.equal(await page.getByAltText('Neon Café on a phone').isVisible(), false, 'too many pixels to draw');
  assert.equal(await page.getByRole('button', { name: /^Empty/ }).count(), 0);
  // "r&b" is found in a tag and "cafe" in the name, so the words may match in different fields,
  // whatever their case or accents.
  await page.getByLabel('Search themes').fill('r&b cafe');
  await page.getByText('1 theme found').waitFor();
  await page.getByRole('button', { name: 'Install', exact: true }).click();
  await page.getByRole('alert').getByText('Installed "Neon Café (2)".').waitFor();
  await page.getByRole('button', { name: 'Close', exact: true }).click();
  // Closing the library has to open the installed theme, both marked in the list and loaded in the
  // editor.
  await page.locator('[aria-current]').getByText('Neon Café (2)').waitFor();
  assert.equal(await page.getByLabel('Theme name').inputValue(), 'Neon Café (2)');
});

test('pictures are made smaller, never larger, and stay see-through where they are', () => {
  // A picture already within the limit keeps its size. 4000 by 10 is halved to 2000 by 5. 40,000
  // by 1 would come out 0.02 high, so that side is held at 1.
  assert.deepEqual(fitLongEdge(300, 200, 1280), { width: 300, height: 200 });
  assert.deepEqual(fitLongEdge(4000, 10, 2000), { width: 2000, height: 5 });
  assert.deepEqual(fitLongEdge(40_000, 1, 800), { width: 800, height: 1 });
  // Lists the file types tried, each once and in the order of the first attempt.
  const kinds = (isPng: boolean, transparent: boolean) => [
    ...new Set(paperAttempts(isPng, transparent).map(({ type }) => type)),
  ];
  // JPEG can't hold transparency, so a see-through picture is tried as PNG alone. A solid PNG may
  // also become a JPEG, and a JPEG stays one.
  assert.deepEqual(kinds(true, true), ['image/png']);
  assert.deepEqual(kinds(true, false), ['image/png', 'image/jpeg']);
  assert.deepEqual(kinds(false, false), ['image/jpeg']);
});
