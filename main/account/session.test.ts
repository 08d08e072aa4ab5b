/*
 * Exercises sign-in, renewal and sign-out through the real account code, which talks to a sandbox
 * server whose faults each test can set by path. Before each test the host signs in anew and the
 * records are emptied, so a test counts what it caused itself. Results are read from three sides:
 * the requests that reached the server, the channels pushed to the console page, and the tokens
 * that are stored. Tests about time replace the clock and move it by hand, with shifts that match
 * the waiting times in the session code.
 */
import assert from 'node:assert/strict';
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { beforeEach, mock, test } from 'node:test';
import { inspect } from 'node:util';
import type { Fault } from '../../sandbox/server.ts';
import { DEADLINES, HOST, held, paths, requests, sandbox } from '../../test/support/account.ts';
import { testFolder } from '../../test/support/user-data.ts';

/**
 * Dynamic imports run after the static ones above, so the support modules have been evaluated
 * before the database and account modules load.
 */
const { openTestDatabase } = await import('../../test/support/database.ts');
const { openConsole } = await import('../../test/support/console.ts');
const { closeConnection, initDB, run } = await import('../database/index.ts');
const { ensureFreshToken, fetchWithAuth, migrateLegacyAuthToken, registerAccount } = await import('./index.ts');
const { refreshAuthToken, sessionSettled } = await import('./session.ts');
const { getAuthToken, getRefreshToken, writeAuthTokens } = await import('./tokens.ts');

registerAccount();
const page = await openConsole();

const log: string[] = [];
// Gathers console output as text, objects included, so that a later test can search it for
// secrets.
for (const level of ['log', 'warn', 'error'] as const) {
  mock.method(console, level, (...values: unknown[]) => log.push(values.map((value) => inspect(value)).join(' ')));
}

const ORGANISATION = `${sandbox.url}/organisations/me`;
/**
 * Latin-1 maps each byte to one character, so a binary file can be searched for plain ASCII text.
 */
const databaseFile = () => readFileSync(join(testFolder, 'tavelo-bingo.db'), 'latin1');
const pushed = () => page.pushes.map(({ channel }) => channel);

/** As after the account server forgot the token, or the host's clock went wrong. */
const spoilToken = () => writeAuthTokens({ token: `${getAuthToken()}x` });

// The order matters: the real clock and an empty set of faults come back before the sign-in, which
// depends on both, and the records are emptied after it, or its own request would be counted.
beforeEach(async () => {
  mock.timers.reset();
  openTestDatabase();
  sandbox.switches.faults = {};
  sandbox.switches.tokenLife = 3600;
  await page.ask('login', HOST);
  requests.length = 0;
  page.pushes.length = 0;
  log.length = 0;
});

test('three calls refused at once make one refresh and one repeat each', async () => {
  spoilToken();
  const answers = await Promise.all([1, 2, 3].map(() => fetchWithAuth(ORGANISATION)));
  assert.deepEqual(
    answers.map(({ status }) => status),
    [404, 404, 404],
  );
  // Three refused calls, one shared refresh and three repeats make seven requests; sorting puts
  // the six GETs first, whatever order they arrived in.
  assert.deepEqual(paths().sort(), [...Array(6).fill('GET /organisations/me'), 'POST /auth/refresh']);
  // A repeat has to wait for the refresh, so the last three requests are the ones that must carry
  // the new token.
  const repeats = requests.slice(-3).map(({ authorization }) => authorization);
  assert.deepEqual(repeats, Array(3).fill(`Bearer ${getAuthToken()}`));
});

const REFRESH = '/auth/refresh';

test('what ends a session and what does not', async () => {
  const CALL = '/organisations/me';
  // `spoilt` makes the server refuse the access token, which brings the refresh into play; without
  // it a fault hits the call alone. Only a refused refresh ends the session.
  const cases: [name: string, spoilt: boolean, faults: Record<string, Fault>, survives: boolean][] = [
    ['the call fails on the server', false, { [CALL]: { status: 500 } }, true],
    ['a proxy answers', false, { [CALL]: 'html-502' }, true],
    ['the connection drops', false, { [CALL]: 'drop' }, true],
    ['the call is refused, also with a new token', false, { [CALL]: { status: 403 } }, true],
    ['the network fails before the refused call gets a new token', true, { [REFRESH]: 'drop' }, true],
    ['a page of the network answers in place of the refresh', true, { [REFRESH]: 'html-502' }, true],
    ['the refresh is refused', true, { [REFRESH]: { status: 401 } }, false],
  ];
  for (const [name, spoilt, faults, survives] of cases) {
    // The faults of the case before would break this sign-in, so they go first; the new ones are
    // set only once the session stands.
    sandbox.switches.faults = {};
    await page.ask('login', HOST);
    if (spoilt) spoilToken();
    page.pushes.length = 0;
    sandbox.switches.faults = faults;
    // A dropped connection or an unanswered refresh rejects here; what counts is the state left
    // behind.
    await fetchWithAuth(ORGANISATION).catch(() => {});
    assert.equal(!!getRefreshToken() && !!getAuthToken(), survives, name);
    assert.deepEqual(pushed(), survives ? [] : ['token-expired'], name);
  }
});

