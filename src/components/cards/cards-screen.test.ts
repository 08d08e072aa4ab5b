import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { DeckAnswer, PlaylistWithCards } from '../../../lib/common/cards/deck.ts';
import type { PdfAnswer } from '../../../lib/common/cards/pdf.ts';
import type { CardSettings } from '../../../lib/common/cards/settings.ts';
import type { GameSettingsAnswer } from '../../../lib/common/game/settings.ts';
import type { Themed } from '../../../lib/common/themes/answers.ts';
import type { ThemeList } from '../../../lib/common/themes/list.ts';
import { type CoreAnswers, openConsolePage } from '../../../test/support/core-api.ts';

const party: PlaylistWithCards = {
  id: 'party',
  name: 'Party',
  playlistUpdated: '2026-01-09T20:00:00.000Z',
  cardsUpdated: 1,
  grid_size: 5,
  has_free_space: 1,
  cardCount: 100,
  songsEditedSinceCards: 0,
};

const openCards = async (answers: CoreAnswers, playlist = party) => {
  const { page, push } = await openConsolePage({
    auth: { getToken: () => 'token' },
    profile: { get: () => null },
    playlists: { listWithCards: () => [playlist] },
    ...answers,
  });
  await page.getByRole('link', { name: 'Cards', exact: true }).click();
  await page.getByRole('gridcell', { name: playlist.name }).waitFor();
  return { page, push, button: (name: string) => page.getByRole('button', { name, exact: true }) };
};

test('a new deck sets the grid of its own game only', async () => {
  for (const [loaded, changes] of [
    [null, [{ grid_size: 5, has_free_space: 1 }]],
    ['party', [{ grid_size: 5, has_free_space: 1 }]],
    ['tonight', []],
  ] as const) {
    const seen: unknown[] = [];
    const { page, button } = await openCards({
      cards: { generate: () => ({ success: true }) },
      settings: {
        getGame: () => ({ current_playlist_id: loaded }) as GameSettingsAnswer,
        updateGame: (change) => {
          seen.push(change);
          return { success: true };
        },
      },
    });
    await button('Generate').click();
    await page.getByRole('dialog').getByRole('button', { name: 'Generate' }).click();
    await page.getByText('Cards generated').waitFor();
    assert.deepEqual(seen, changes, `with ${loaded} loaded`);
    await page.close();
  }
});

test('a host who keeps the old cards is back at the list; one who hears why there are no new ones can choose again', async () => {
  const answers: DeckAnswer[] = [{ success: false }, { success: false, message: 'Too few songs' }];
  const { page, button } = await openCards({ cards: { generate: () => answers.shift() as DeckAnswer } });
  await button('Generate').click();
  const dialog = page.getByRole('dialog');
  await dialog.getByRole('button', { name: 'Generate' }).click();
  await dialog.waitFor({ state: 'detached' });
  assert.equal(await page.getByText('Generation failed').count(), 0);
  await button('Generate').click();
  await dialog.getByRole('button', { name: 'Generate' }).click();
  await page.getByText('Too few songs').waitFor();
  await dialog.getByLabel('4×4').click();
});

const theme = (id: string, name: string) => ({ id, name, swatch: {} });
const twoThemes = {
  success: true,
  defaultThemeId: 'gold',
  themes: [theme('tavelo-classic', 'Tavelo Classic'), theme('gold', 'Midnight Gold')],
} as unknown as Themed<ThemeList>;

test('a deck prints in the theme chosen, its button tells how far it is also to who comes back, and problems are told once', async () => {
  const asked: unknown[] = [];
  const answers: ((answer: PdfAnswer) => void)[] = [];
  const { page, push, button } = await openCards({
    themes: { list: () => twoThemes },
    cards: {
      createPdf: (...values) => {
        asked.push(values);
        return new Promise<PdfAnswer>((resolve) => answers.push(resolve));
      },
    },
  });
  const print = async () => {
    await button('PDF').click();
    await button('Create PDF').press('Enter');
    await page.evaluate('new Promise(requestAnimationFrame)');
    // A second press while the dialog fades must not print again.
    await page.keyboard.press('Enter');
    await button('Exporting…').waitFor();
    return answers.pop() as (answer: PdfAnswer) => void;
  };

  const finish = await print();
  assert.deepEqual(asked, [['party', 'gold']]);
  await push('cards.onPdfStage', 'printing');
  await button('Printing…').waitFor();
  await page.getByRole('link', { name: 'Home', exact: true }).click();
  await page.getByRole('heading', { name: 'Cards' }).waitFor({ state: 'hidden' });
  await page.getByRole('link', { name: 'Cards', exact: true }).click();
  await button('Printing…').waitFor();
  assert.ok(await button('Generate').isDisabled());
  finish({ success: true, warnings: ['One thing', 'Another'] });
  await page.getByText('One thing. Another.').waitFor();

  (await print())({ success: false, message: 'Said in a box', shown: true });
  await button('PDF').waitFor();
  (await print())({ success: false, message: 'Said nowhere yet' });
  await page.getByText('Said nowhere yet').waitFor();
  assert.equal(await page.getByText('Said in a box').count(), 0);
});

