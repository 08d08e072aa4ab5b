/*
 * Drives the Play Game screen in a browser page against a faked core, and checks what the host
 * sees together with what the core was asked to do. `openNight` keeps one night in memory and
 * opens the screen; the fake reads and changes that `night`, so a test can prepare a stored round
 * in it and read the outcome from it. `answers` replaces parts of the fake, and `push` sends what
 * the core would announce by itself. Effects arrive asynchronously, so steps wait for visible text
 * or with `until` before they go on.
 */
import assert from 'node:assert/strict';
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { test } from 'node:test';
import { pathToFileURL } from 'node:url';
import type { Locator } from 'playwright-core';
import type { CardGrid } from '../../../lib/common/cards/grid.ts';
import type { GameSettingsAnswer } from '../../../lib/common/game/settings.ts';
import type { QueuedSong } from '../../../lib/common/game/songs.ts';
import type { PlaylistRow } from '../../../lib/common/library/playlist.ts';
import type { Venue } from '../../../lib/common/venues/venue.ts';
import { sidePlace } from '../../../lib/shell/side-place.ts';
import { type CoreAnswers, openConsolePage } from '../../../test/support/core-api.ts';
import { PLAYABLE, sound } from '../../../test/support/media-library.ts';
import { until } from '../../../test/support/until.ts';
import { testFolder } from '../../../test/support/user-data.ts';

/**
 * The title is also the video id and the file name: 'Two' gives `queued-Two` and `/Two.mp4`. This
 * lets a test make one song fail by its id or path.
 */
const song = (title: string): QueuedSong => ({
  id: `queued-${title}`,
  videoId: title,
  title,
  artist: 'The Band',
  startTime: 0,
  fullVideoPath: `/${title}.mp4`,
});

const host = {
  id: 'host',
  businessName: 'The Fox',
  email: null,
  firstName: null,
  lastName: null,
  deviceId: null,
  organisation_id: null,
};

const file = join(testFolder, 'silence.wav');
// One silent recording serves every song. Its length matters to the test that starts songs at
// 59.9, just before its end.
writeFileSync(file, sound(60, PLAYABLE));
const getFileURL = () => pathToFileURL(file).href;

/** A core that keeps one night. */
const openNight = async (titles: readonly string[], answers: CoreAnswers = {}) => {
  // The fake replaces `queue` and `played` with new arrays, so tests have to read them through
  // `night`; a reference taken earlier would go stale.
  const night = {
    settings: { current_playlist_id: null, winning_pattern_type: 'horizontal', grid_size: 4 } as GameSettingsAnswer,
    queue: titles.map(song),
    played: [] as QueuedSong[],
    room: [] as string[],
    reports: [] as string[],
    /** What was saved of the game settings, in order. */
    saved: [] as string[],
    /** The screen follows the night. */
    isOpen: false,
  };
  const playlist = { id: 'party', name: 'Party', grid_size: 4, has_free_space: 0, songCount: 3 } as PlaylistRow;
  // `game` is merged method by method further down, while any other group in `answers` replaces
  // the default group whole. A test that passes `players` must therefore repeat `isEnabled` and
  // `getClaimUrl`.
  const { game, ...others } = answers;
  const console = await openConsolePage({
    auth: { getToken: () => 'token' },
    profile: { get: () => host, sync: () => ({ success: false, error: 'offline' }) },
    players: { isEnabled: () => false, getClaimUrl: () => null },
    venues: { list: () => [] },
    sounds: { list: () => [] },
    videos: { getFullPath: (id) => `/${id}.mp4` },
    system: { getFileURL, checkFileExists: () => true },
    playlists: { list: () => [playlist], get: () => ({ ...playlist, videos: [] }) },
    digital: {
      isActive: () => false,
      getGameCode: () => null,
      getBingoCallVerdicts: () => ({}),
      reset: () => ({ success: true }),
    },
    remote: {
      sendStatus: () => {},
      setPlayGameListening: (listening) => {
        night.isOpen = listening;
      },
      // A report with a message is kept as that text, any other as its state, so `reports` can
      // hold 'Start the game on the laptop first.' next to 'busy'.
      reportCheck: (report) => void night.reports.push('message' in report ? report.message : report.state),
    },
    settings: {
      getGame: () => night.settings,
      getDisplay: () => ({}) as never,
      getGeneral: () => ({}) as never,
      updateGame: (change) => {
        Object.assign(night.settings, change);
        // One entry for each column, with the value as text: clearing the playlist leaves
        // 'current_playlist_id null'.
        night.saved.push(...Object.entries(change).map(([column, value]) => `${column} ${value}`));
        return { success: true };
      },
    },
    game: {
      getQueue: () => night.queue,
      getPlayed: () => night.played,
      clearTables: () => {
        night.queue = [];
        night.played = [];
        return { success: true };
      },
      // Fills in the same three songs whatever playlist is asked for, which is why tests wait for
      // 'Queue (3)' after choosing one.
      populateQueue: () => {
        night.queue = ['One', 'Two', 'Three'].map(song);
        return { success: true };
      },
      removeFromQueue: (id) => {
        night.queue = night.queue.filter((queued) => queued.id !== id);
      },
      addToPlayed: (played) => {
        // The latest song goes to the front. It can be rebuilt from `videoId` alone because `song`
        // uses the title as the id.
        night.played = [song(played.videoId), ...night.played];
        return { success: true };
      },
      recordHistory: () => ({ success: true, id: 'tonight' }),
      sendToWindow: (channel) => void night.room.push(channel),
      songPlayed: () => {},
      preloadBroadcastFirst: () => {},
      getBingoIndicator: () => null,
      stopWindow: () => ({ success: true }),
      ...game,
    },
    ...others,
  });
  const { page } = console;
  const goTo = (name: string) => page.getByRole('link', { name, exact: true }).click();
  await goTo('Play Game');
  // The click only begins the change of screen. The screen has asked for remote presses once
  // `isOpen` is true, and a test can begin to act.
  await until(() => night.isOpen, 'the screen');
  // Names are matched exactly, since Playwright otherwise accepts a part of a name: 'Next' would
  // also find 'Fade to Next'.
  return { ...console, night, goTo, button: (name: string) => page.getByRole('button', { name, exact: true }) };
};

