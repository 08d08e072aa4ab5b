/**
 * Makes what the sandbox's theme library serves: theme files, and previews taken from the application's own editors. Run it
 * again when the card page or the phone card has changed its looks: `node scripts/make-sandbox-themes.ts` after a build.
 */
import '../test/support/user-data.ts';

import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Themed } from '../lib/common/themes/answers.ts';
import { deriveDigital } from '../lib/themes/digital-theme-format.ts';
import { type CardTheme, normaliseTheme, packThemeFile, themeSwatch } from '../lib/vendor/card-theme/index.ts';
import { renderThemePreview } from '../main/cards/theme-previews.ts';
import { openConsolePage } from '../test/support/core-api.ts';
import { openTestDatabase } from '../test/support/database.ts';

/**
 * Taken from the place of this script, so the working directory does not matter.
 */
const folder = join(import.meta.dirname, '..', 'sandbox', 'themes');

/**
 * The six colours go into the theme itself by way of themeOf; description, categories and tags go
 * only into library.json, where the library's entry for the theme needs them.
 */
interface Look {
  readonly id: string;
  readonly name: string;
  readonly description: string;
  readonly categories: readonly string[];
  readonly tags: readonly string[];
  readonly card: string;
  readonly cell: string;
  readonly line: string;
  readonly text: string;
  readonly accent: string;
  readonly onAccent: string;
}

/**
 * An id names three files, the theme and its two pictures, so it must be unique and fit for a file
 * name. The categories must be ids from CATEGORIES.
 */
const LOOKS: readonly Look[] = [
  {
    id: 'disco-floor',
    name: 'Disco Floor',
    description: 'Violet night, pink light: for seventies and eighties nights.',
    categories: ['decades', 'dark'],
    tags: ['70s', '80s', 'dance'],
    card: '#1d1036',
    cell: '#2b1a4d',
    line: '#ff5fa2',
    text: '#ffffff',
    accent: '#ffd23f',
    onAccent: '#1d1036',
  },
  {
    id: 'beach-shack',
    name: 'Beach Shack',
    description: 'Sand and sea, easy to read in the sun.',
    categories: ['seasons', 'light'],
    tags: ['summer', 'reggae'],
    card: '#fff4dc',
    cell: '#ffffff',
    line: '#1c8c9c',
    text: '#123c42',
    accent: '#e2603c',
    onAccent: '#ffffff',
  },
  {
    id: 'winter-lights',
    name: 'Winter Lights',
    description: 'Fir green and candle gold for the last nights of the year.',
    categories: ['seasons', 'dark'],
    tags: ['christmas', 'winter'],
    card: '#0c2f24',
    cell: '#12402f',
    line: '#d9a441',
    text: '#fff8e7',
    accent: '#c8283c',
    onAccent: '#ffffff',
  },
  {
    id: 'honky-tonk',
    name: 'Honky Tonk',
    description: 'Leather and lamplight for country songs.',
    categories: ['genres', 'light'],
    tags: ['country', 'americana'],
    card: '#f0dfc2',
    cell: '#fbf3e2',
    line: '#7a4420',
    text: '#3d2210',
    accent: '#a63a1e',
    onAccent: '#fff6e6',
  },
  {
    id: 'chalkboard',
    name: 'Chalkboard',
    description: 'White on slate, like the specials on the wall.',
    categories: ['dark'],
    tags: ['pub', 'simple'],
    card: '#23302d',
    cell: '#2b3a36',
    line: '#c9d6d0',
    text: '#ffffff',
    accent: '#f2f2e9',
    onAccent: '#23302d',
  },
  {
    id: 'citrus-pop',
    name: 'Citrus Pop',
    description: 'Bright and loud, for chart hits.',
    categories: ['genres', 'light'],
    tags: ['pop', 'r&b'],
    card: '#fff7b8',
    cell: '#ffffff',
    line: '#f28c00',
    text: '#3b2a00',
    accent: '#3a9d23',
    onAccent: '#ffffff',
  },
];

const CATEGORIES = [
  { id: 'decades', name: 'Decades' },
  { id: 'genres', name: 'Genres' },
  { id: 'seasons', name: 'Seasons' },
  { id: 'dark', name: 'Dark cards' },
  { id: 'light', name: 'Light cards' },
];

/**
 * Turns a look into a whole theme in two rounds: the printed card first, then the phone card
 * worked out from it.
 */
const themeOf = ({ id, name, card, cell, line, text, accent, onAccent }: Look): CardTheme => {
  const print = {
    fit: { mode: 'max', minPt: 7, maxPt: 22 },
    header: { color: text },
    sub: { color: text },
    number: { color: text, ring: line },
    artist: { color: text, bold: true, upper: true, sizePt: 10 },
    title: { color: text, sizePt: 12 },
    cell: { bg: cell, bgOpacity: 1 },
    grid: { color: line, widthPt: 1.25 },
    card: { bg: card, bgOpacity: 1 },
    free: { fallback: 'star', fill: accent, fillOpacity: 1, color: onAccent },
  };
  // The first round brings the print part into its full form, and deriveDigital starts from that
  // rather than from the few fields written above.
  const { theme } = normaliseTheme({ id, name, print });
  const digital = deriveDigital(theme.print);
  // The derived phone card keeps everything but the colours of marked squares and buttons, which
  // take the look's accent. `marked` is spread first so that its other fields survive. The second
  // round normalises the theme with its phone card in place.
  return normaliseTheme({
    ...theme,
    digital: {
      ...digital,
      marked: { ...digital.marked, bg: accent, fg: onAccent },
      button: { bg: accent, fg: onAccent },
    },
  }).theme;
};

