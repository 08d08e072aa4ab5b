/*
 * Tests a player's way to their Pass through the claim routes: claiming one, agreeing to hear from
 * the business, signing in by a link, and looking a Pass up by its code. The account server is a
 * sandbox whose answers a test can spoil through `faults` or delay through `held`, and `requests`
 * records what it was asked. Each test begins with a new database, the Passes switched on, a
 * playlist loaded and the host signed in. The tests share one process, so what they change outside
 * the database has to be put back.
 */
import assert from 'node:assert/strict';
import { afterEach, beforeEach, mock, test } from 'node:test';
import { DEADLINES, HOST, held, paths, requests, sandbox } from '../../test/support/account.ts';

/**
 * Static imports are evaluated before this line, so the account support has already run when these
 * modules are asked for.
 */
const { until } = await import('../../test/support/until.ts');
const { askClaims, newPass, switchPasses } = await import('../../test/support/claims.ts');
const { openTestDatabase } = await import('../../test/support/database.ts');
const { host, loadPlaylist, seat } = await import('../../test/support/phone-night.ts');
const { CODE, openTestWay } = await import('../../test/support/socket-phones.ts');
const { registerAccount } = await import('../account/index.ts');
const { insertRow, rows, run } = await import('../database/index.ts');
const { registerGame } = await import('../game/index.ts');
const { adoptServerPass, changePass, passWithCode } = await import('../participation/index.ts');
const { registerPhoneGame } = await import('../phone-game/index.ts');

registerAccount();
registerGame();
registerPhoneGame(openTestWay);
/**
 * Gathers all that is logged from here on, so that a test can search it for email addresses.
 */
const logged: unknown[] = [];
for (const level of ['log', 'warn', 'error'] as const) {
  mock.method(console, level, (...values: unknown[]) => logged.push(...values));
}

afterEach(() => host.ask('reset-digital-state', null));
beforeEach(async () => {
  openTestDatabase();
  switchPasses(true);
  loadPlaylist();
  sandbox.switches.faults = {};
  await host.ask('login', HOST);
  // Emptied after the login, so that a test counts just the requests it causes itself.
  requests.length = 0;
});

const PHONE = 'phone-1';
/**
 * Without changes this is the same player on the same phone each time, so a case names just what
 * differs.
 */
const claim = (claimed: object) =>
  askClaims('/api/claim', {
    name: 'Sam',
    email: 'sam@example.com',
    code: '',
    consent: false,
    deviceId: PHONE,
    ...claimed,
  });

/** All that is kept of players. */
const kept = () =>
  ['player_passes', 'player_pass_devices', 'player_consents', 'sync_outbox'].map((table) =>
    rows(`SELECT * FROM ${table}`),
  );

test('a newcomer gets a Pass, and an address gives nobody else’s away', async () => {
  const { code, ...rest } = await claim({ name: ' Sam  Lee ', email: 'SAM@example.com ' });
  assert.deepEqual(rest, { status: 200, success: true, displayName: 'Sam Lee' });
  // Three Passes to try: a removed one that keeps its address, Kim's, and Ana's, which is adopted
  // without an address.
  const removed = newPass('old');
  changePass(passWithCode(removed)?.id ?? '', { deleted_at: 'then' });
  const kim = newPass('kim');
  const adopted = adoptServerPass({ code: 'AAAAAA', displayName: 'Ana' }).code;
  const before = kept();

  const held = /^That email address already has a Player Pass\. Sign in/;
  const stranger = { deviceId: 'another phone' };
  // In the last case the code is Ana's and the address that of the removed Pass. The decision is
  // not told of a removed holder, so it is `claimPass` itself that has to refuse.
  const refusals: [claimed: object, status: number, message: RegExp][] = [
    [{ email: ' ' }, 400, /enter your email/],
    [{ email: 'sam@example' }, 400, /does not look right/],
    [{ name: '\n' }, 400, /enter your name/],
    [stranger, 409, held],
    [{ ...stranger, email: 'old@example.com' }, 409, held],
    [{ ...stranger, code: kim }, 409, /^That code belongs to a different/],
    [{ ...stranger, code: kim, email: 'new@example.com' }, 409, /^That code is already registered/],
    [{ ...stranger, code: adopted, email: 'old@example.com' }, 409, held],
  ];
  for (const [claimed, status, message] of refusals) {
    const answer = await claim(claimed);
    assert.equal(answer.status, status, JSON.stringify(claimed));
    assert.match(answer.message, message);
  }
  assert.deepEqual(kept(), before, 'a refusal writes nothing');

  // Four ways to be known: by the code in small letters, by the phone of the first claim, by the
  // code of a removed Pass, and by the code of a Pass that has no address yet.
  const theirs: [claimed: object, code: string][] = [
    [{ ...stranger, code: code.toLowerCase(), name: 'Samuel' }, code],
    [{ name: 'Sammy' }, code],
    [{ ...stranger, code: removed, email: 'old@example.com' }, removed],
    [{ ...stranger, code: adopted, email: 'ana@example.com' }, adopted],
  ];
  for (const [claimed, expected] of theirs)
    assert.equal((await claim(claimed)).code, expected, JSON.stringify(claimed));
  // Sam's address is unchanged, and Ana's Pass has taken the one she typed.
  assert.deepEqual(
    ['sam', 'ana'].map((name) => passWithCode(name === 'sam' ? code : adopted)?.email),
    ['sam@example.com', 'ana@example.com'],
  );

  await host.ask('start-digital-game', 'hits');
  // The same phone and address were accepted above as Sammy's. With a phone game on the relay,
  // `isPhoneOf` no longer counts the device id.
  assert.match((await claim({})).message, held, 'on the relay every host is sent the same device id');
  assert.doesNotMatch(JSON.stringify(logged), /@example/);
});