test('the queue of a night that was cut off is asked about once, and taken up in its order', async () => {
  const { page, button, goTo, night } = await openNight(['Three', 'One']);
  // Setting this after the screen has opened is early enough: `resumeRound` reads the settings
  // only once the question is answered.
  night.settings.current_playlist_id = 'party';
  await page.getByText('Resume previous game session?').waitFor();
  // Escape must leave the question standing, so that the Enter after it can still answer with
  // Resume.
  await page.keyboard.press('Escape');
  await page.keyboard.press('Enter');
  await page.getByRole('heading', { name: 'Queue (2)' }).waitFor();
  await page.getByText('Next: The Band - Three').waitFor();
  assert.equal(await page.getByLabel('Playlist', { exact: true }).inputValue(), 'party');

  await goTo('Home');
  await goTo('Play Game');
  // The second visit takes the round up without asking. Waiting for the queue first matters: a
  // count of 0 would also be true before the screen has decided anything.
  await page.getByRole('heading', { name: 'Queue (2)' }).waitFor();
  assert.equal(await button('Resume').count(), 0);
});

test('a song that was to start where its file ends plays from the beginning', async () => {
  const { page, button } = await openNight([], {
    game: { getQueue: () => ['One', 'Two'].map((title) => ({ ...song(title), startTime: 59.9 })) },
  });
  await button('Resume').click();
  await button('Start Game').click();
  // From 59.9 the clock could not show 0:01, so seeing it proves that the song began at its
  // beginning.
  await page.getByText('0:01', { exact: true }).waitFor();
  await page.getByRole('heading', { name: 'Played (1)' }).waitFor();
});

test('a playlist without all its files is refused with their titles', async () => {
  // Only the second of the three files is missing, so one title is expected and not the whole
  // playlist.
  const { page, button, night } = await openNight([], {
    system: { getFileURL, checkFileExists: (path) => path !== '/Two.mp4' },
  });
  await page.getByLabel('Playlist', { exact: true }).selectOption('party');
  await page.getByRole('heading', { name: '1 Missing Media File' }).waitFor();
  await page.getByRole('dialog').getByText('Two', { exact: true }).waitFor();
  await button('Close').first().click();
  // The queue was already filled when the files were looked for, so `load` has to undo that: both
  // the stored queue and the selection must be empty again.
  assert.deepEqual([night.queue, await page.getByLabel('Playlist', { exact: true }).inputValue()], [[], '']);
  assert.equal(night.settings.current_playlist_id, null, 'the next load begins another game');
});