test('a token near its end is renewed first; a bad network costs no session', async () => {
  const old = getAuthToken();
  // Tokens live 3600 seconds, so 49 minutes on there are about 11 left, and renewal is due
  // although the old token is still valid.
  mock.timers.enable({ apis: ['Date', DEADLINES], now: Date.now() + 49 * 60_000 });
  for (const fault of ['drop', 'html-502', { status: 500 }] as const) {
    sandbox.switches.faults[REFRESH] = fault;
    // A failed refresh counts as unanswered and leaves the stored token alone, so the caller gets
    // the old one back each time.
    assert.equal(await ensureFreshToken(), old);
  }
  sandbox.switches.faults = {};
  const renewed = await page.ask('get-token');
  assert.notEqual(renewed, old);
  assert.equal(renewed, getAuthToken());
});

test('nobody waits for a slow refresh, and its answer counts minutes later', async (context) => {
  const slow = Promise.withResolvers<void>();
  held[REFRESH] = slow.promise;
  // `beforeEach` does not empty `held`, so a refresh held here would also stall later tests.
  context.after(() => delete held[REFRESH]);
  mock.timers.enable({ apis: ['Date', DEADLINES], now: Date.now() + 49 * 60_000 });
  const old = getAuthToken();
  const asked = async () => {
    // `setImmediate` is not among the mocked timers, so this loop lets real network traffic go on
    // while the mocked clock stands still.
    while (!paths().includes(`POST ${REFRESH}`)) await new Promise(setImmediate);
  };

  const atTheStart = ensureFreshToken();
  await asked();
  // Uses up the 2000 ms that a call waits for a refresh while its old token may still do.
  mock.timers.tick(2000);
  assert.equal(await atTheStart, old, 'the old token may still do');

  // Now the old token is refused, so the call cannot go on without the refresh and waits up to
  // 10,000 ms for it.
  sandbox.switches.faults['/organisations/me'] = { status: 401 };
  const refused = fetchWithAuth(ORGANISATION);
  while (!paths().includes('GET /organisations/me')) await new Promise(setImmediate);
  // Its answer has to come before the clock goes on.
  await new Promise((done) => setTimeout(done, 200));
  mock.timers.tick(10_000);
  await assert.rejects(refused, /^Error: The account server cannot be reached/);
  assert.deepEqual(pushed(), []);

  // The clock has moved 2000 + 10,000 + 120,000 = 132,000 ms since the refresh began, still short
  // of its own limit of 180,000, so the request is alive and its answer counts.
  mock.timers.tick(120_000);
  slow.resolve();
  // Joins the refresh that is still running, as the stored refresh token is the same; the count
  // below proves that no second one was sent.
  await refreshAuthToken();
  assert.notEqual(getAuthToken(), old);
  assert.equal(paths().filter((path) => path.includes(REFRESH)).length, 1);
});

test('a laptop whose clock is wrong refreshes no more often than others', async () => {
  for (const days of [-400, 400]) {
    // Back to the real time first, so that the second shift is not added to the first.
    mock.timers.reset();
    mock.timers.enable({ apis: ['Date'], now: Date.now() + days * 24 * 3_600_000 });
    // Signs in under the wrong clock, because the clock's error is measured when a token arrives
    // from the server.
    await page.ask('login', HOST);
    requests.length = 0;
    for (const _ of [1, 2, 3]) await fetchWithAuth(ORGANISATION);
    assert.deepEqual(paths(), Array(3).fill('GET /organisations/me'));
  }
});

