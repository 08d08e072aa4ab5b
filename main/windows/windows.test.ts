/*
 * Drives the app's windows in a real browser and checks how they open, move, crash, close and
 * follow the venue screen. Setup registers the handlers and makes one console window; the tests
 * then send requests through `ask` and `tell`, run scripts inside pages with `inPage`, and change
 * the emulated screens over the browser's debugging connection. The tests share one database, one
 * console and one set of screens, and some rely on what an earlier one left: a playlist name, a
 * Game Window still open, a screen taken away. Their order therefore matters. Events are listened
 * for before the action that causes them, since a late listener would wait forever.
 */
import assert from 'node:assert/strict';
import { once } from 'node:events';
import { test } from 'node:test';
import { setTimeout as delay } from 'node:timers/promises';
import type { ScreenCheckReport } from '../../lib/common/shell/screens.ts';
import { overlap, sidePlace } from '../../lib/shell/side-place.ts';
import { openTestDatabase } from '../../test/support/database.ts';
import { PLAYABLE, put, sound } from '../../test/support/media-library.ts';
import { openPage } from '../../test/support/page.ts';
import { until } from '../../test/support/until.ts';
import { inPage } from '../../test/support/windows.ts';
import { run } from '../database/index.ts';
import { registerPlay } from '../play/index.ts';
import { type AppWindow, desktop, handle } from '../shell/index.ts';
import type { BrowserWindow } from '../shell/windows/window.ts';
import {
  bingoCallsWindow,
  createMainWindow,
  gameBroadcastWindow,
  mainWindow,
  openBingoCallsWindow,
  openClaimScreen,
  openJoinScreen,
  openRequestsWindow,
  registerWindows,
  revealed,
  setDigitalCheckOverlay,
  watchScreens,
} from './index.ts';
import { broadcastWindow } from './promo-window.ts';

openTestDatabase();
registerWindows();
registerPlay();
// Gives the path back unchanged, which is why the promo's `src` can be compared with `PROMO`
// itself further down.
handle('get-file-url', (_caller, path) => path);
const { ask, tell } = openPage();

// Two calls at once, so that the first test can count the pages and find one.
await Promise.all([createMainWindow(), createMainWindow()]);
watchScreens();
const console_ = mainWindow() as AppWindow;
// Scripts are run in this page from here on, so nothing may start before it has loaded.
await once(console_, 'loaded');

/** Keeps what the console is told from here on, by the members that listen, and answers with the first so many. */
const listenInConsole = async (...members: string[]) => {
  // `'game.onWindowClosed'` becomes `['game', 'onWindowClosed']`, which the page uses to look up
  // `coreAPI.game.onWindowClosed`.
  const names = JSON.stringify(members.map((name) => name.split('.')));
  // Listeners of an earlier call are removed first and the list starts empty; otherwise one push
  // would be noted twice, or a leftover from another test would be counted.
  await inPage(
    console_,
    `globalThis.removers?.forEach((remove) => remove()); globalThis.pushed = [];
     globalThis.removers = ${names}.map(([space, member]) => coreAPI[space][member]((...values) => pushed.push([member, ...values])))`,
  );
  // Waits for at least `count` pushes, then takes all that are there. One push too many by that
  // moment is returned as well and fails the comparison, while a later one stays for the next
  // call.
  return (count: number) =>
    inPage(
      console_,
      `new Promise((done) => {
        const look = () => pushed.length < ${count} ? setTimeout(look, 20) : done(pushed.splice(0));
        look();
      })`,
    );
};