/** At any time of day. */
const venues = ['Crown', 'Anchor'].map(
  (name, index): Venue => ({
    id: name,
    name,
    day_of_week: new Date().getDay(),
    start_time: index ? '00:00' : '00:01',
    end_time: '23:59',
    start_date: null,
    end_date: null,
    code: name,
  }),
);

// Both venues have their night today. Crown runs from 00:01 and Anchor from 00:00, both to 23:59,
// so the clock's pick is the first in the list, Crown.
test('Start Fresh ends the old game before a venue is picked; a game that is played stays where it is', async () => {
  const { page, button, night, goTo } = await openNight(['One'], { venues: { list: () => venues } });
  night.settings.current_playlist_id = 'party';
  await button('Start Fresh').click();
  // The venue is written last, so once it is there both entries can be compared in order.
  await until(() => night.saved.some((change) => change.startsWith('current_venue_id')), 'the venue');
  assert.deepEqual(night.saved.slice(0, 2), ['current_playlist_id null', 'current_venue_id Crown']);

  await page.getByLabel('Playlist', { exact: true }).selectOption('party');
  await page.getByRole('heading', { name: 'Queue (3)' }).waitFor();
  const venue = page.getByLabel("Tonight's venue");
  await venue.selectOption('Anchor');
  await page.keyboard.press('s');
  await page.getByRole('heading', { name: 'Played (1)' }).waitFor();
  const [crown] = venues;
  // Anchor is moved three days on, for example from Friday (5) to Monday (1). The clock alone
  // would now pick Crown, so finding Anchor again shows that the started game kept its venue.
  Object.assign(venues[1] as Venue, { day_of_week: ((crown?.day_of_week ?? 0) + 3) % 7 });
  await goTo('Home');
  // Leaving the screen during a game asks first; the visit to Home only happens after this answer.
  await button('Leave anyway').click();
  await goTo('Play Game');
  // The field is empty until the venues are read and one is set, and comparing at once could catch
  // that moment.
  await until(async () => (await venue.inputValue()) !== '', 'the venues');
  assert.deepEqual([await venue.inputValue(), night.settings.current_venue_id], ['Anchor', 'Anchor']);
});

test('a round that was cut off after its last song is taken up, for its cards to be checked', async () => {
  const { page, button, night } = await openNight([]);
  night.settings.current_playlist_id = 'party';
  night.played = [song('One')];
  // A reload starts the page's modules anew, `settled` among them, so the question is asked as
  // after a restart. The stored round counts although its queue is empty: 0 queued + 1 played
  // isn't 0.
  await page.reload();
  await page.getByRole('link', { name: 'Play Game', exact: true }).click();
  await button('Resume').click();
  await page.getByText('Played: 1').waitFor();
  // Waits for the question to be gone, so that the key goes to the screen and not to the dialog.
  await page.getByRole('alertdialog').waitFor({ state: 'detached' });
  // The game may start without a queued song because one has been played; the engine then has
  // nothing to play and says so.
  await page.keyboard.press('s');
  await page.getByText('All songs have been played.').waitFor();
  await page.keyboard.press('w');
  await page.getByLabel('Card number').waitFor();
});

test('another playlist, or none, ends the phone game only with the host’s word', async () => {
  const { page, push, button, night } = await openNight([]);
  const playlist = page.getByLabel('Playlist', { exact: true });
  await playlist.selectOption('party');
  await page.getByRole('heading', { name: 'Queue (3)' }).waitFor();
  // Sets the phone game active, after which `loadPlaylist` only stores the wish in
  // `playlistToLoad` and leaves the decision to the question.
  await push('digital.onActiveChanged', true, 'ABCD');

  await playlist.selectOption('');
  await button('Cancel').click();
  // After Cancel the field shows the loaded playlist again and the three songs are still there:
  // nothing was put away while the question stood.
  assert.deepEqual([await playlist.inputValue(), night.queue.length], ['party', 3]);
  await playlist.selectOption('');
  await button('End Phone Game').click();
  await page.getByRole('heading', { name: 'Queue (0)' }).waitFor();
  assert.equal(night.settings.current_playlist_id, null);
  // With nothing queued and nothing played, starting ends at the first check of `startGame`.
  await page.keyboard.press('s');
  await page.getByText('Load a playlist first').waitFor();
});

