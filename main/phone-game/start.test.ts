/*
 * Drives the opening and ending of a phone game through host.ask, with a test way in place of the
 * network. Each test gets a fresh database, while the handlers and the main window are set up once
 * and shared by the whole run. The hooks whileOpening, onceOpen and whileClosing let a test fail,
 * watch or hold back a step of the way, and the list of ways shows how often one was opened.
 * Results are read from the answers, the messages pushed to windows, what phones hear and the rows
 * left in the database.
 */
import assert from 'node:assert/strict';
import { afterEach, beforeEach, test } from 'node:test';
import { setImmediate as nextTurn } from 'node:timers/promises';
import { openTestDatabase } from '../../test/support/database.ts';
import { toldTo, windowOf } from '../../test/support/desktop.ts';
import { arrive, host, loadPlaylist, newestPlayer, playSong, seat } from '../../test/support/phone-night.ts';
import { CODE, openTestWay, sentWith } from '../../test/support/socket-phones.ts';
import { row, run } from '../database/index.ts';
import { currentDigitalGame, ensureCurrentGame, registerGame } from '../game/index.ts';
import { desktop } from '../shell/index.ts';
import { createMainWindow, registerWindows } from '../windows/index.ts';
import { fullCleanupDigitalState, registerPhoneGame } from './index.ts';
import type { OpenWay, PhoneWay } from './way.ts';

/** What the way to the phones does beside its work, by the test. */
let whileOpening: () => unknown;
let onceOpen: (way: PhoneWay) => unknown;
let whileClosing: () => unknown;
let ways: PhoneWay[];

/**
 * The returned copy has the delayed close, but it shares its phones object with the way that
 * onceOpen gets. A method replaced there is therefore the one that beginGame calls.
 */
const openWay: OpenWay = async (codeTaken) => {
  await whileOpening();
  const way = await openTestWay(codeTaken);
  const close = async () => {
    await whileClosing();
    await way.close();
  };
  ways.push(way);
  onceOpen(way);
  return { ...way, close };
};

registerGame();
registerWindows();
registerPhoneGame(openWay);
const { ask } = host;
await createMainWindow();

beforeEach(() => {
  openTestDatabase();
  loadPlaylist();
  ways = [];
  whileOpening = () => {};
  onceOpen = () => {};
  whileClosing = () => {};
});
// The current game lives in module state, which a new database does not clear, so it has to be
// ended before the next test.
afterEach(() => ask('reset-digital-state', null));

const start = (playlistId: string | null = 'hits') => ask('start-digital-game', playlistId);

/** What a game keeps in the database. */
const left = () =>
  row<
    Record<'games' | 'players' | 'calls' | 'issued', number>
  >(`SELECT (SELECT count(*) FROM digital_games) AS games, (SELECT count(*) FROM players) AS players,
    (SELECT count(*) FROM bingo_calls) AS calls, (SELECT count(*) FROM cards WHERE issued) AS issued`);

test('one press opens the game, however often it is pressed', async () => {
  // The second press finds the first one's start still pending and shares its outcome, marked as
  // duplicate. The null of the first falls back to the loaded playlist.
  const [first, second] = await Promise.all([start(null), start()]);
  assert.deepEqual(
    [first, second],
    [
      { success: true, code: CODE },
      { success: true, code: CODE, duplicate: true },
    ],
  );
  // A venue that nobody selected would make a new start fail. The running game is answered before
  // the setup is checked, so this press still succeeds.
  run(`INSERT INTO venues (id, name, day_of_week, start_time, end_time) VALUES ('bar', 'Bar', 5, '19:00', '23:00')`);
  assert.deepEqual(await start(), { success: true, code: CODE, alreadyRunning: true });
  assert.equal(ways.length, 1);

  await nextTurn();
  const url = ways[0]?.url;
  assert.deepEqual(toldTo('digital-broadcast', 'digital-game-data'), [
    { url, code: CODE, joinUrl: `${url}/digital?code=${CODE}`, playlistName: 'Hits', passesEnabled: false },
  ]);
  assert.ok(windowOf('requests'));
  const active = windowOf('index')?.pushes.filter(({ channel }) => channel === 'digital-active-changed');
  assert.deepEqual(active?.at(-1)?.values, [true, CODE]);
  assert.deepEqual([await ask('is-digital-active'), await ask('get-digital-game-code')], [true, CODE]);
});