/** What a message box in the console says, once there is one. It is closed. */
const readBox = async () => {
  const said = await inPage(
    console_,
    `new Promise((done) => {
      const look = () => {
        const box = document.querySelector('dialog[open]');
        if (box) done([...box.querySelectorAll('h1, p')].map(({ textContent }) => textContent));
        else setTimeout(look, 20);
      };
      look();
    })`,
  );
  // The key goes in as browser input, because a native dialog does not close on a key event that a
  // page script makes up.
  for (const type of ['keyDown', 'keyUp'] as const) {
    await (console_ as BrowserWindow).session.send('Input.dispatchKeyEvent', {
      type,
      key: 'Escape',
      windowsVirtualKeyCode: 27,
    });
  }
  return said;
};

const pages = async () =>
  (await (console_ as BrowserWindow).session.connection.browser.send('Target.getTargets')).targetInfos;

/** The window that shows this page, once it does. */
const openWindowAt = async (address: string): Promise<AppWindow> => {
  // There is no limit here: a page that does not appear keeps the test waiting. A window that is
  // still loading is passed over, so callers can run scripts in it at once.
  for (;;) {
    const targetInfos = await pages();
    const window = desktop.windowAt(targetInfos.find(({ url }) => url.includes(address))?.targetId);
    if (window && !window.isLoading) return window;
    await delay(20);
  }
};

/** A window takes its place once its page is painted, which can be long after the page has loaded. */
const fullScreen = async (window: AppWindow) => {
  // The listener comes before the question, as the window may enter full screen while the answer
  // is on its way. If it is there already, this promise is simply left unawaited.
  const entered = once(window, 'entered-full-screen');
  if ((await window.state()) !== 'fullscreen') await entered;
};

/** The name of the game that the room sees, once it does. */
const shownName = (game: AppWindow) =>
  inPage(
    game,
    `new Promise((done) => {
      const line = document.querySelector('#game-name-overlay');
      const look = () => (line.textContent ? done(line.textContent) : setTimeout(look, 20));
      look();
    })`,
  );

test('the console is made once, however often it is asked for', async () => {
  // Holds only while no other window is open, so this test has to come first.
  assert.equal((await pages()).length, 1);
});

test('the Game Window opens although the console is busy for a while', async () => {
  // The timer lets the script return at once; the four seconds of blocking begin after `inPage`
  // has its answer.
  await inPage(console_, 'void setTimeout(() => { for (const end = Date.now() + 4000; Date.now() < end; ); })');
  await ask('start-game-window');
  await ask('stop-game-window');
});

const promoOf = (filePath: string) => ({ id: 'p', name: 'Soon', filePath, autoPlay: 0, autoLoop: 1 });
const PROMO = put('promo.mp4', sound(3, PLAYABLE));

test('a promo that cannot be played is told on the console, and the room sees no black screen', async () => {
  // Two ways to fail: a path with no file behind it, and a file that exists but is no video,
  // namely this test itself.
  for (const [file, reason] of [
    ['/none.mp4', 'There is no such file: /none.mp4'],
    [import.meta.filename, `This file could not be read: ${import.meta.filename}`],
  ] as const) {
    // Not awaited yet, so that the message box can be read and closed while the launch is still
    // under way.
    const launched = tell('launch-promo', promoOf(file));
    assert.deepEqual(await readBox(), ['"Soon" can\'t be played.', reason]);
    await launched;
    assert.equal(await broadcastWindow(), null);
  }
});