/**
 * Two lines of two squares, `One` and `Two` each beside a `Never` that is in no playlist. The grid
 * doesn't decide the win here: the fake `checkCardPattern` does, by whether `One` was played.
 */
const card: CardGrid = ['One', 'Two'].map((title) => [title, 'Never'].map((id) => ({ id, title: id, artist: null })));

test('a card is checked by keyboard alone: shown, recorded, and gone at the end of the check', async () => {
  const wins: unknown[] = [];
  const { page, push, night } = await openNight([], {
    cards: {
      // Card 12 is the only one that exists, so 7 takes the path of a card that isn't found.
      getByNumber: ({ cardNumber }) => (cardNumber === 12 ? ({ grid: JSON.stringify(card) } as never) : undefined),
    },
    players: {
      isEnabled: () => false,
      getClaimUrl: () => null,
      recordManualWin: (win) => {
        wins.push(win);
        return { success: true } as never;
      },
    },
    game: { checkCardPattern: ({ playedVideoIds }) => playedVideoIds?.includes('One') === true },
  });
  // No game has started, so `mayPress` fails and the card is never looked up.
  await push('remote.onCommand', { action: 'check-card', cardNumber: 12 });
  await until(() => night.reports.includes('Start the game on the laptop first.'), 'the refusal');

  await page.getByLabel('Playlist', { exact: true }).selectOption('party');
  await page.getByRole('heading', { name: 'Queue (3)' }).waitFor();
  await page.keyboard.press('s');
  await page.getByRole('heading', { name: 'Played (1)' }).waitFor();

  await page.keyboard.press('w');
  const field = page.getByLabel('Card number');
  await field.waitFor();
  // The 's' must land in the field as a letter. Were it taken as a shortcut, it would ask to stop
  // the game in the middle of typing.
  await page.keyboard.type('7s');
  assert.equal(await field.inputValue(), '7s');
  await field.fill('7');
  await page.keyboard.press('Enter');
  await page.getByText('Card #7 not found').waitFor();
  // Typed without clearing the 7 first: the field has to give way to the new number after a miss,
  // or this would look for card 712.
  await page.keyboard.type('12');
  await page.keyboard.press('Enter');
  await page.getByText('BINGO! Card #12 wins').waitFor();
  // One win exactly, with the pattern in force at the check; the miss on card 7 has recorded
  // nothing.
  assert.deepEqual(wins, [{ cardNumber: 12, patternType: 'horizontal', customPatternId: null }]);
  assert.equal(night.room.at(-1), 'show-card-overlay');
  // All three get the same answer by two ways. `refusalOf` turns down the song changes by
  // `changesSong`, but lets 'check-card' pass because the open dialog is the one it opens; that
  // refusal comes from the card check itself.
  for (const press of [{ action: 'check-card', cardNumber: 7 }, { action: 'next' }, { action: 'fadetonext' }]) {
    // Emptied before each press, or the message of the one before would satisfy the wait.
    night.reports.length = 0;
    await push('remote.onCommand', press);
    await until(() => night.reports.includes('End the check on screen first.'), `${press.action} to be refused`);
  }

  await page.keyboard.press('Enter');
  await until(() => night.room.at(-1) === 'hide-card-overlay', 'the card to go');
  // The song stays paused when the check ends, so the button offers Play and the host decides when
  // it goes on.
  await page.getByRole('button', { name: 'Play', exact: true }).waitFor();

  await page.keyboard.press('w');
  await page.keyboard.type('12');
  await page.keyboard.press('Enter');
  await page.getByRole('button', { name: 'Continue to Full House' }).click();
  await page.getByText('Pattern switched to Full House').waitFor();
  // The switch is written to the stored settings, so it has to be undone when the game ends, as
  // the last step checks.
  assert.equal(night.settings.winning_pattern_type, 'full');
  await page.getByRole('button', { name: 'Stop Game' }).click();
  // The first button only opens the question. The second has the same name, so it is looked for
  // inside the alert dialog.
  await page.getByRole('alertdialog').getByRole('button', { name: 'Stop Game' }).click();
  await until(() => night.settings.winning_pattern_type === 'horizontal', 'the next round to have its pattern back');
});