test('small cards are for phones only', async () => {
  const { button } = await openCards({}, { ...party, grid_size: 3, has_free_space: 0 });
  assert.ok(await button('PDF').isDisabled());
});

test('an impossible number of cards stays in its field with the reason, and the next one is saved at one press', async () => {
  const saved: unknown[] = [];
  const { page, button } = await openCards({
    cards: {
      getGenerationSettings: () => ({ number_of_cards: 100, display_option: 'Title Only' }) as CardSettings,
      updateGenerationSettings: ({ number_of_cards }) => void saved.push(number_of_cards),
    },
  });
  await button('Card Settings').click();
  const count = page.getByLabel('Number of cards');
  await count.fill('1001');
  await button('Save').click();
  await page.getByText('A whole number from 1 to 1000').waitFor();
  assert.equal(await count.inputValue(), '1001');
  await count.fill('1000');
  await button('Save').click();
  await page.getByText('Card settings saved').waitFor();
  assert.deepEqual(saved, [1000]);
});

test('both pictures of the cards can be removed', async () => {
  const stored = { number_of_cards: 100, display_option: 'Title Only', logo_image_file: '/a', image_2_file: '/b' };
  const saved: unknown[] = [];
  const { page, button } = await openCards({
    cards: {
      getGenerationSettings: () => stored as CardSettings,
      updateGenerationSettings: ({ logo_image_file, image_2_file }) => void saved.push([logo_image_file, image_2_file]),
    },
  });
  await button('Card Settings').click();
  await button('Remove logo image').click();
  await button('Remove second image').click();
  await button('Save').click();
  await page.getByText('Card settings saved').waitFor();
  assert.deepEqual(saved, [[null, null]]);
});

test('Escape closes an open list, not the dialog around it', async () => {
  const { page, button } = await openCards({
    cards: { getGenerationSettings: () => ({ number_of_cards: 100, display_option: 'Title Only' }) as CardSettings },
  });
  await button('Card Settings').click();
  await page.getByLabel('Cell display').click();
  const list = page.locator('select:open');
  await list.waitFor();
  await page.keyboard.press('Escape');
  await list.waitFor({ state: 'detached' });
  assert.equal(await page.locator('[role=dialog][data-state=open]').count(), 1);
  await page.keyboard.press('Escape');
  await page.getByRole('dialog').waitFor({ state: 'detached' });
});

/** Both halves of a double click, the second once the dialog takes presses, however long a busy computer takes for that. */
const DOUBLE_CLICK_ON_GENERATE = `(async () => {
  const now = performance.now.bind(performance);
  performance.now = () => now() + 60_000;
  const frame = () => new Promise(requestAnimationFrame);
  const dialog = () => document.querySelector('[role=dialog]');
  [...document.querySelectorAll('button')].find((button) => button.textContent === 'Generate').click();
  while (!dialog()) await frame();
  await frame();
  await frame();
  const beside = document.elementFromPoint(1, 1);
  beside.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }));
  beside.click();
  await new Promise((done) => setTimeout(done));
})()`;

test('a double click on a button leaves its dialog open', async () => {
  const { page } = await openCards({});
  await page.evaluate(DOUBLE_CLICK_ON_GENERATE);
  await page.getByLabel('4×4').click();
});

test('a double click on a button leaves the keys to its dialog', async () => {
  const { page, button } = await openCards({});
  await button('Generate').dblclick();
  await page.getByRole('dialog').waitFor();
  assert.equal(await page.evaluate(`document.activeElement.closest('[role=dialog]') !== null`), true);
});
