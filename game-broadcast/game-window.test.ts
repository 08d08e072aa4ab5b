/*
 * Opens the game window in a browser page through Playwright, sends it the messages that the
 * console and the core would send, and checks what the room sees. Each test has a window of its
 * own, from `openWith` or `openGameWindow`, with the answers that the page gets to its questions.
 * Some tests change those answers and then send a message that makes the page read again. Where
 * delays matter, the page's clock is stopped and moved by hand, so that seconds pass at once.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Page } from 'playwright-core';
import type { DisplaySettings } from '../lib/common/account/settings.ts';
import type { GameSettings, GameSettingsAnswer } from '../lib/common/game/settings.ts';
import type { PlayedSong } from '../lib/common/game/songs.ts';
import { openGameWindow, type RoomAnswers } from '../test/support/game-window.ts';

/** A window whose host has these settings; they can be changed under it. */
const openWith = async (settings: Partial<GameSettings>, answers: RoomAnswers = {}) => {
  // The page's reads are answered from this copy: a change to `stored` shows only once a message
  // such as `update-artist-title-settings` makes the page read again.
  const stored = { ...settings };
  const window = await openGameWindow({ getGameSettings: () => stored as GameSettingsAnswer, ...answers });
  return { ...window, stored };
};

const title = (page: Page) => page.locator('#artist-title-overlay');
const shownBy = (page: Page, id: string, text: string) =>
  page.locator(id).filter({ hasText: text, visible: true }).waitFor();

/** From here on the page's time passes only when it is told to. */
const stopClock = async (page: Page) => {
  // The clock runs on between the two calls and can only be stopped at a later time, so a minute
  // leaves ample room.
  await page.clock.install({ time: 0 });
  await page.clock.pauseAt(60_000);
};

/** The lit squares, row by row. */
const lit = (page: Page) =>
  page.locator('#pattern-overlay > *').evaluateAll((squares) => {
    // The box has as many rows as columns: 16 squares are 4 a side, and the one with index 5 is
    // "11", row first, then column, both from 0.
    const size = Math.sqrt(squares.length);
    return squares.flatMap((square, index) =>
      square.classList.contains('lit') ? [`${Math.floor(index / size)}${index % size}`] : [],
    );
  });

test('names and titles show as they are typed, on the edges that the host chose', async () => {
  const { page, send } = await openWith({
    display_game_name: 1,
    display_game_name_location: 'Bottom',
    display_artist_and_title_location: 'top',
    display_artist_option: 'Artist - Title',
  });
  await send('update-game-name', 'Hits <b>& more</b>');
  await shownBy(page, '#game-name-overlay', 'Hits <b>& more</b>');
  await send('update-game-name', '');
  await shownBy(page, '#game-name-overlay', 'No Game Name');
  // The blanks around the title go, the empty artist is replaced, and the tag is shown as text,
  // not made into a picture.
  await send('play-game-video', { path: '/none.mp4', title: ' <img src=x> ', artist: '' });
  await title(page).waitFor();
  assert.equal(await title(page).innerText(), 'Unknown Artist\n<img src=x>');
  // For each bar, how far its top is from the window's top and its bottom from the window's
  // bottom: 0 means that it touches.
  const edges = await page.evaluate(() =>
    ['#game-name-overlay', '#artist-title-overlay'].map((bar) => {
      const { top, bottom } = document.querySelector(bar)?.getBoundingClientRect() ?? {};
      return [top, bottom && bottom - innerHeight];
    }),
  );
  assert.equal(edges[0]?.[1], 0);
  assert.equal(edges[1]?.[0], 0);
});

test('a delayed title comes up once its time has come; a change of the settings restyles one that is up', async () => {
  const settings = { display_artist_title_after_delay: 1, display_artist_title_delay: 8 };
  const { page, send, stored } = await openWith(settings);
  await stopClock(page);
  await send('play-game-video', { path: '/none.mp4', title: 'Kiss', artist: 'Prince' });
  // Attached, not visible: the words are there at once, but the bar stays hidden until 8 seconds
  // are over. The checks at 7.9 and 8.1 seconds lie on either side.
  await title(page).filter({ hasText: 'Kiss' }).waitFor({ state: 'attached' });
  await page.clock.runFor(7900);
  assert.equal(await title(page).isVisible(), false);
  await page.clock.runFor(200);
  assert.equal(await title(page).isVisible(), true);

  stored.display_artist_option = 'artist only';
  await send('update-artist-title-settings', {});
  await shownBy(page, '#artist-title-overlay', 'Prince');

  await send('hide-artist-title-overlay');
  await send('play-game-video', { path: '/other.mp4', title: 'Jump' });
  await title(page).filter({ hasText: 'Unknown Artist' }).waitFor({ state: 'attached' });
  // Hidden before the title was due, so the timer of this song must not bring the bar up later.
  await send('hide-artist-title-overlay');
  await page.clock.runFor(10_000);
  assert.equal(await title(page).isVisible(), false);

  // Without the delay a title would show at once, but a restyling must not bring back one that was
  // hidden.
  stored.display_artist_title_after_delay = 0;
  await send('update-artist-title-settings', {});
  // Nothing is due to change, so there is nothing on the page to wait for; one more question to
  // the same API serves as the wait.
  await page.evaluate(() => coreAPI.getGameSettings());
  assert.equal(await title(page).isVisible(), false, 'the song is over');
});