test('the phone pauses between two songs, and hears why a press comes to nothing', async () => {
  // Holds back the path of song Two, which keeps the engine between two songs for as long as the
  // test needs.
  const file = Promise.withResolvers<string>();
  const { page, push, night, button } = await openNight([], {
    videos: { getFullPath: (id) => (id === 'Two' ? file.promise : `/${id}.mp4`) },
  });
  const press = (action: string) => push('remote.onCommand', { action });
  await press('checkbingo');
  await until(() => night.reports.includes('Start the game on the laptop first.'), 'the refusal');
  await page.getByLabel('Playlist', { exact: true }).selectOption('party');
  await page.getByRole('heading', { name: 'Queue (3)' }).waitFor();
  await page.keyboard.press('s');
  await page.getByRole('heading', { name: 'Played (1)' }).waitFor();

  await press('next');
  // Pause is offered although Two has no file yet: the button follows what playback is meant to
  // do, not whether sound is heard.
  await button('Pause').waitFor();
  await press('pause');
  // Pressed twice on purpose: a toggle would set the music going again.
  await press('pause');
  await button('Play').waitFor();
  file.resolve('/Two.mp4');
  await button('Screen Check').click();
  // A game is running this time, so the refusal comes from the other dialog: Screen Check is open
  // and the press would open 'check'.
  await press('checkbingo');
  await until(() => night.reports.includes('Close the open window on the laptop first.'), 'the refusal');
});

test('a verdict that comes after Cancel pauses, shows and records nothing', async () => {
  // The verdict is held back until after Cancel, so the late answer meets a check that no longer
  // exists.
  const verdict = Promise.withResolvers<boolean>();
  const { page, night } = await openNight([], {
    cards: { getByNumber: () => ({ grid: JSON.stringify(card) }) as never },
    game: { checkCardPattern: () => verdict.promise as never },
  });
  await page.getByLabel('Playlist', { exact: true }).selectOption('party');
  await page.getByRole('heading', { name: 'Queue (3)' }).waitFor();
  await page.keyboard.press('s');
  await page.getByRole('heading', { name: 'Played (1)' }).waitFor();
  await page.keyboard.press('w');
  await page.keyboard.type('12');
  await page.keyboard.press('Enter');
  await until(() => night.reports.includes('busy'), 'the check');
  await page.keyboard.press('Escape');
  await until(() => night.reports.includes('done'), 'its end');
  // Forgets what the room was sent during the check, so that only what follows the verdict counts.
  night.room.length = 0;
  verdict.resolve(true);
  // Nothing visible can be waited for when nothing should happen. One timer turn in the page gives
  // the late answer a chance to do harm before the comparison.
  await page.evaluate('new Promise((done) => setTimeout(done))');
  assert.deepEqual([night.room.includes('show-card-overlay'), night.reports], [false, ['busy', 'done']]);
});

test('a hurried Start opens the Game Window first, and what the room is to scan comes beside the songs', async () => {
  const asked: string[] = [];
  // Notes the call and returns the success that callers spread into their own answers, so `asked`
  // keeps one order across `game`, `players` and `digital`.
  const answer = (what: string) => {
    asked.push(what);
    return { success: true } as const;
  };
  // The screens are in order but the Game Window is closed, which is the case in which `startGame`
  // has to open it before the engine starts.
  const { page, button } = await openNight([], {
    screens: { check: () => ({ verdict: 'ok', gameWindowOpen: false, display: {} }) as never },
    game: {
      startWindow: () => void answer('Game Window'),
      recordHistory: () => ({ ...answer('game'), id: 'tonight' }),
    },
    players: {
      isEnabled: () => true,
      getClaimUrl: () => null,
      startClaimTunnel: () => ({ ...answer('claim page'), url: 'https://claim' }),
      toggleClaimQrOverlay: (show) => answer(`claim code ${show}`),
    },
    digital: {
      isActive: () => false,
      getGameCode: () => null,
      reset: () => ({ success: true }),
      closeBroadcastWindow: () => ({ success: true }),
      start: () => ({ ...answer('phone game'), code: 'ABCD' }),
      toggleJoinQrOverlay: (show) => answer(`join code ${show}`),
    },
  });
  await page.getByLabel('Playlist', { exact: true }).selectOption('party');
  await page.getByRole('heading', { name: 'Queue (3)' }).waitFor();
  await button('Start Game').click();
  await page.getByRole('heading', { name: 'Played (1)' }).waitFor();
  await page.getByLabel('Display claim QR code').click();
  await until(() => asked.at(-1) === 'claim code true', 'the code');
  await button('Start Digital Game').click();
  await until(() => asked.at(-1) === 'join code true', 'the code');
  // The window precedes the game, so the room doesn't hear a song without seeing it. Starting the
  // phone game takes the claim code away before the join code appears, so the two are not shown
  // together.
  assert.deepEqual(asked, [
    ...['Game Window', 'game', 'claim page', 'claim code true'],
    ...['phone game', 'claim code false', 'join code true'],
  ]);
});

