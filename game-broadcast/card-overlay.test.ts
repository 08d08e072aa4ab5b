/*
 * Runs the game window in a real page and checks the judged card by its pixels and by whether its
 * layer is visible. Messages are sent as the host would send them, and the answers the window asks
 * for come from the test. By holding back the theme answers, the tests decide which of several
 * draws finishes first. A paused clock does the same for the time that a winner stays up.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Page } from 'playwright-core';
import type { CardSettings } from '../lib/common/cards/settings.ts';
import { winningCells } from '../lib/common/game/patterns.ts';
import type { JudgedCard } from '../lib/common/game/projector-messages.ts';
import type { GameSettingsAnswer } from '../lib/common/game/settings.ts';
import type { BroadcastCardTheme } from '../lib/common/themes/broadcast.ts';
import { openGameWindow, type RoomAnswers } from '../test/support/game-window.ts';

const SIZE = 3;
const places = Array.from({ length: SIZE }, (_, index) => index);
/**
 * Ids are row and column, so "21" is the last row's middle square. Titles are empty to keep words
 * off the sampled pixels.
 */
const grid = places.map((row) => places.map((column) => ({ id: `${row}${column}`, title: '', artist: '' })));

const cardOf = (cardNumber: number, playedVideoIds: string[] = [], isWin = false): JudgedCard => ({
  grid,
  cardNumber,
  playedVideoIds,
  isWin,
  playlistName: '',
});

/**
 * Columns win by these settings, and the winning squares are worked out by the game's own
 * function.
 */
const answers: RoomAnswers = {
  getGameSettings: () => ({ display_winning_pattern: 1, winning_pattern_type: 'vertical' }) as GameSettingsAnswer,
  getCardGenerationSettings: () => ({ title_font_color: '000000', header_font_color: '000000' }) as CardSettings,
  getWinningCells: ({ grid, playedVideoIds, patternType, customMask }) =>
    winningCells(grid, playedVideoIds, patternType, customMask).map(([r, c]) => ({ r, c })),
};

const overlay = (page: Page) => page.locator('#card-overlay');
const shown = (page: Page) => overlay(page).waitFor();

/** What each square is filled with, near its top left corner where no words are. */
const squareColours = (page: Page) =>
  page.evaluate((size) => {
    const canvas = document.querySelector('canvas') as HTMLCanvasElement;
    const surface = canvas.getContext('2d') as CanvasRenderingContext2D;
    // The squares are taken to start 20 pixels from the sides and 95 from the top, so a change to
    // the card's layout must be followed here.
    const [width, height] = [(canvas.width - 40) / size, (canvas.height - 95) / size];
    return Array.from({ length: size }, (_, row) =>
      Array.from({ length: size }, (_, column) => {
        const { data } = surface.getImageData(20 + column * width + 6, 95 + row * height + 6, 1, 1);
        // Drops the alpha value and writes the rest as hex: 0, 128, 0 becomes "008000".
        return [...data.slice(0, 3)].map((channel) => channel.toString(16).padStart(2, '0')).join('');
      }),
    );
  }, SIZE);

/** A theme request that each draw waits for until it is let go. */
const heldThemes = () => {
  // Kept in the order of asking, so index 0 belongs to the first draw.
  const waiting: ((theme: BroadcastCardTheme | null) => void)[] = [];
  return {
    waiting,
    getBroadcastCardTheme: () => new Promise<BroadcastCardTheme | null>((resolve) => waiting.push(resolve)),
    /** Once so many have asked. */
    asked: async (page: Page, count: number) => {
      while (waiting.length < count) await page.evaluate(() => new Promise(requestAnimationFrame));
    },
  };
};

test('a card shows what was played, and on a win the squares of the pattern in play', async () => {
  const { page, send } = await openGameWindow(answers);
  // Completes the top row and the middle column.
  const played = ['00', '01', '02', '11', '21'];
  const [green, gold, white] = ['008000', 'ffd700', 'ffffff'];
  // Both a row and a column are complete; the settings say that columns win.
  await send('show-card-overlay', { ...cardOf(7, played, true), patternType: 'horizontal' } as JudgedCard);
  await shown(page);
  // The message says "horizontal", yet only the middle column is gold: the pattern comes from the
  // settings. The other two squares of the top row are merely played.
  assert.deepEqual(await squareColours(page), [
    [green, gold, green],
    [white, gold, white],
    [white, gold, white],
  ]);
  const { width, height } = (await page.locator('canvas').boundingBox()) ?? {};
  // 0.7 × 1080 × √2 is 1069, and dividing by √2 again gives 756.
  assert.deepEqual([Math.round(width ?? 0), Math.round(height ?? 0)], [1069, 756]);

  // A message without a grid is ignored, and the card that is up stays.
  await send('show-card-overlay', { cardNumber: 8 } as JudgedCard);
  assert.equal(await overlay(page).isVisible(), true);
});

test('the last word wins: a card sent later stays, and one that was taken down never comes up', async () => {
  const themes = heldThemes();
  const { page, send } = await openGameWindow({ ...answers, ...themes });
  await send('show-card-overlay', cardOf(1, ['00']));
  await send('show-card-overlay', cardOf(2, ['11']));
  await themes.asked(page, 2);
  // The second card's theme is answered first, so the first card finishes late and must be
  // dropped. Its red mark would give it away.
  themes.waiting[1]?.(null);
  await shown(page);
  themes.waiting[0]?.({ digital: { marked: { bg: '#ff0000' } }, pictures: {} });
  await send('show-card-overlay', cardOf(3));
  await themes.asked(page, 3);
  // Sent while the third card still waits for its theme.
  await send('hide-card-overlay');
  themes.waiting[2]?.(null);
  // A round trip through the page gives the dropped draw time to go wrong before the check.
  await page.evaluate(() => coreAPI.getGameSettings());
  assert.equal(await overlay(page).isVisible(), false);
  // The middle square was played on the second card only, so green there proves that neither other
  // card was drawn over it.
  assert.equal((await squareColours(page))[1]?.[1], '008000');

  await send('show-bingo-alert');
  // The alert asks for a theme through the same held request, so its answer is the fourth.
  await themes.asked(page, 4);
  await send('hide-bingo-alert');
  themes.waiting[3]?.(null);
  await page.evaluate(() => coreAPI.getGameSettings());
  assert.equal(await page.locator('#bingo-alert-overlay').isVisible(), false);
});

test('a winner’s ten seconds are those of the card on the screen', async () => {
  const themes = heldThemes();
  const { page, send } = await openGameWindow({ ...answers, ...themes });
  // With the clock paused, the window's timers move only when the test runs them.
  await page.clock.install({ time: 0 });
  await page.clock.pauseAt(60_000);
  const show = async (card: JudgedCard) => {
    const number = themes.waiting.length;
    await send('show-card-overlay', card);
    await themes.asked(page, number + 1);
    // The caller gets a function that lets this very draw finish.
    return () => themes.waiting[number]?.(null);
  };
  (await show(cardOf(1, ['00'], true)))();
  await shown(page);
  // The next card is being drawn while the first one's time runs out.
  const finish = await show(cardOf(2));
  // Exactly a winner's time: the waiting second card neither prolongs it nor is shown by it.
  await page.clock.runFor(10_000);
  assert.equal(await overlay(page).isVisible(), false);
  finish();
  await shown(page);
  // The second card is no winner, so it has no timer, and the first one's must not reach it.
  await page.clock.runFor(20_000);
  assert.equal(await overlay(page).isVisible(), true);
});