test('a look that the host saves during a game comes with the next song, to every text, and stays', async () => {
  const { page, send } = await openWith({ display_game_name: 1 });
  await send('update-game-name', 'Saturday');
  await shownBy(page, '#game-name-overlay', 'Saturday');
  const displaySettings = { broadcast_game_font_color: 'ff0000', broadcast_title_font_color: '00ff00' };
  await send('play-game-video', {
    path: '/none.mp4',
    title: 'Kiss',
    displaySettings: displaySettings as DisplaySettings,
  });
  await shownBy(page, '#artist-title-overlay', 'Kiss');
  // Only the message with the song carried the new colours. These two bring none, so both texts
  // must be restyled from the window's own copy.
  await send('update-artist-title-settings', {});
  await send('update-game-name-overlay', {});
  await page.evaluate(() => coreAPI.getGameSettings());
  const colours = ['#game-name-overlay', '#artist-title-overlay'].map((bar) =>
    page.locator(bar).evaluate((element) => getComputedStyle(element).color),
  );
  assert.deepEqual(await Promise.all(colours), ['rgb(255, 0, 0)', 'rgb(0, 255, 0)']);
});

test('what the window is told while it starts still stands once it has read its settings', async () => {
  // Holds back the answer to `getGameSettings`, so that the messages below reach a page that is
  // still starting; `answer()` lets it go on.
  const { promise: read, resolve: answer } = Promise.withResolvers<void>();
  const { page, send } = await openGameWindow({
    getGameSettings: () => read.then(() => ({ display_game_name: 1 }) as GameSettingsAnswer),
    getGeneralSettings: () => ({ logo_image_file: '/logo.png' }) as never,
  });
  const settings = { gameSettings: {} as GameSettings, displaySettings: {} as DisplaySettings };
  await send('update-game-name', 'Saturday');
  await send('play-game-video', { path: '/none.mp4', title: 'Kiss', ...settings });
  await send('show-bingo-alert');
  answer();
  await shownBy(page, '#game-name-overlay', 'Saturday');
  await shownBy(page, '#artist-title-overlay', 'Kiss');
  await shownBy(page, '#bingo-alert-overlay', 'Bingo Alert!');
  // The page asked for the logo at its start as well, and that must not push the song aside.
  assert.equal(await page.locator('#game-video-player').getAttribute('hidden'), null);
});

test('the winning pattern’s lines light one after another, at tonight’s card size', async () => {
  // One that stands still: a timer from before the clock was stopped would go on in real time.
  const { page, send, stored } = await openWith({ display_winning_pattern: 1, winning_pattern_type: 'full' });
  await page.locator('#pattern-overlay').waitFor();
  await stopClock(page);
  const steps = async (count: number) => {
    const seen: string[] = [];
    for (let step = 0; step < count; step++) {
      await page.clock.runFor(1000);
      seen.push([...new Set((await lit(page)).map((square) => square[0]))].join('+'));
    }
    return seen;
  };
  await send('update-pattern', { type: 'd-horizontal' });
  // Two out of four rows make six pairs, so the seventh second begins anew.
  assert.deepEqual(await steps(7), ['0+1', '0+2', '0+3', '1+2', '1+3', '2+3', '0+1']);
  // Twice in a row: the first one's timer is gone.
  await send('update-pattern', { type: 'diagonal' });
  await send('update-pattern', { type: 'vertical' });
  // The first second lights column 0, the next one column 1. A diagonal still running would light
  // other squares in between.
  await page.clock.runFor(2000);
  assert.deepEqual(await lit(page), ['01', '11', '21', '31']);

  await send('update-pattern', { type: 'corners' });
  assert.deepEqual(await lit(page), ['00', '03', '30', '33']);
  // Only the stored settings change; the page notices the new `grid_size` as it reads them and
  // draws the box again. The fifth of nine squares is the middle one, which is free.
  Object.assign(stored, { grid_size: 3, has_free_space: 1, winning_pattern_type: 'full' });
  await send('update-artist-title-settings', {});
  await page.locator('#pattern-overlay > :nth-child(5).free.lit').waitFor();
  assert.equal((await lit(page)).length, 9);
});