test('the offer to move the Game Window stays until it is of no use', async () => {
  // The window is on display 1 and the venue's is 2, so a move is useful. The fake returns this
  // same object, which lets the test change the answer later.
  const screens = { verdict: 'ok', gameWindowOpen: true, gameWindowDisplayId: 1, display: { id: 2 } };
  const { page, push } = await openNight([], { screens: { check: () => screens as never } });
  const offer = page.getByRole('button', { name: 'Move the Game Window to TV' });
  // Installed before the offer appears, so that a timer set for it would run on the clock that the
  // test moves.
  await page.clock.install();
  await push('screens.onVenueAvailable', { label: 'TV' });
  await offer.waitFor();
  // Twenty seconds pass, and then the screens change without the window having moved: neither may
  // take the offer away.
  await page.clock.runFor('00:20');
  await push('screens.onChanged');
  assert.ok(await offer.isVisible());
  // The window now stands on display 2, where the offer would have brought it, so the next change
  // removes it.
  screens.gameWindowDisplayId = 2;
  await push('screens.onChanged');
  await offer.waitFor({ state: 'detached' });
});

test('a pattern that was deleted stands in the checklist until another one is set, which ticks it', async () => {
  const { page, push, night, button } = await openNight([], { patterns: { list: () => [], get: () => undefined } });
  const step = 'Set the winning pattern';
  // The accessible name of a step is its title followed by its state, so this also checks that the
  // step isn't yet ticked.
  await button(`${step} Tick the box when you have done this`).waitFor();
  // The id is one that `patterns.get` has no answer for. The page learns of the change only
  // through the push that follows.
  Object.assign(night.settings, { winning_pattern_type: 'custom', custom_pattern_id: 'deleted' });
  await push('settings.onGameSettingsUpdated');
  await button(`${step} The pattern you had set is gone, so no card can win — open to fix`).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Set Pattern' }).click();
  await page.getByText('Winning pattern set').waitFor();
  // The fake `updateGame` announces nothing, so the test sends the notice of the saved pattern
  // itself before it looks for the tick.
  await push('settings.onGameSettingsUpdated');
  await until(() => page.getByRole('checkbox', { name: 'Set the winning pattern: done' }).isChecked(), 'the tick');
});

test('the windows of a phone game stand over the queue and over nothing that is pressed', async () => {
  const { page, push, button } = await openNight(['One']);
  await button('Resume').click();
  // A thing that isn't shown has no box and counts as 0, the left edge.
  const leftOf = async (thing: Locator) => (await thing.boundingBox())?.x ?? 0;
  const queue = page.getByRole('heading', { name: /^Queue/ });
  const controls = ['Before you start', 'Display join QR code'].map((name) => page.getByText(name, { exact: true }));
  const beforeQueue = async (control: Locator) => (await leftOf(control)) < (await leftOf(queue));
  // Before the phone game both controls stand to the right of the queue's heading.
  assert.deepEqual(await Promise.all(controls.map(beforeQueue)), [false, false]);
  await push('digital.onActiveChanged', true, 'ABCD');
  // Both must have moved to the left of the queue, which leaves the right side to the windows of
  // the phone game. The wait is needed because the layout changes only after the push is handled.
  await until(async () => (await Promise.all(controls.map(beforeQueue))).every(Boolean), 'the controls to make way');
});