test('in the middle of a round the room goes on watching its songs', async () => {
  await ask('start-game-window');
  // With the game window open and a song played, songsAreShown() holds and the start leaves out
  // the join screen.
  playSong();
  assert.deepEqual(await start(), { success: true, code: CODE });
  assert.equal(windowOf('digital-broadcast'), undefined);
  await ask('stop-game-window');
});

test('a game that begins in the middle of a round has the songs that will not play again', async () => {
  playSong();
  run(`INSERT INTO videos (id, filename, title) VALUES ('next', 'next.mp4', 'Next')`);
  // Together with playSong this makes two songs of the round. joinRound records them from the end
  // of playedSongs(), and the phone must get them in the order they were played: 'song', then
  // 'next'.
  run(`INSERT INTO played_videos (id, videoId, title, artist) VALUES ('second', 'next', 'Next', 'Band')`);
  await start();
  const phone = await arrive();
  await phone.say('join-request', { name: 'Sam', cards: 1, code: CODE, protocol: 2 });
  await ask('approve-player', { playerId: newestPlayer(), approve: true });
  const [played] = sentWith(await phone.news(), 'played-history');
  assert.deepEqual(played, ['song', 'next']);
});

test('what is missing is said before any code is taken', async () => {
  run(`INSERT INTO venues (id, name, day_of_week, start_time, end_time) VALUES ('bar', 'Bar', 5, '19:00', '23:00')`);
  assert.match((await start()).error ?? '', /^Select the venue first/);
  // The unselected venue is still there, so this also shows that the missing playlist is reported
  // first.
  run('UPDATE game_settings SET current_playlist_id = NULL');
  assert.match((await start(null)).error ?? '', /^Load a playlist first/);
  assert.equal(ways.length, 0);
});

test('a start that fails, early or late, leaves nothing that the next one stumbles over', async (context) => {
  // Fails before there is a way, so the start has nothing to abandon. The missing window further
  // down fails after the game has gone live, which takes the full path through abandon.
  whileOpening = () => {
    throw new Error('No network');
  };
  assert.deepEqual(await start(), { error: 'Could not start the digital game: No network' });
  whileOpening = () => {};

  // Taken before the mock is in place, or the replacement would call itself for the other windows.
  const { open } = desktop;
  const broken = context.mock.method(desktop, 'open', async (options: Parameters<typeof open>[0]) => {
    if (options.url.includes('digital-broadcast')) throw new Error('No window');
    return open(options);
  });
  assert.deepEqual(await start(), { error: 'Could not start the digital game: No window' });
  broken.mock.restore();
  assert.deepEqual([await ask('is-digital-active'), left()], [false, { games: 0, players: 0, calls: 0, issued: 0 }]);
  // Each loading message needs its own hide: a start that reaches codeTaken shows two and hides
  // two, and one that fails earlier shows and hides one.
  assert.equal(toldTo('index', 'show-loading').length, toldTo('index', 'hide-loading').length);
  assert.deepEqual(await start(), { success: true, code: CODE });
});

test('phones are listened to before the room can read the code', async () => {
  // Stays undefined if no listener is ever registered, so the strict comparison with false also
  // proves that one was.
  let codeShown: boolean | undefined;
  onceOpen = ({ phones }) => {
    const { on } = phones;
    phones.on = (...values) => {
      codeShown = !!windowOf('digital-broadcast');
      return on.apply(phones, values);
    };
  };
  await start();
  assert.equal(codeShown, false);
});

