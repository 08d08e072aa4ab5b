/*
 * Runs the claim page through the same requests that the console sends, against a relay and an
 * account server in a sandbox. The tests follow one page from its opening to its end: what the
 * console, the room's screens and a phone get to see, what takes its place or closes it, and
 * whether its game code is given back. The last test opens a tunnel directly, with a small script
 * as its client. Each test starts with a new database, Passes on and the host logged in, and ends
 * with no page or game left open.
 */
import assert from 'node:assert/strict';
import { existsSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:http';
import { join } from 'node:path';
import { afterEach, beforeEach, mock, test } from 'node:test';
import { listen } from '../../lib/http/server.ts';
import { HOST, paths, requests, sandbox } from '../../test/support/account.ts';
import { until } from '../../test/support/until.ts';
import { testFolder } from '../../test/support/user-data.ts';

/**
 * Static imports are evaluated before any of this runs, so the application's own modules load
 * after the sandbox and the test folder are there.
 */
const { toldTo, windowOf } = await import('../../test/support/desktop.ts');
const { newPass, switchPasses } = await import('../../test/support/claims.ts');
const { openTestDatabase } = await import('../../test/support/database.ts');
const { host, loadPlaylist, playSong } = await import('../../test/support/phone-night.ts');
const { registerAccount } = await import('../account/index.ts');
const { insertRow, run } = await import('../database/index.ts');
const { announce } = await import('../events.ts');
const { registerGame } = await import('../game/index.ts');
const { qrPicture, registerPhoneGame } = await import('../phone-game/index.ts');
const { registerPlayers } = await import('../players/index.ts');
const { registerRelay } = await import('../relay/index.ts');
const { createMainWindow, registerWindows } = await import('../windows/index.ts');
const { claimServerFollowsSwitch, claimServerPort, openPhoneWay, registerClaims } = await import('./index.ts');
const { openOnTunnel } = await import('./on-tunnel.ts');

registerAccount();
registerGame();
registerRelay({ themePictures: () => ({}), openClaimServer: claimServerPort });
// With openPhoneWay a game that starts closes the claim page first, which the tests on taking its
// place rely on.
registerPhoneGame(openPhoneWay);
registerPlayers();
registerClaims();
registerWindows();
for (const level of ['log', 'warn', 'error'] as const) mock.method(console, level, () => {});
await createMainWindow();
const relay = await sandbox.relay();

/**
 * Despite the channel's name, the page opens on whichever transport is selected; the addresses
 * expected below are on the relay.
 */
const start = () => host.ask('start-claim-tunnel');
const stop = () => host.ask('stop-claim-tunnel');
const address = () => host.ask('get-claim-url');
/** What the console knows by now. */
const toldAddress = () => toldTo('index', 'claim-server-info').at(-1) as { url: string | null; viaGame?: boolean };
const gameAt = (url: string) => relay.games.get(new URL(url).searchParams.get('code') ?? '');
/**
 * How often the code was given back to the account since requests was last emptied.
 */
const releases = () => paths().filter((path) => path === 'DELETE /game-codes/current').length;

// The switch is set before the server is asked to follow it, and requests is emptied last, so that
// nothing from the setup is counted.
beforeEach(async () => {
  openTestDatabase();
  switchPasses(true);
  await claimServerFollowsSwitch();
  loadPlaylist();
  sandbox.switches.faults = {};
  await host.ask('login', HOST);
  requests.length = 0;
});
afterEach(async () => {
  await stop();
  await host.ask('reset-digital-state', null);
});

const open = async () => {
  const answer = await start();
  assert.ok(answer.success, answer.error);
  return answer.url;
};

test('a press puts the claim page before the room, and phones get a Pass through it', async () => {
  // The two starts at once share one attempt. The third open, below, finds the address already
  // there and returns it without starting anything.
  const [url, again] = await Promise.all([open(), open()]);
  assert.deepEqual([again, await address(), await open()], [url, url, url]);
  assert.match(url, new RegExp(`^${relay.url}/claim\\?code=\\w+$`));
  assert.deepEqual(toldAddress(), { url, viaGame: false });
  // The start does not wait for the claim screen, so its picture may come after the answer.
  const shown = await until(() => toldTo('digital-broadcast', 'claim-page-data')[0], 'the claim screen');
  assert.equal((shown as { url: string }).url, url);
  assert.match((shown as { qrDataUrl: string }).qrDataUrl, /^data:image\/png/);

  const code = newPass('sam');
  // The header tells the relay which game the phone belongs to; the answer shows that the request
  // got through to the claim server.
  const phone = await fetch(`${relay.url}/api/pass/${code}`, { headers: { 'x-game-code': gameAt(url)?.code ?? '' } });
  assert.equal(((await phone.json()) as { displayName: string }).displayName, 'sam');

  assert.deepEqual(await stop(), { success: true });
  // The window is gone at once, because stopping waits until the claim screen is closed.
  assert.deepEqual([await address(), toldAddress().url, windowOf('digital-broadcast')], [null, null, undefined]);
  assert.deepEqual([gameAt(url)?.ended, releases()], [true, 1]);
});

test('a phone game takes the page’s place, also while it is only just opening', async () => {
  // Left unawaited on purpose: the game has to start while the page is still opening. openPhoneWay
  // then waits for that opening, and closes the page as replaced because both use the relay.
  const opening = open();
  const game = await host.ask('start-digital-game', 'hits');
  assert.ok('code' in game && game.code);
  const page = await opening;
  assert.equal(gameAt(page)?.ended, true);
  assert.equal(releases(), 0, 'the code that it had is the game’s to give back');
  assert.equal(toldTo('digital-broadcast', 'claim-page-data').length, 0, 'the room sees how to join');
  const viaGame = `${relay.url}/claim?code=${game.code}`;
  await until(() => toldAddress().url === viaGame, 'the new address');
  assert.deepEqual([toldAddress().viaGame, await address()], [true, viaGame]);
  assert.match((await start()).error ?? '', /^A digital game is running/);

  await host.ask('reset-digital-state', null);
  await until(() => toldAddress().url === null, 'the end');
});

test('the page goes with the game, with the switch and with the relay', async () => {
  const ends: [what: string, end: (url: string) => unknown][] = [
    ['Stop Game', () => host.ask('reset-digital-state', null)],
    [
      'the switch',
      () => {
        // The announcement is what makes the claim module follow the switch and stop the page.
        switchPasses(false);
        announce('player-passes-switched', false);
      },
    ],
    ['the relay', (url) => gameAt(url)?.endWithoutHost('ttl')],
  ];
  for (const [what, end] of ends) {
    // The second case leaves the switch off, and without it the third could not open a page.
    switchPasses(true);
    const url = await open();
    await host.ask('reset-digital-state', 'hits', { keepClaimTunnel: true });
    assert.equal(await address(), url, 'another playlist keeps it');
    end(url);
    await until(async () => (await address()) === null, what);
    // The address alone proves too little: with the switch off it is null even while a page is
    // still set. The end on the relay shows that the page was really closed.
    await until(() => gameAt(url)?.ended, `${what}: the end on the relay`);
  }
});

test('a phone game that runs follows the switch: its relay, the console and the code that the room scans', async () => {
  await host.ask('set-player-identity-enabled', false);
  const game = await host.ask('start-digital-game', 'hits');
  assert.ok('code' in game && game.code);
  const { code } = game;
  await host.ask('start-game-window');
  const codeInRoom = async () => {
    assert.deepEqual(await host.ask('toggle-join-qr-overlay', true), { success: true });
    return toldTo('game-broadcast', 'show-join-qr').at(-1) as { qrDataUrl: string; caption: string };
  };
  // Checks the three places that have to agree after each change of the switch. Each is waited
  // for, as the word reaches them later than the answer to the host.
  const follows = async (on: boolean, path: string, caption: string) => {
    await until(() => relay.games.get(code)?.meta.passesEnabled === on, 'the word to the relay');
    await until(() => toldAddress().url === (on ? `${relay.url}/claim?code=${code}` : null), 'the word to the console');
    // Drawn with the same margin and width as the code in the room, so equal addresses give equal
    // pictures.
    const qrDataUrl = await qrPicture(`${relay.url}${path}?code=${code}`, { margin: 1, width: 300 });
    assert.partialDeepStrictEqual(await codeInRoom(), { qrDataUrl, caption });
  };
  await host.ask('set-player-identity-enabled', true);
  await follows(true, '/join', 'Scan to join or claim');
  assert.deepEqual(await host.ask('toggle-claim-qr-overlay', true), { success: true });
  await host.ask('set-player-identity-enabled', false);
  assert.equal(toldTo('game-broadcast', 'hide-join-qr').length, 1, 'the way to the claim page');
  await follows(false, '/digital', 'Scan to join');
  await host.ask('stop-game-window');
});

test('what keeps the page closed is told in words for the host', async (context) => {
  const refused = async () => (await start()).error;
  // A venue that nobody has selected stops the request at the setup check, before the page is
  // tried.
  insertRow('venues', { id: 'bar', name: 'The Bar', code: 'V1', day_of_week: 5, start_time: '', end_time: '' });
  assert.match((await refused()) ?? '', /^Select the venue first/);
  run('DELETE FROM venues');
  relay.switches.refuseOpen = 'too-many-games';
  assert.match((await refused()) ?? '', /^Could not open the claim page: This account is already running/);
  relay.switches.refuseOpen = null;
  switchPasses(false);
  assert.equal(await refused(), 'Player Passes are turned off');

  // Closes the server that the setup started, so that the next start has to listen anew, on a port
  // that is taken by then.
  await claimServerFollowsSwitch();
  const other = createServer();
  context.after(() => other.close());
  // Listening on 0 gets a free port from the system. The claim server reads this variable at each
  // start, so it now runs into the other server.
  process.env.TAVELO_BINGO_CLAIM_PORT = String(await listen(other, 0, '127.0.0.1'));
  switchPasses(true);
  const taken = 'Player Passes could not start because another copy of Tavelo Bingo is open on this computer.';
  assert.ok((await refused())?.startsWith(`Could not open the claim page: ${taken}`));
  const game = await host.ask('start-digital-game', 'hits');
  assert.ok('error' in game && game.error?.startsWith(`Could not start the digital game: ${taken}`));
  other.close();
  // Each request for the port tries the server again, so the page opens without the switch being
  // touched.
  process.env.TAVELO_BINGO_CLAIM_PORT = '0';
  await open();
});

test('the small code beside the songs leads to the same page', async () => {
  const toggle = (show: boolean) => host.ask('toggle-claim-qr-overlay', show);
  assert.equal((await toggle(false)).error, 'Open the Game Window first');
  await host.ask('start-game-window');
  assert.equal((await toggle(true)).error, 'Open the claim page first');
  // Once songs are shown, opening the page leaves the full claim screen closed.
  playSong();
  await open();
  assert.deepEqual(await toggle(true), { success: true });
  assert.equal(windowOf('digital-broadcast'), undefined, 'nothing covers the songs');
  const [{ caption }] = toldTo('game-broadcast', 'show-join-qr') as [{ caption: string }];
  assert.equal(caption, 'Scan for your Pass, then claim');
  await stop();
  assert.equal(toldTo('game-broadcast', 'hide-join-qr').length, 1);
  await host.ask('stop-game-window');
});

test('a tunnel leads to the claim pages alone, and gives the code back unless a game takes it over', async () => {
  /** A tunnel client that says this in its log, and stays until it is ended. */
  const clientSaying = (line: string) => async () => {
    const program = join(testFolder, 'client');
    const log = join(testFolder, 'frpc-claim.log');
    // exec puts sleep in the shell's own process, so ending the client leaves no child running.
    writeFileSync(program, `#!/bin/sh\necho '${line}' >> '${log}'\nexec sleep 60\n`, { mode: 0o755 });
    return program;
  };
  const program = clientSaying('start proxy success');
  for (const [replaced, released] of [
    [true, 0],
    [false, 1],
  ] as const) {
    // Emptied in each round, so that the second does not count what the first gave back.
    requests.length = 0;
    const page = await openOnTunnel({ program });
    assert.equal(page.url, `https://${page.code.toLowerCase()}.play.tavelo.example`);
    await page.close({ replaced });
    assert.equal(releases(), released);
    assert.equal(existsSync(join(testFolder, 'frpc-claim.toml')), false);
  }
  const failed = openOnTunnel({ program: clientSaying('login failed') });
  // The words in brackets are the tunnel's own message, put in lower case by notConnected.
  const message = 'The secure connection did not come up (error detected in logs).';
  await assert.rejects(failed, { message, connectorFailure: true });
  // One from the last round above, and one for the code that the failed opening had taken.
  assert.equal(releases(), 2);
});
