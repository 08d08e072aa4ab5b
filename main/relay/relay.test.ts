/*
 * Plays games against a sandbox relay and account server, and watches them from the host's console
 * page, from a player's phone and from the relay's own record of the game. One console page and
 * one relay serve all the tests, so each test starts from a new database, a login and emptied
 * lists. `start` opens a game whose owner notes what it is told. What crosses the network is
 * mostly waited for with `until` or `hears`, while what the app knows by itself is asserted at
 * once.
 */
import assert from 'node:assert/strict';
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { after, beforeEach, mock, test } from 'node:test';
import { HOST, paths, requests, sandbox } from '../../test/support/account.ts';
import { openPhone } from '../../test/support/phone.ts';
import { until } from '../../test/support/until.ts';
import { testFolder } from '../../test/support/user-data.ts';

/**
 * Static imports are evaluated before these awaited ones, so whatever the support modules set up
 * is in place before the application's modules load.
 */
const { openTestDatabase } = await import('../../test/support/database.ts');
const { openConsole } = await import('../../test/support/console.ts');
const { run } = await import('../database/index.ts');
const { registerAccount } = await import('../account/index.ts');
const { cardThemeChanged, registerRelay, setClaimServer, startRelayGame } = await import('./index.ts');

const picture = (letter: string, contentType = 'image/webp') => ({ contentType, data: Buffer.from(letter) });
/**
 * The function given to `registerRelay` reads this variable at each call, so a test changes the
 * theme's pictures by assigning to it. The phones learn of it only through `cardThemeChanged`.
 */
let themePictures = {};
registerAccount();
registerRelay({ themePictures: () => themePictures, openClaimServer: async () => {} });
const page = await openConsole();
const relay = await sandbox.relay();

const log: string[] = [];
for (const level of ['log', 'warn', 'error'] as const) {
  mock.method(console, level, (...values: unknown[]) => log.push(values.join(' ')));
}

// The login comes before the lists are emptied, so that nothing it added to them counts in a test.
beforeEach(async () => {
  openTestDatabase();
  sandbox.switches.faults = {};
  themePictures = {};
  await page.ask('login', HOST);
  requests.length = 0;
  log.length = 0;
});

const status = () => page.ask('get-relay-host-status');
const pictureProblem = async () => (await status()).pictureProblem;

/**
 * `themeChanged` uses `game`, which has a value only once `startRelayGame` has resolved, so
 * `cardThemeChanged` must not be called before then. The 'settings' event lets a test see when
 * phones hear of a change.
 */
const start = async () => {
  const news: string[] = [];
  const game = await startRelayGame({
    ended: () => news.push('ended'),
    themeChanged: () => {
      news.push('theme changed');
      game.phones.emit('settings', 'new');
    },
  });
  // Ends the game even when an assertion throws first. A test may have ended it already, since a
  // second call changes nothing.
  after(game.end);
  return { ...game, news };
};

test('a game is played over the relay, its code is known to the account server, and its end reaches every phone once', async () => {
  const game = await start();
  assert.equal(game.url, relay.url);
  // The handler is there before the phone connects, so its connection cannot be missed. The phone
  // joins a room, which the later `to('seat')` depends on.
  game.phones.on('connection', (phone) => {
    phone.join('seat');
    phone.on('ask', (value, answer) => (answer as (value: unknown) => void)(`${value} heard`));
  });
  const phone = openPhone(game.url, game.code);
  await phone.hears('relay:game');
  assert.equal(await phone.socket.emitWithAck('ask', 'this'), 'this heard');
  game.phones.to('seat').emit('song-played', 'one');
  await phone.hears('song-played');
  await until(() => paths().includes('POST /relay/game-codes'), 'the code');

  // The first call tells the phones, the second has nobody left to tell. The single entry in
  // `told` below shows that the phone heard it once.
  assert.equal(await game.end(), true);
  assert.equal(await game.end(), false);
  await until(() => !phone.socket.connected, 'the end');
  assert.deepEqual(phone.told('game-over'), [{ message: 'Thank you for playing' }]);
});

test('a start that the account server or the relay refuses says why in words for the host', async () => {
  const unavailable = /^Error: The game relay is not available right now\./;
  // Words from the server reach the host only with a status below 500: the 429 shows its own, the
  // 503 does not. The 404 has no words to show. The 200 passes `requestRelayTicket`, which does
  // not look for a ticket, and the start still has to fail.
  const cases: [fault: object, message: RegExp][] = [
    [{ status: 429, message: 'Ten games an hour are enough.' }, /^Error: Ten games an hour are enough\.$/],
    [{ status: 503, message: 'Stack trace' }, unavailable],
    [{ status: 404 }, unavailable],
    [{ status: 200, message: 'no ticket' }, unavailable],
  ];
  for (const [fault, message] of cases) {
    sandbox.switches.faults = { '/relay/ticket': fault as { status: number } };
    await assert.rejects(start(), message);
  }
  sandbox.switches.faults = {};
  // Here the ticket is granted and the relay itself refuses. `beforeEach` does not reset this
  // switch, so it is put back before the test goes on.
  relay.switches.refuseOpen = 'too-many-games';
  await assert.rejects(start(), /^Error: This account is already running as many games as it can at once/);
  relay.switches.refuseOpen = null;

  const ended = /^Error: Your session has expired\. Log in again and retry\.$/;
  // With only the ticket refused the host is told to log in again, but the page gets no
  // 'token-expired'. That push has to come once the refresh is refused as well.
  sandbox.switches.faults = { '/relay/ticket': { status: 401 } };
  await assert.rejects(start(), ended);
  assert.equal(
    page.pushes.some(({ channel }) => channel === 'token-expired'),
    false,
  );
  sandbox.switches.faults['/auth/refresh'] = { status: 401 };
  await assert.rejects(start(), ended);
  await assert.rejects(start(), ended);
  assert.ok(page.pushes.some(({ channel }) => channel === 'token-expired'));
});