test('a pattern of the host’s own is shown still; one that cannot be read gives way to a line', async () => {
  // The mask does not match a card of four a side: its fifth column and fifth row are dropped, and
  // a row that is null, empty or too short leaves its squares unlit.
  const masks: Record<string, string> = { plus: '[[0,1],[1,1,1,1,1],null,[],[1]]', broken: '{' };
  const settings = { display_winning_pattern: 1, winning_pattern_type: 'custom', custom_pattern_id: 'plus' };
  const { page, send } = await openWith(settings, {
    getCustomPattern: (id) => ({ grid: masks[id] ?? '' }) as never,
  });
  await page.locator('#pattern-overlay > .lit').first().waitFor();
  assert.deepEqual(await lit(page), ['01', '10', '11', '12', '13']);
  await send('update-winning-pattern-overlay', { custom_pattern_id: 'broken' });
  await page.waitForFunction(() => document.querySelectorAll('#pattern-overlay > .lit').length === 4);
  await send('update-winning-pattern-overlay', { display_winning_pattern: 0 });
  assert.equal(await page.locator('#pattern-overlay').isVisible(), false);
});

test('the code to join stands in the corner beside the pattern and follows it; hidden, it stays hidden', async () => {
  const { page, send } = await openWith({
    display_winning_pattern: 1,
    display_winning_pattern_location: 'bottom right',
  });
  const qr = page.locator('#join-qr-overlay');
  const corner = () =>
    qr.evaluate((box) => {
      const { left, right, top, bottom } = box.getBoundingClientRect();
      return `${top < innerHeight - bottom ? 'top' : 'bottom'} ${left < innerWidth - right ? 'left' : 'right'}`;
    });
  await page.locator('#pattern-overlay').waitFor();
  await send('show-join-qr', { qrDataUrl: 'data:image/gif;base64,R0lGODlhAQABAAAAACw=' });
  await shownBy(page, '#join-qr-overlay', 'Scan to join');
  assert.equal(await corner(), 'bottom left');
  await send('update-winning-pattern-overlay', { display_winning_pattern_location: 'top left' });
  assert.equal(await corner(), 'top right');
  // The pattern's last place was the top left. Once it is hidden, the code goes to the bottom left
  // instead of staying opposite.
  await send('update-winning-pattern-overlay', { display_winning_pattern: 0 });
  assert.equal(await corner(), 'bottom left');

  await send('hide-join-qr');
  await page.setViewportSize({ width: 960, height: 540 });
  // Both the window's new size and the pattern's return are occasions to place the code again;
  // neither may show it.
  await send('update-winning-pattern-overlay', { display_winning_pattern: 1 });
  assert.equal(await qr.isVisible(), false);
});

test('the played songs run over the screen, oldest first, until the host has seen enough', async () => {
  const played = [
    { artist: 'Queen', title: 'Radio <Ga> Ga' },
    { artist: 'ABBA', title: 'Waterloo' },
  ] as PlayedSong[];
  const { page, send } = await openWith(
    { display_song_review_direction: 'bottom to top' },
    { getCurrentPlayed: () => played },
  );
  const list = page.locator('#played-list-overlay');
  const running = () =>
    list.evaluate((element) =>
      element.getAnimations().map((animation) => (animation.effect as KeyframeEffect).getKeyframes()[0]?.transform),
    );
  await send('toggle-played-songs', true);
  await list.waitFor({ state: 'attached' });
  await page.waitForFunction(() => document.querySelector('#played-list-overlay')?.getAnimations().length === 1);
  assert.equal(await list.innerText(), 'Played so far...\n\nABBA - Waterloo\n\nQueen - Radio <Ga> Ga');
  const height = await list.evaluate((element) => (element as HTMLElement).offsetHeight);
  // Running upwards, the list starts its own height further down.
  assert.deepEqual(await running(), [`translateY(${height}px)`]);
  await send('play-game-video', { path: '/none.mp4', title: 'Kiss' });
  await title(page).waitFor();
  const ground = await title(page).evaluate((bar) => getComputedStyle(bar).backgroundImage);
  // A computed colour written as `rgb` without an alpha part is opaque.
  assert.match(ground, /rgb\(0, 0, 0\)/, 'the list does not shine through');

  // `getCurrentPlayed` hands out this same array, so the next song makes the page find the new
  // entry. The run has to start over, not be joined by a second one.
  played.unshift({ artist: 'Prince', title: 'Kiss' } as PlayedSong);
  await send('play-game-video', { path: '/none.mp4' });
  await list.getByText('Prince - Kiss').waitFor({ state: 'attached' });
  assert.equal((await running()).length, 1);
  // Asked for and called off again before its songs are read.
  await send('toggle-played-songs', true);
  await send('toggle-played-songs', false);
  await page.evaluate(() => coreAPI.getCurrentPlayed());
  assert.deepEqual([await list.isVisible(), await running()], [false, []]);
});