test('from 1024 pixels on every control of a phone game is within reach, and the pattern in force in sight', async () => {
  const { page, push, night } = await openNight([], { venues: { list: () => venues } });
  await page.getByLabel('Playlist', { exact: true }).selectOption('party');
  await page.getByRole('heading', { name: 'Queue (3)' }).waitFor();
  await push('digital.onActiveChanged', true, 'ABCD');
  await push('digital.onUnseenPlayers', 3);
  await page.getByRole('button', { name: 'Join Requests 3 waiting' }).waitFor();
  await page.keyboard.press('s');
  await page.getByRole('heading', { name: 'Played (1)' }).waitFor();
  for (const width of [1024, 1280, 1920]) {
    await page.setViewportSize({ width, height: 720 });
    for (const key of ['s', 'w']) {
      await page.keyboard.press(key);
      const question = await page.getByRole(key === 's' ? 'alertdialog' : 'dialog').boundingBox();
      // `sidePlace` says where the requests window goes on a screen of this size. The question has
      // to end at or before its left edge, or that window would cover its buttons.
      const { x } = sidePlace('requests', { x: 0, y: 0, width, height: 720 });
      assert.ok(question && question.x >= 0 && question.x + question.width <= x, `the question "${key}" at ${width}`);
      await page.keyboard.press('Escape');
      // Waits until the screen's own buttons can be found again, so that the next key isn't
      // pressed into a closing dialog.
      await page.getByRole('button', { name: 'Check Winner' }).waitFor();
    }
  }
  for (const width of [1024, 1093, 1200, 1280]) {
    await page.setViewportSize({ width, height: 614 });
    // Collects the text of each visible control whose right edge lies beyond the window, so a
    // failure names what was cut off. Hidden ones are left out, as they can't be reached anyway.
    const cutOff = await page.locator('main :is(button, select, p)').evaluateAll((controls) =>
      controls
        .filter((control) => control.checkVisibility({ visibilityProperty: true }))
        .filter((control) => control.getBoundingClientRect().right > innerWidth)
        .map(({ textContent }) => textContent),
    );
    assert.deepEqual(cutOff, [], `${width} wide`);
  }
  night.settings.winning_pattern_type = 'full';
  await push('settings.onGameSettingsUpdated');
  await page.getByTitle("Tonight's pattern: Full House").waitFor();
});

test('on a small laptop a player one song away is named, and the transport stays where it is all night', async () => {
  const needs = [{ id: 'jolene', title: 'Jolene', artist: 'Dolly Parton' }];
  const { page, button } = await openNight([], {
    sounds: { list: () => [{ id: 'gong', title: 'Gong', filename: '/gong.wav', show_in_bar: 1 }] },
    videos: { getFullPath: (id) => (id === 'Two' ? null : `/${id}.mp4`) },
    game: {
      getBingoIndicator: () => ({
        phones: { bingo: [], oneToGo: [{ cardNumber: 3, name: 'Mia', needs }] },
        claimed: { bingo: [], oneToGo: [{ cardNumber: 7, name: 'Priya', late: false, needs }] },
        possible: { bingo: [], oneToGoCount: 4 },
        anyBingo: false,
        paperHidden: false,
      }),
    },
  });
  await page.setViewportSize({ width: 1280, height: 700 });
  await page.getByRole('button', { name: 'Gong' }).waitFor();
  // Position and size of three transport buttons, measured before a playlist is loaded and
  // compared again after each thing that could push them about.
  const places = () => Promise.all(['Next', 'Fade to Next', 'Check Winner'].map((name) => button(name).boundingBox()));
  const atFirst = await places();

  await page.getByLabel('Playlist', { exact: true }).selectOption('party');
  await page.getByRole('heading', { name: 'Queue (3)' }).waitFor();
  await page.keyboard.press('s');
  // The panel with the names has filled by now, so the comparison below is made with its full
  // content.
  await page.getByText('Needs "Jolene" (Dolly Parton)').first().waitFor();
  assert.deepEqual(await places(), atFirst);
  const named = await page.getByText('Mia, card 3').boundingBox();
  const panel = await page.getByRole('region', { name: 'Close to bingo', exact: true }).boundingBox();
  const sounds = await page.getByRole('toolbar', { name: 'Sound effects' }).boundingBox();
  assert.ok(named && panel && sounds);
  // The player's row must end inside the panel and the panel must end above the sound bar, or the
  // name would be there but out of sight.
  assert.ok(named.y + named.height < panel.y + panel.height && panel.y + panel.height <= sounds.y);

  // The next song is Two, whose path is null, so a notice appears. It too has to find room without
  // moving the transport.
  await page.keyboard.press('n');
  await page.getByText("can't be played: its file was not found.").waitFor();
  assert.deepEqual(await places(), atFirst);
});