test('the Game Window takes the place of the promo on the venue screen, with its first song and name', async () => {
  await tell('launch-promo', promoOf(PROMO));
  const promo = await openWindowAt('/broadcast/index.html');
  const video = await inPage(
    promo,
    `new Promise((done) => {
      const video = document.querySelector('video');
      const look = () => (video.src ? done({ src: video.getAttribute('src'), loop: video.loop }) : setTimeout(look, 20));
      look();
    })`,
  );
  assert.deepEqual(video, { src: PROMO, loop: true });

  // The markup in the name shows that it is drawn as text. Read as HTML, the line's `textContent`
  // would lack the tags.
  run(`INSERT INTO playlists (id, name) VALUES ('list', 'Hits of <b>1984</b>')`);
  run(`UPDATE game_settings SET current_playlist_id = 'list'`);
  const promoClosed = once(promo, 'closed');
  // The start is asked for twice at once, and the promo has to close without being told to.
  await Promise.all([ask('start-game-window'), ask('start-game-window'), promoClosed]);
  const game = gameBroadcastWindow() as AppWindow;
  assert.equal(await shownName(game), 'Hits of <b>1984</b>');
  run(`INSERT INTO videos (id, filename, title) VALUES ('song', '100%25 #1?.mp4', '')`);
  run(`INSERT INTO current_queue (id, videoId, title, artist, fullVideoPath)
    VALUES ('first', 'song', '', '', '/songs/100%25 #1?.mp4')`);
  // Settles with the push itself, so it is awaited only after the request that causes the push.
  const preloaded = inPage(game, `new Promise((done) => coreAPI.onPreloadVideo((_, url) => done(url)))`);
  await tell('preload-broadcast-first');
  // Each special character of the path is escaped once: `%` becomes `%25`, the space `%20`, `#`
  // `%23` and `?` `%3F`. The `%25` in the file's name is literal text and so turns into `%2525`.
  assert.equal(await preloaded, 'file:///songs/100%2525%20%231%3F.mp4');
  await fullScreen(game);
  const { gameWindowFullScreen, display, gameWindowDisplayId } = await ask('screen-check');
  assert.deepEqual([gameWindowFullScreen, gameWindowDisplayId, display?.label], [true, display?.id, 'Projector']);

  const pushes = await listenInConsole('game.onWindowClosed');
  assert.deepEqual(await ask('stop-game-window'), { success: true });
  assert.deepEqual(await pushes(1), [['onWindowClosed']]);
  assert.equal(gameBroadcastWindow(), null);
});

test('a song of the game takes the screen from what was opened above it', async () => {
  await ask('start-game-window');
  await tell('launch-promo', promoOf(PROMO));
  // Opened one after the other, as each `await` finishes before the next begins. All three must
  // close when the song plays.
  const covers = [await openWindowAt('/broadcast/index.html'), await openJoinScreen(), await openClaimScreen()];
  const closed = covers.map((cover) => once(cover, 'closed'));
  await tell('send-to-game-window', { channel: 'play-game-video', data: { path: PROMO } });
  await Promise.all(closed);
  await ask('stop-game-window');
});

test('the test card covers the venue screen until the host answers, and an older one never counts', async () => {
  const pushes = await listenInConsole('screens.onChanged');
  // Ten minutes, so that the card cannot run out during the test. The pattern below accepts any
  // three digits, since a second may have passed before the text is read.
  assert.deepEqual(await ask('screen-test', { seconds: 600 }), { success: true, label: 'Projector' });
  const first = await openWindowAt('screen-test');
  assert.match(
    String(await inPage(first, 'document.body.innerText')),
    /Projector · 1920×1080.*closes in \d{3} seconds/s,
  );
  await ask('screen-test', { seconds: 600 });
  assert.equal(first.closed, true);
  // Asked together, with the close last: it has to take away the cards of both requests before it,
  // and none may appear afterwards.
  const [, , closed] = await Promise.all([ask('screen-test'), ask('screen-test'), ask('screen-test-close')]);
  assert.equal(closed, true);
  assert.equal((await pages()).filter(({ url }) => url.includes('screen-test')).length, 0);
  assert.deepEqual(await pushes(4), Array(4).fill(['onChanged']));
});

test('a Game Window dragged to the laptop moves back, once for two requests', async () => {
  await ask('start-game-window');
  const game = gameBroadcastWindow() as AppWindow;
  await fullScreen(game);
  await game.setState('normal');
  // Puts the window on the laptop's screen; the next line confirms that it now shares the
  // console's display.
  await game.setBounds({ x: 100, y: 100, width: 700, height: 500 });
  assert.equal((await ask('screen-check')).console?.id, (await ask('screen-check')).gameWindowDisplayId);
  const answers = await Promise.all([ask('screen-move-game-window'), ask('screen-move-game-window')]);
  for (const answer of answers) {
    const { success, report } = answer as { success: boolean; report: ScreenCheckReport };
    assert.deepEqual(
      [success, report.gameWindowFullScreen, report.gameWindowDisplayId],
      [true, true, report.display?.id],
    );
  }
});