test('who agrees to hear from the business is noted, once it has a name', async () => {
  const granted = () => rows('SELECT * FROM player_consents WHERE granted_at IS NOT NULL').length;
  // This name counts as none: the page is told null, and a ticked box is not recorded.
  run(`UPDATE profiles SET businessName = 'Default Business'`);
  await claim({ consent: true });
  assert.deepEqual([granted(), (await askClaims('/api/claim/context')).businessName], [0, null]);
  run(`UPDATE profiles SET businessName = 'Quiz Co'`);
  await claim({});
  assert.deepEqual([granted(), (await askClaims('/api/claim/context')).businessName], [0, 'Quiz Co']);
  await claim({ consent: true });
  // Sends `consent: false` after a yes. `claimPass` writes consent just when it is true, so the
  // earlier one stands.
  await claim({});
  assert.equal(granted(), 1, 'an empty box withdraws nothing');
});

test('a player who gets a Pass with cards on their phone is counted, and a seat of somebody else stays theirs', async () => {
  await host.ask('start-digital-game', 'hits');
  await seat({ cards: 2 });
  await seat({ cards: 1, passCode: newPass('kim') });
  // Both seats now have the same device id. Just the one without a Pass may go to the newcomer, so
  // 2 cards are counted and not Kim's 1.
  run('UPDATE players SET deviceId = ?', PHONE);
  const { code } = await claim({});
  const id = passWithCode(code)?.id ?? '';
  assert.deepEqual(rows('SELECT cards_played FROM attendance WHERE pass_id = ?', id), [{ cards_played: 2 }]);
  assert.equal(rows('SELECT 1 FROM players WHERE pass_id = ?', id).length, 1);
});

test('a player signs in on the hosted site and comes back to the page that sent them', async () => {
  const context = (page: string) => askClaims(`/api/claim/context?return=${page}`);
  // Takes the return address out of the sign-in link and drops the local origin, whose port may
  // differ from run to run.
  const backTo = async (page: string) =>
    new URL((await context(page)).signInUrl).searchParams.get('return')?.replace(/^http:\/\/localhost:\d+/, '');
  // With a playlist but no phone game there is a round to claim, yet no link to sign in with.
  assert.deepEqual([(await context('claim')).signInUrl, (await context('claim')).roundLive], [null, true]);

  await host.ask('start-digital-game', 'hits');
  const { gameLive, gameCode, passUrl } = await context('claim');
  assert.deepEqual([gameLive, gameCode, passUrl], [true, CODE, `${new URL(sandbox.url).origin}/pass`]);
  // The last two are not pages and lead to the round. `toString` is there because a plain object
  // inherits that name, so a careless lookup would find something.
  const pages = ['claim', 'round', 'round-paper', 'join', 'digital', '//evil', 'toString'];
  const named = `?code=${CODE}`;
  assert.deepEqual(await Promise.all(pages.map(backTo)), [
    `/claim${named}`,
    `/claim/round${named}`,
    `/claim/round?mode=paper&code=${CODE}`,
    `/join${named}`,
    `/digital${named}`,
    `/claim/round${named}`,
    `/claim/round${named}`,
  ]);
});