test('the host hears of a lost connection, and once of a game that the relay has ended', async () => {
  const game = await start();
  const well = { offline: false, ended: false, pictureProblem: null };
  assert.deepEqual(await status(), well);
  // Earlier pushes are dropped, so that the two awaited below are the loss of the connection and
  // its return.
  page.pushes.length = 0;
  relay.dropHosts();
  const told = () =>
    page.pushes.filter(({ channel }) => channel === 'relay-host-status').map(({ values }) => values[0]);
  await until(() => told().length === 2, 'the return');
  assert.deepEqual(told(), [{ ...well, offline: true }, well]);

  // The relay ends the game by itself, which runs `relayGameDropped`: the owner hears 'ended' and
  // the status says so.
  relay.games.get(game.code)?.endWithoutHost('ttl');
  await until(() => game.news.length, 'the end');
  assert.deepEqual(await status(), { ...well, ended: true });
  // No live game is left, so `cardThemeChanged` returns before it reaches the owner, and the news
  // stays at 'ended'.
  cardThemeChanged({ picture: true });
  assert.deepEqual(game.news, ['ended']);
  assert.deepEqual(await page.ask('digital-resend-pictures'), { success: false });
  // No phone can be told any more, hence false. The call still lets go of the open game, which
  // takes the status back from ended to well.
  assert.equal(await game.end(), false);
  assert.deepEqual(await status(), well);
});

test('phones are shown the pictures of the theme in play, and the host is told of one that they are not', async () => {
  // The upper-case ending is deliberate: `keyOf` lowers it before it looks it up. It goes by the
  // ending and not the content, so a copy of this file is wanted.
  const logo = join(testFolder, 'logo.PNG');
  writeFileSync(logo, 'GIF89a of ours');
  run('UPDATE card_generation_settings SET logo_image_file = ?', logo);
  const game = await start();
  const shown = async (path: string) => {
    const response = await fetch(`${game.url}${path}?code=${game.code}`);
    return response.ok ? response.text() : response.status;
  };
  const held = (slot: 'background' | 'cardBackground') =>
    String(relay.games.get(game.code)?.pictures.get(slot)?.data ?? 'none');
  assert.equal(await shown('/logo'), 'GIF89a of ours');

  const phone = openPhone(game.url, game.code);
  await phone.hears('relay:game');
  // The relay takes the first picture and refuses the second for its type. `handOver` runs before
  // the owner emits 'settings', so the background has to be there when the phone hears.
  themePictures = { background: picture('sea'), cardBackground: picture('wood', 'image/svg+xml') };
  cardThemeChanged({ picture: true });
  await phone.hears('settings');
  assert.equal(held('background'), 'sea', 'it is there before any phone hears of it');
  await until(pictureProblem, 'the refusal');
  assert.deepEqual(await pictureProblem(), { refused: ['card panel picture'], notSent: [], trying: false });
  // Without the refused picture the problem is gone at once, so this is read without waiting.
  themePictures = { background: picture('sea') };
  cardThemeChanged({ picture: true });
  assert.equal(await pictureProblem(), null);

  // The copy has 13 bytes and the logo 14. The logo then grows to 100, which changes its key even
  // if both writes fall in the same millisecond. `store` reads that 100 back out of the key and
  // keeps the copy, because 13 is less.
  const copy = Buffer.from('RIFF....WEBP.');
  assert.equal((await page.ask('phone-logo-wanted'))?.bytes.length, 14);
  writeFileSync(logo, 'x'.repeat(100));
  const wanted = await page.ask('phone-logo-wanted');
  assert.deepEqual(await page.ask('phone-logo-store', { key: wanted?.key ?? '', bytes: copy }), { success: true });
  await until(async () => (await shown('/logo')) === String(copy), 'the small logo');
  // The stored key now equals that of the file, so the page is not asked for a second copy.
  assert.equal(await page.ask('phone-logo-wanted'), null);
});

test("phones' requests are answered by our own claim server alone", async () => {
  const game = await start();
  const ask = async (path: string) => {
    const response = await fetch(`${game.url}${path}`, { headers: { 'x-game-code': game.code } });
    return [response.status, await response.json()];
  };
  const notFound = [404, { error: 'not found', message: 'Not found.' }];
  assert.deepEqual(await ask('/api/v1/auth/check-user?email=x'), notFound);
  const passesOffered = () => relay.games.get(game.code)?.meta.passesEnabled;
  // The setting alone is not enough: as long as no claim server listens, the passes stay off.
  // `cardThemeChanged` is called here only to hand the changed settings to the relay.
  run('INSERT INTO general_settings (player_identity_enabled) VALUES (1)');
  cardThemeChanged({ picture: true });
  assert.equal(passesOffered(), false);
  // `setClaimServer` hands the settings over itself, so no theme change is needed, neither here
  // nor when null takes the address away.
  setClaimServer(new URL(sandbox.url).origin);
  await until(passesOffered, 'the pages of Player Passes');
  assert.deepEqual(await ask('/api/v1/auth/check-user?email=x'), [200, { exists: false }]);
  setClaimServer(null);
  await until(() => !passesOffered(), 'their end');
  assert.deepEqual(await ask('/api/v1/auth/check-user?email=x'), notFound);
});