test('a Game Window whose page breaks down gets it again, with its first data', async () => {
  await ask('start-game-window');
  const game = gameBroadcastWindow() as BrowserWindow;
  // No reply is awaited, because the page that would give it is gone. The same window then reports
  // `loaded` a second time.
  game.session.tell('Page.crash');
  await once(game, 'loaded');
  // The name comes from the playlist that an earlier test stored.
  assert.equal(await shownName(game), 'Hits of <b>1984</b>');
});

test('a Game Window whose page hangs still closes, and the next one opens', async () => {
  await ask('start-game-window');
  const hanging = gameBroadcastWindow() as AppWindow;
  // The timer lets this script return before the page hangs for good.
  await inPage(hanging, 'void setTimeout(() => { for (;;); })');
  await ask('stop-game-window');
  assert.equal(hanging.closed, true);
  // This window stays open, and the next test needs it as the game that loses its screen.
  await ask('start-game-window');
  assert.equal(gameBroadcastWindow()?.closed, false);
});

test('what the room saw comes back with its screen; a game that runs on the laptop is offered once', async () => {
  const { browser } = (console_ as BrowserWindow).session.connection;
  const projector = (await browser.send('Emulation.getScreenInfos')).screenInfos.find(
    ({ label }) => label === 'Projector',
  );
  await openBingoCallsWindow();
  const calls = bingoCallsWindow() as AppWindow;
  await once(calls, 'painted');
  // An x of 2000 lies on the projector, to the right of the laptop, whose screen ends at 1280.
  await calls.setBounds({ x: 2000, y: 600 });
  const pushes = await listenInConsole('screens.onChanged', 'screens.onVenueAvailable');
  const told = [['onChanged']];
  await browser.send('Emulation.removeScreen', { screenId: projector?.id ?? '' });
  assert.deepEqual(await pushes(1), told);
  assert.equal((await ask('screen-check')).verdict, 'single');
  assert.deepEqual(await ask('screen-test'), { success: false, verdict: 'single' });
  const { console: laptop, gameWindowDisplayId, gameWindowFullScreen } = await ask('screen-check');
  assert.deepEqual([gameWindowDisplayId, gameWindowFullScreen], [laptop?.id, false], 'the game came to the laptop');
  // Brought back inside the laptop's screen, into its lower right corner: 958 + 322 = 1280 and 374
  // + 346 = 720.
  assert.deepEqual(await calls.bounds(), { x: 958, y: 374, width: 322, height: 346 }, 'and the calls');
  await calls.close();

  const tv = { left: 1280, top: 0, width: 1280, height: 720 };
  const { screenInfo } = await browser.send('Emulation.addScreen', { ...tv, label: 'TV' });
  // Starts from `tv` each time, so whatever a call does not name goes back to its first value.
  // `change({})` restores the left edge of 1280 and the size of 1280×720.
  const change = (changes: object) =>
    browser.send('Emulation.updateScreen', { ...tv, ...changes, screenId: screenInfo.id });
  const inTheRoom = async () => {
    const { display, gameWindowDisplayId, gameWindowFullScreen } = await ask('screen-check');
    return display?.label === 'TV' && gameWindowDisplayId === display.id && gameWindowFullScreen;
  };
  // As projectors do while they find their resolution.
  await change({ width: 1920, height: 1080 });
  // A screen added and resized right away is told as one change. No offer comes with it: a game
  // that was in the room returns there by itself.
  assert.deepEqual(await pushes(1), told);
  assert.ok(await inTheRoom());

  await tell('launch-promo', promoOf(PROMO));
  const promo = (await broadcastWindow()) as AppWindow;
  await fullScreen(promo);
  await promo.setState('normal');
  await promo.setBounds({ x: 100, y: 100 });
  // The same window is expected to move back to the venue screen, hence the checks on `promo`
  // rather than on a new one.
  await tell('launch-promo', promoOf(PROMO));
  await fullScreen(promo);
  assert.equal((await promo.bounds()).x, 1280, 'it follows to the screen that was plugged in');
  await promo.close();

  // With its left edge at 0 the TV lies over the laptop's screen, which counts as mirrored.
  await change({ left: 0 });
  assert.deepEqual(await pushes(1), told);
  const mirrored = await ask('screen-check');
  assert.deepEqual([mirrored.verdict, mirrored.gameWindowFullScreen], ['mirrored', false]);
  await ask('stop-game-window');
  // Begun while the screens are mirrored, this game has not been in the room. Once the TV stands
  // apart again, the console gets one offer instead of the game moving by itself.
  await ask('start-game-window');
  await change({});
  assert.deepEqual(await pushes(2), [...told, ['onVenueAvailable', { label: 'TV' }]]);
  const { display } = await ask('screen-check');
  assert.equal((await ask('screen-set-venue-display', display?.id)).chosen?.label, 'TV');
  // An id that belongs to no screen leaves nothing chosen.
  assert.equal((await ask('screen-set-venue-display', 12345)).chosen, null);
});