test('Stop frees the cards and forgets the players at once; the next game waits until the code is given back', async () => {
  await start();
  const player = await seat();
  await player.ask('call-bingo', { playerId: player.playerId, cardNumber: 1, protocol: 2 });
  // Keeps the closing of the way pending, which holds Stop between its work on the database and
  // the return of the code.
  const { promise: network, resolve: networkAnswers } = Promise.withResolvers();
  whileClosing = () => network;
  const stopping = ask('reset-digital-state', 'hits');
  await nextTurn();
  // The row of the game outlasts Stop. A later game with the same code deletes it in beginGame,
  // before it inserts its own.
  assert.deepEqual(left(), { games: 1, players: 0, calls: 0, issued: 0 });
  const late = await player.say('join-request', { name: 'Late', cards: 2, code: CODE, protocol: 2 });
  assert.deepEqual(late.at(-1), ['request-response', { status: 'no_game', message: 'No active game found' }]);

  const next = start();
  await nextTurn();
  // The new start waits in phoneGameEnded(), so no second way may be opened until the first has
  // closed.
  assert.equal(ways.length, 1);
  networkAnswers(null);
  assert.deepEqual(await stopping, { success: true });
  assert.deepEqual(await next, { success: true, code: CODE }, 'the same code again');
  assert.deepEqual(
    ['requests', 'digital-broadcast', 'bingo-calls'].map((page) => !!windowOf(page)),
    [true, true, false],
  );
  const { playerId } = await seat();
  // The lowest free numbers are dealt first, so getting 1 and 2 again shows that nothing of the
  // last game still holds them.
  assert.deepEqual(
    (await ask('get-digital-players')).map((player) => [player.playerId, player.cards]),
    [[playerId, [1, 2]]],
  );
});

test('Stop during a start ends the game that comes of it', async () => {
  const starting = start();
  // Stop comes while the start is pending. The start still runs to its end and answers success,
  // but no game and no join screen remain afterwards.
  assert.deepEqual(await ask('reset-digital-state', 'hits'), { success: true });
  assert.deepEqual(await starting, { success: true, code: CODE });
  assert.deepEqual([await ask('is-digital-active'), windowOf('digital-broadcast')], [false, undefined]);
});

test('a game whose players were sent home offers its code nowhere, and the next start opens another', async () => {
  await ask('start-game-window');
  await start();
  const player = await seat();
  await ask('send-game-over');
  assert.deepEqual((await player.news()).at(-1)?.[0], 'game-over');
  assert.deepEqual([await ask('is-digital-active'), await ask('get-digital-game-code')], [false, null]);
  assert.equal(windowOf('digital-broadcast'), undefined);
  assert.equal(toldTo('game-broadcast', 'hide-join-qr').length, 1);
  assert.equal(left()?.players, 1, 'they are still to be counted');

  // The console was loaded anew before it could go on.
  assert.deepEqual(await start(), { success: true, code: CODE });
  // The start finds a live game that is over and ends it first. That removes the one player still
  // kept, and a second way is opened.
  assert.deepEqual([ways.length, left()?.players], [2, 0]);
  await ask('reset-digital-state', 'hits');
  assert.ok(toldTo('game-broadcast', 'hide-bingo-alert').length > 0);
  await ask('stop-game-window');
});

test('a quit clears the database before it waits for anybody', async () => {
  await start();
  // The history row is looked up by this id after the quit, when the phone game itself is gone.
  const game = ensureCurrentGame();
  await seat();
  const { promise: network, resolve: networkAnswers } = Promise.withResolvers();
  whileClosing = () => network;
  const quitting = fullCleanupDigitalState();
  // Nothing is awaited between the call and this check, so the clearing must happen before the
  // cleanup first waits. currentDigitalGame is a live import and shows its value of this moment.
  assert.deepEqual([left(), currentDigitalGame], [{ games: 0, players: 0, calls: 0, issued: 0 }, null]);
  // The one seated player is in the history although the players table is already empty.
  assert.equal(
    row<{ count: number }>('SELECT players_digital AS count FROM game_history WHERE id = ?', game)?.count,
    1,
  );
  networkAnswers(null);
  await quitting;
});
