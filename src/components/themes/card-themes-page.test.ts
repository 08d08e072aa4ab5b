import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Themed } from '../../../lib/common/themes/answers.ts';
import type { ThemeList } from '../../../lib/common/themes/list.ts';
import { type CardTheme, CLASSIC_ID, classicCopy, themeSwatch } from '../../../lib/vendor/card-theme/index.ts';
import { type CoreAnswers, openConsolePage } from '../../../test/support/core-api.ts';
import { fitLongEdge } from './pictures/draw-picture.ts';
import { paperAttempts } from './pictures/print-picture.ts';

const themed = <Result extends object>(result: Result): Themed<Result> => ({
  success: true,
  inPlayId: CLASSIC_ID,
  digitalRunning: false,
  ...result,
});

/** A core that keeps themes by their id, the built-in one first. */
const themesCore = (...names: string[]) => {
  const themes = new Map<string, CardTheme>([[CLASSIC_ID, classicCopy()]]);
  for (const name of names) themes.set(name, { ...classicCopy(), id: name, name });
  const rendered: { theme: CardTheme }[] = [];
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
    renderPreview: (preview) => {
      rendered.push(preview);
      const report = JSON.stringify({ grown: 0, shrunk: 3, overflowing: 1 });
      const script = `parent.postMessage({ type: 'card-preview-report', report: ${report} }, '*')`;
      const html = `<script nonce="${preview.nonce}">${script}</script>`;
      return { success: true, html, warnings: ['The artist is hard to read.'], ownCards: false, gridType: '5x5-free' };
    },
  };
  return { themes, rendered, answers };
};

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
  const page = await openThemes(answers);
  assert.equal(await page.getByLabel('Smallest size (pt)').isDisabled(), true, 'the built-in theme is only shown');
  await page.getByRole('button', { name: 'mine' }).click();
  await page.getByLabel('Smallest size (pt)').fill('12');
  await page.getByLabel('Background colour, as a hex colour').fill('AA0000');
  await page.getByText('3 shrunk to fit · 1 too long even at the smallest size').waitFor();
  await page.getByText('The artist is hard to read.').waitFor();
  await page.getByLabel('Smallest size (pt)').fill('99');
  await page.getByLabel('Theme name').focus();
  assert.equal(await page.getByLabel('Smallest size (pt)').inputValue(), '12', 'what is no size stays out');

  await page.getByRole('button', { name: 'other' }).click();
  await page.getByText('This theme has changes that are not saved. Discard them?').waitFor();
  await page.getByRole('button', { name: 'No' }).click();
  page.once('dialog', (question) => question.dismiss());
  await page.getByRole('link', { name: 'Home' }).click();
  await page.getByRole('button', { name: 'Save', exact: true }).click();
  await page.getByRole('button', { name: 'Save', exact: true, disabled: true }).waitFor();
  const { fit, card } = themes.get('mine')?.print ?? assert.fail();
  assert.deepEqual([fit.minPt, fit.maxPt, card.bg], [12, 36, '#aa0000']);
  assert.equal(rendered.at(-1)?.theme.print.card.bg, '#aa0000');

  await page.getByRole('button', { name: 'Delete theme' }).click();
  await page.getByRole('button', { name: 'Yes' }).click();
  await page.getByText('Built in').waitFor();
  assert.deepEqual([...themes.keys()], [CLASSIC_ID, 'other']);
});

test('pictures are made smaller, never larger, and stay see-through where they are', () => {
  assert.deepEqual(fitLongEdge(300, 200, 1280), { width: 300, height: 200 });
  assert.deepEqual(fitLongEdge(4000, 10, 2000), { width: 2000, height: 5 });
  assert.deepEqual(fitLongEdge(40_000, 1, 800), { width: 800, height: 1 });
  const kinds = (isPng: boolean, transparent: boolean) => [
    ...new Set(paperAttempts(isPng, transparent).map(({ type }) => type)),
  ];
  assert.deepEqual(kinds(true, true), ['image/png']);
  assert.deepEqual(kinds(true, false), ['image/png', 'image/jpeg']);
  assert.deepEqual(kinds(false, false), ['image/jpeg']);
});