test('a Bingo Calls window that breaks down closes, and its successor is left alone', async () => {
  await openBingoCallsWindow();
  const broken = bingoCallsWindow() as AppWindow;
  await once(broken, 'loaded');
  const closed = once(broken, 'closed');
  (broken as BrowserWindow).session.tell('Page.crash');
  // Opened without waiting for the broken window to go, so the old one's closing can overlap with
  // the new one. It must not close or forget its successor.
  await openBingoCallsWindow();
  await closed;
  assert.equal(bingoCallsWindow()?.closed, false);
  await bingoCallsWindow()?.close();
});

test('the Game Window hears what the console tells it, and a check that is over is not taken off its screen again', async () => {
  await ask('start-game-window');
  const game = gameBroadcastWindow() as AppWindow;
  // Notes each name with its values but without the event, so a message that carries no data
  // leaves an entry of one element.
  await inPage(
    game,
    `globalThis.told = [];
     for (const name of ['ClearGameVideo', 'ShowLogo', 'HideCardOverlay', 'HideOverlayVideo'])
       coreAPI['on' + name]((event, ...values) => told.push([name, ...values]))`,
  );
  // Opens and closes the calls window during a check. With `endCheck` the check is ended first,
  // and closing the window must then send nothing more.
  const checkACall = async (endCheck: boolean) => {
    setDigitalCheckOverlay(true);
    await openBingoCallsWindow();
    if (endCheck) await tell('send-to-game-window', { channel: 'hide-card-overlay' });
    await bingoCallsWindow()?.close();
  };
  // The extra data must not arrive: the entry below is `['ClearGameVideo']` alone. The
  // `refresh-played` after it has no listener here and leaves no entry.
  await tell('send-to-game-window', { channel: 'clear-game-video', data: 'unheard' as unknown as undefined });
  await tell('send-to-game-window', { channel: 'refresh-played' });
  await checkACall(true);
  await tell('send-to-game-window', { channel: 'show-logo', data: '/50% #1.png' });
  await checkACall(false);
  // The first check leaves one `HideCardOverlay`, with `null` for the data that was not given. The
  // second is ended by closing the window, which sends `HideOverlayVideo` and a `HideCardOverlay`
  // without a value.
  assert.deepEqual(await inPage(game, 'told'), [
    ['ClearGameVideo'],
    ['HideCardOverlay', null],
    ['ShowLogo', '/50% #1.png'],
    ['HideOverlayVideo'],
    ['HideCardOverlay'],
  ]);
});