test('a host signs in although nothing can be stored, and is signed in at the next start once it could', async () => {
  // Drops the session from `beforeEach`, so the token found at the end can only come from the
  // sign-in below.
  await page.ask('clear-token');
  // Makes each update of the token table fail as on a full disk, while reading still works.
  run(`CREATE TRIGGER full BEFORE UPDATE ON auth_tokens BEGIN SELECT RAISE(ABORT, 'database or disk is full'); END`);
  assert.ok((await page.ask('login', HOST)).success);
  const { status } = await fetchWithAuth(ORGANISATION);
  assert.equal(status, 404);
  const token = getAuthToken();
  run('DROP TRIGGER full');
  // Storing is possible again, and this makes up for the write that failed; closing and reopening
  // the database then stands for a restart.
  await sessionSettled();
  closeConnection();
  initDB();
  assert.equal(getAuthToken(), token);
});

test('without a session nothing is sent, and the console is told only by calls that need one', async () => {
  await page.ask('clear-token');
  requests.length = 0;
  assert.equal(await page.ask('get-token'), null);
  assert.deepEqual(pushed(), []);
  const answer = await fetchWithAuth(ORGANISATION);
  // This 401 is made up locally: the list of requests stays empty.
  assert.deepEqual([answer.status, answer.authFailed, await answer.text()], [401, true, 'Not logged in']);
  assert.deepEqual(pushed(), ['token-expired']);
  assert.deepEqual(requests, []);
});

test('signing out works without a network, and a refresh that answers later does not undo it', async () => {
  sandbox.switches.faults['/auth/logout'] = 'drop';
  spoilToken();
  const late = fetchWithAuth(ORGANISATION);
  while (!paths().includes('POST /auth/refresh')) await new Promise(setImmediate);
  // Signs out while the refresh is on its way. Its answer then belongs to a refresh token that is
  // no longer stored, and is dropped.
  writeAuthTokens({ token: null, refreshToken: null });
  await late;
  assert.deepEqual([getAuthToken(), getRefreshToken()], [null, null]);

  sandbox.switches.faults = { '/auth/logout': 'drop' };
  await page.ask('login', HOST);
  // The server cannot be told, yet the local tokens go and the answer is still a success.
  assert.deepEqual(await page.ask('clear-token'), { success: true });
  assert.deepEqual([getAuthToken(), getRefreshToken()], [null, null]);
});

test('no token or password lies readable in the log or the database', async () => {
  const secrets = [HOST.password, getAuthToken(), getRefreshToken()];
  spoilToken();
  await fetchWithAuth(ORGANISATION);
  // A sign-in that fails on an unexpected page takes the error path, whose log lines must not show
  // the password either.
  sandbox.switches.faults['/auth/login'] = 'html-502';
  await page.ask('login', HOST);
  secrets.push(getAuthToken(), getRefreshToken());
  const places = [log.join('\n'), databaseFile()];
  for (const secret of secrets) {
    // A missing token would make the search below pass without proving anything.
    assert.ok(secret);
    assert.ok(!places.some((place) => place.includes(secret)));
  }

  // An earlier version stored the tokens as they stand; the first look at one covers both.
  const plain = 'an.older.token';
  const plainRefresh = 'an.older.refresh-token';
  run('UPDATE auth_tokens SET authToken = ?, refreshToken = ?', plain, plainRefresh);
  // Shows that plain text can be found in the file at all; otherwise its absence further down
  // would mean nothing.
  assert.ok(databaseFile().includes(plainRefresh));
  closeConnection();
  initDB();
  assert.equal(getAuthToken(), plain);
  // Checked before the refresh token is asked for, since reading the access token alone has to
  // cover both.
  assert.ok(!databaseFile().includes('an.older'));
  assert.equal(getRefreshToken(), plainRefresh);
});

test('a session of an older version moves in once, unless the host has signed in since', () => {
  const settings = join(testFolder, 'config.json');
  const old = { authToken: 'an.older.token', refreshTokenSecret: 'unreadable', theme: 'dark' };
  const current = getAuthToken();
  // Pairs of what is stored beforehand and what is expected after the move: a current token wins
  // over the old one, which is taken only where there is none.
  for (const [stored, expected] of [
    [current, current],
    [null, old.authToken],
  ]) {
    writeAuthTokens({ token: stored });
    writeFileSync(settings, JSON.stringify(old));
    migrateLegacyAuthToken();
    assert.equal(getAuthToken(), expected);
    // Both old keys leave the settings file in either case, even when the token was not used, and
    // other settings stay.
    assert.deepEqual(JSON.parse(readFileSync(settings, 'utf8')), { theme: 'dark' });
  }
});