test('a sign-in token is spent by the account server, and no made-up one costs the host anything', async () => {
  const link = (token: unknown) => askClaims('/api/claim/link', { token, deviceId: PHONE });
  const redeem = '/pass/link/redeem';
  // Sets the fault for this one request. Without a fault the sandbox answers in its own way, which
  // for a made-up token is a 404.
  const told = async (token: unknown, fault?: (typeof sandbox.switches.faults)[string]) => {
    sandbox.switches.faults = { [redeem]: fault };
    const { status, message } = await link(token);
    return `${status} ${message}`;
  };
  assert.match(await told(' '), /^400 That sign-in link was incomplete/);
  assert.match(await told('made up'), /^404 That sign-in link was used before/);
  assert.match(await told('x', { status: 404 }), /^404 That sign-in link has expired/);
  // An answer of 200 without a code is a failure too, because there is no Pass to adopt.
  assert.match(await told('x', { status: 200 }), /^502 /);
  assert.match(await told('x', 'drop'), /^503 Could not reach the Player Pass service/);
  host.pushes.length = 0;
  requests.length = 0;
  for (const status of [401, 403]) assert.match(await told('x', { status }), /^503 The host needs to sign in again/);
  // One request for each of the two statuses. The host's token is still the one that was sent, so
  // `exchange` gives up without a second try.
  assert.deepEqual(paths(), [`POST ${redeem}`, `POST ${redeem}`], 'no session is renewed for it');
  assert.deepEqual(host.pushes, []);
  assert.ok(await host.ask('get-token'), 'the host is still signed in');
  assert.equal(rows('SELECT 1 FROM player_passes').length, 0);

  // Without a token `exchange` refuses before it asks the server.
  await host.ask('clear-token');
  assert.match(await told('x'), /^503 The host needs to sign in again/);
});

test('on a slow line a player signs in with the session that is just being renewed', async (context) => {
  const slow = Promise.withResolvers<void>();
  held['/auth/refresh'] = slow.promise;
  // An hour and a minute later the host's token is due for renewal, and the answer to that is held
  // back.
  mock.timers.enable({ apis: ['Date', DEADLINES], now: Date.now() + 61 * 60_000 });
  context.after(() => {
    delete held['/auth/refresh'];
    mock.timers.reset();
  });
  const answer = askClaims('/api/claim/link', { token: 'made up', deviceId: PHONE });
  await until(() => paths().includes('POST /auth/refresh'), 'the refresh');
  // The wait for the renewal runs out here, and the old token is sent meanwhile.
  mock.timers.tick(2000);
  await until(() => paths().includes('POST /pass/link/redeem'), 'the old token');
  // Now the renewal can finish, and `exchange` tries again with the new token. The answer is about
  // the link and no longer about the host's session, which shows that the second try got through.
  slow.resolve();
  assert.match((await answer).message, /^That sign-in link was used before/);
});

test('a Pass shows what counts, to whoever has its code', async () => {
  const code = newPass('sam');
  const pass_id = passWithCode(code)?.id ?? '';
  const now = { datetime: '2026', created_at: '2026', gig_date: '2026-03-06' };
  const played = (id: string, cards_played: number, voided_at?: string) =>
    insertRow('attendance', { id, pass_id, cards_played, voided_at, ...now });
  // Two games with 2 and 3 cards count as 2 games and 5 cards; the third, with 4, is voided and
  // adds to neither.
  played('a', 2);
  played('b', 3);
  played('c', 4, 'then');
  insertRow('wins', { id: 'win', pass_id, ...now });
  for (const [badge, awarded_at] of Object.entries({ Regular: '2026-01', Winner: '2026-02' })) {
    insertRow('badges', { id: badge, name: badge, metric: 'games', created_at: '', updated_at: '' });
    insertRow('player_badges', { id: badge, pass_id, badge_id: badge, awarded_at });
  }
  insertRow('badges', {
    id: 'Top',
    name: 'Top',
    metric: 'games',
    rule_type: 'rank',
    rank_limit: 3,
    created_at: '',
    updated_at: '',
  });
  const { badges, standings, ...view } = await askClaims(`/api/pass/${code.toLowerCase()}`);
  const counts = { gamesPlayed: 2, cardsPlayed: 5, wins: 1 };
  assert.deepEqual(view, { status: 200, code, displayName: 'sam', ...counts });
  // The latest award comes first, though Regular was inserted before Winner.
  assert.deepEqual(
    badges.map(({ name }: { name: string }) => name),
    ['Winner', 'Regular'],
  );
  assert.deepEqual(standings, [{ name: 'Top', description: null, icon: 'Award', colour: '84cc16', position: 1 }]);
  // A code nobody has, one that is too short and one that cannot be URL-decoded all get the same
  // answer.
  for (const unknown of ['7K3M9P', 'x', '%E0%A4']) {
    assert.deepEqual(await askClaims(`/api/pass/${unknown}`), { status: 404, message: 'No Pass with that code' });
  }
});

test('after some guesses no code is looked up for a while, the right one neither', async () => {
  const code = newPass('sam');
  // Guesses until the limit answers instead of the lookup. The bound of 120 makes the test fail
  // rather than run on if no limit comes.
  const guess = async () => (await askClaims('/api/pass/7K3M9P')).status;
  // Other looks at Passes may have come before.
  for (let guesses = 0; (await guess()) === 404; guesses += 1) assert.ok(guesses < 120);
  const { status, message } = await askClaims(`/api/pass/${code}`);
  assert.deepEqual([status, message], [429, 'Too many lookups from this connection. Wait a minute and try again.']);
  // The view of the round still answers, so a player can go on claiming while lookups are held up.
  assert.equal((await askClaims(`/api/claim/game-context?code=${code}`)).status, 200);
});