const themed = <Result extends object>(result: Result): Themed<Result> => ({
  success: true,
  inPlayId: 'tavelo-classic',
  digitalRunning: false,
  ...result,
});

openTestDatabase();

/** The previews of a theme, as the two editors draw it. */
const takePreviews = async (theme: CardTheme) => {
  // The theme is shown as the host's own, as the default and in use.
  const entry = {
    id: theme.id,
    name: theme.name,
    builtIn: false,
    isDefault: true,
    inUse: true,
    hasDigital: true,
    updatedAt: null,
    swatch: themeSwatch(theme),
    phoneSwatch: [],
  };
  // A list of this one theme, which is both the default and the active phone theme, so the editors
  // have no other to open.
  const list = {
    defaultThemeId: theme.id,
    activeDigitalId: theme.id,
    designerThemesAvailable: false,
    designerThemeNames: [],
    phoneFonts: [],
    themes: [entry],
  };
  const phone = { hasDigital: true, inUse: true, background: null, cardBackground: null, logo: null };
  // A fresh page for each theme, with the core's answers given by the functions below. Only
  // renderPreview is the application's real one, so the paper preview is drawn as a host would see
  // it.
  const { page } = await openConsolePage(
    {
      auth: { getToken: () => 'token' },
      profile: { get: () => ({ id: 'host', businessName: 'The Fox' }) as never },
      players: { isEnabled: () => false },
      themes: {
        list: () => themed(list),
        get: () => themed({ theme, builtIn: false, phone: { ...phone, digital: theme.digital as never } }),
        previewPlaylists: () => [],
        listFonts: () => ({ success: true, families: [] }),
        cardLogo: () => null,
        checkDigital: () => [],
        renderPreview: renderThemePreview,
      },
    },
    { width: 1920, height: 1400 },
  );
  // `as const` keeps 'jpeg' a literal type, which the screenshot options ask for; a plain string
  // would not compile.
  const save = { type: 'jpeg', quality: 72 } as const;
  await page.getByRole('link', { name: 'Card Themes' }).click();
  // A locator finds nothing yet: it looks for the sheet anew at each use, so it may be made before
  // the sheet is there.
  const sheet = page.getByTitle('Card preview').first();
  // The note on how the text fits must have appeared before the sheet is measured and
  // photographed; without the wait, the picture could be taken too early.
  await page.getByText(/enlarged|All text fits/).waitFor();
  const { x, y, width, height } = (await sheet.boundingBox()) ?? { x: 0, y: 0, width: 0, height: 0 };
  // Only the upper half of the sheet is shown, in whole pixels: a sheet of 800 by 1131.4 gives a
  // picture of 800 by 565.
  const paper = { x, y, width: Math.floor(width), height: Math.floor(height / 2) };
  // Taken from the page with a clip, as a screenshot of the element itself would hold the whole
  // sheet.
  await page.screenshot({ ...save, path: join(folder, `${theme.id}-paper.jpg`), clip: paper });
  await page.getByRole('button', { name: 'Digital' }).click();
  const card = page.getByRole('img', { name: 'How a phone will look' });
  // Measured for library.json alone; the screenshot below finds its own bounds. Without a box, 9
  // by 16 stands in as a phone's proportions.
  const size = (await card.boundingBox()) ?? { width: 9, height: 16 };
  await card.screenshot({ ...save, path: join(folder, `${theme.id}-phone.jpg`) });
  await page.close();
  // Width and height of both pictures, which the loop below spreads into the theme's entry as
  // `paper` and `phone`.
  return { paper: [paper.width, paper.height], phone: [Math.floor(size.width), Math.floor(size.height)] };
};

mkdirSync(folder, { recursive: true });
const themes = [];
// One theme after the other, since each waits for its previews; the entries keep the order of
// LOOKS.
for (const look of LOOKS) {
  const theme = themeOf(look);
  writeFileSync(join(folder, `${look.id}.tavelotheme`), packThemeFile(theme));
  const { id, name, description, categories, tags } = look;
  themes.push({ id, name, description, categories, tags, ...(await takePreviews(theme)) });
}
const library = { title: 'Card Theme Library', categories: CATEGORIES, themes };
// Written last: if a preview fails, the script stops before this and an earlier library.json stays
// as it was, though theme files and pictures may already be new.
writeFileSync(join(folder, 'library.json'), `${JSON.stringify(library, null, 2)}\n`);
// Ends the process outright, as what the helpers opened could keep it running. All files are
// written synchronously or awaited by now.
process.exit();