test('there is one Join Requests window, made anew once the host has closed it', async () => {
  const [first, again] = await Promise.all([openRequestsWindow(), openRequestsWindow()]);
  assert.equal(first, again);
  // The listener is set up before `close()` is called, as array elements are evaluated from left
  // to right.
  await Promise.all([once(first, 'closed'), first.close()]);
  assert.notEqual(await openRequestsWindow(), first);
});

test('the windows of the phone game stand beside the questions and the controls of the console, on every laptop', () => {
  /** Where the console, which fills the screen, has its "Check Winner" button and its widest question end, by the screen's width. */
  const screens = [
    { width: 1024, height: 768, ends: 740 },
    { width: 1280, height: 720, ends: 950 },
    { width: 1920, height: 1080, ends: 1369 },
  ];
  for (const { width, height, ends } of screens) {
    // The console starts at 100, 30 instead of 0, 0, so a place that ignores the screen's offset
    // fails.
    const places = (['requests', 'bingo-calls'] as const).map((page) => ({
      page,
      ...sidePlace(page, { x: 100, y: 30, width, height }),
    }));
    assert.ok(places[0] && places[1] && !overlap(places[0], places[1]), `neither covers the other at ${width}`);
    for (const { page, ...place } of places) {
      // On the 1280 wide screen the left edge must be at 1050 or beyond, and the right edge at
      // 1380 at most, which leaves 330 for the window.
      assert.ok(place.x - 100 >= ends, `${page} at ${width}`);
      assert.ok(place.y >= 30 + 110 && place.x + place.width <= 100 + width && place.y + place.height <= 30 + height);
    }
  }
});

test('a window that the host has moved comes again where it was', async ({ mock }) => {
  // Set before the window opens, so that an interval it starts is under the test's control.
  // `setTimeout` stays real, as the polling helpers need it.
  mock.timers.enable({ apis: ['setInterval'] });
  await openBingoCallsWindow();
  const first = bingoCallsWindow() as AppWindow;
  await revealed(first);
  /** What a look at the window has asked the browser is answered before what is asked after it. */
  const look = () => {
    mock.timers.tick(1000);
    return first.bounds();
  };
  // One look before the move and one after it, so that the new place is seen as a change.
  const before = await look();
  await first.setBounds({ x: 40, y: 90 });
  await look();
  // Real intervals return before the next window is made.
  mock.timers.reset();
  await first.close();
  await openBingoCallsWindow();
  const next = bingoCallsWindow() as AppWindow;
  await revealed(next);
  // The window may be revealed before it has its final size, so the width is waited for before the
  // whole place is compared.
  await until(async () => (await next.bounds()).width === before.width, 'its place');
  assert.deepEqual(await next.bounds(), { ...before, x: 40, y: 90 });
});

test('a window that opens by itself waits until the host has typed a number to its end', async () => {
  await bingoCallsWindow()?.close();
  await console_.focus();
  await inPage(console_, `document.body.appendChild(document.createElement('input')).focus()`);
  const before = (await pages()).length;
  // Left unawaited, since it is expected to wait for the typing that follows: 20 keys, 60 ms
  // apart, about 1.2 seconds.
  const opened = openBingoCallsWindow();
  await inPage(
    console_,
    `new Promise((done) => {
      let digits = 0;
      const typing = setInterval(() => {
        document.activeElement.dispatchEvent(new KeyboardEvent('keydown', { key: '1', bubbles: true }));
        digits += 1;
        if (digits < 20) return;
        clearInterval(typing);
        done();
      }, 60);
    })`,
  );
  // Still no new page right after the last key; the window opens once the typing has stopped.
  assert.equal((await pages()).length, before);
  await opened;
  await bingoCallsWindow()?.close();
});
