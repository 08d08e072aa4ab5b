/*
 * Runs the relay against real clients: hosts made by `createRelayHost`, phones over Socket.IO and
 * plain web requests. Each test starts its own relay through `openRelay`, opens games with
 * `openGame`, then turns `relay.switches` to disturb the hosts' network and checks what both sides
 * were told. Much of this arrives asynchronously, so a test waits with `until` or `hears` before
 * it asserts or changes the next switch. The folder of pages is shared by all tests.
 */
import assert from 'node:assert/strict';
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { after, mock, type TestContext, test } from 'node:test';
import { io } from 'socket.io-client';
import { GAME_OVER_EVENT } from '../../lib/common/relay/phones.ts';
import { pictureVersion } from '../../lib/themes/phone-pictures.ts';
import { createRelayHost, type GameMeta, type RelayHostOptions } from '../../lib/vendor/relay-host/index.ts';
import { openPhone } from '../../test/support/phone.ts';
import { until } from '../../test/support/until.ts';
import { type RelayOptions, startRelay } from './index.ts';

/**
 * It stays empty until the last test writes its pages into it.
 */
const pages = mkdtempSync(join(tmpdir(), 'tavelo-bingo-pages-'));
after(() => rmSync(pages, { recursive: true }));

/**
 * No port is given, so the relay takes a free one. The cleanup hangs on the test's context and so
 * runs after a failed test too.
 */
const openRelay = async (context: TestContext, clocks?: RelayOptions['clocks']) => {
  const relay = await startRelay({ pages, clocks });
  context.after(relay.close);

  const openGame = async (options: Partial<RelayHostOptions> & { machine?: string; meta?: GameMeta } = {}) => {
    const { machine = 'laptop', meta = {}, ...rest } = options;
    // A function and not one ticket, because the relay forgets a ticket once it is spent: a host
    // that connects again needs a fresh one.
    const getTicket = () => relay.issueTicket({ account: 'Robin', machine });
    // The short heartbeat makes a host notice a loss quickly. `rest` comes last, so a test can set
    // its own.
    const host = createRelayHost({ url: relay.url, getTicket, heartbeatMs: 50, ...rest });
    context.after(() => host.close());
    // Keeps what the host reports in order, as in `online`, `offline`, `lost: gone`. The listeners
    // stand before `open`, so the first `online` is recorded too.
    const status: string[] = [];
    for (const event of ['online', 'offline'] as const) host.on(event, () => status.push(event));
    for (const event of ['lost', 'ended'] as const) host.on(event, ({ reason }) => status.push(`${event}: ${reason}`));
    const { code } = await host.open({ endEvent: GAME_OVER_EVENT, ...meta });
    return { host, code, status };
  };
  return { relay, openGame };
};

test('phones stay through an outage of their host, and hear what was said meanwhile in order', async (context) => {
  const { relay, openGame } = await openRelay(context);
  const { host, code, status } = await openGame();
  const arrived: string[] = [];
  host.ns.on('connection', (phone) => {
    arrived.push(phone.id);
    phone.join('seats');
  });
  const phones = [1, 2, 3].map(() => openPhone(relay.url, code));
  await until(() => arrived.length === 3, 'the phones');

  // The switch comes before the drop: with the network still well, the host would be back at once
  // and there would be no outage.
  relay.switches.hosts = 'cut';
  relay.dropHosts();
  await until(() => status.at(-1) === 'offline', 'the loss');
  // The host is offline for all fifty, so they can only arrive if it keeps them and sends them on
  // its return.
  for (let song = 1; song <= 50; song += 1) host.ns.to('seats').emit('song', song);
  // One phone leaves and another comes while no host can be told. The host has to learn of both
  // when it is back.
  phones[2]?.socket.close();
  await phones[0]?.hears('relay:host-status');
  const late = openPhone(relay.url, code);
  // A new phone is told the status only when the game has no host, so hearing it proves that this
  // one joined during the outage.
  await late.hears('relay:host-status');
  relay.switches.hosts = 'well';
  await until(() => arrived.length === 4, 'the phone that came meanwhile');

  // Goes to all phones behind the songs. A phone that has heard it has heard whatever came before,
  // so the lists can be compared without a further wait.
  host.ns.emit('after');
  const songs = Array.from({ length: 50 }, (_, index) => index + 1);
  for (const phone of phones.slice(0, 2)) {
    await phone.hears('after');
    assert.deepEqual(phone.told('song'), songs);
    assert.deepEqual(phone.told('relay:host-status'), [{ online: false }, { online: true }]);
    assert.deepEqual(phone.told('relay:game'), [{ owner: 'Robin' }]);
  }
  // Three at first, less the one that left, plus the late one.
  assert.equal(host.ns.sockets.size, 3);
});

test('a host whose connection has died unnoticed says again what went nowhere', async (context) => {
  const { relay, openGame } = await openRelay(context);
  const { host, code } = await openGame({ heartbeatTimeoutMs: 200 });
  const phone = openPhone(relay.url, code);
  await until(() => host.ns.sockets.size, 'the phone');
  relay.switches.hosts = 'silent';
  // The song below is said while the relay carries nothing. The unanswered heartbeat then takes
  // the host offline, and only now may the network recover, so the song has to be said again.
  host.on('offline', () => {
    relay.switches.hosts = 'well';
  });
  for (const there of host.ns.sockets.values()) there.join('seat');
  host.ns.to('seat').emit('song', 'in the seat');
  await phone.hears('song');
});

test('a laptop that wakes up loses nothing of what it says before it notices that its connection is gone', async (context) => {
  const { relay, openGame } = await openRelay(context);
  // With a heartbeat once a minute, none falls within the test, so it cannot be what discovers the
  // dead connection.
  const { host, code, status } = await openGame({ heartbeatMs: 60_000 });
  const phone = openPhone(relay.url, code);
  await phone.hears('relay:game');
  // Only the clock jumps, by half an hour; timers keep running as before. To the host this looks
  // like a sleep from which it has just woken.
  mock.timers.enable({ apis: ['Date'], now: Date.now() + 30 * 60_000 });
  context.after(() => mock.timers.reset());
  host.ns.emit('song', 'first after the break');
  await phone.hears('song');
  // Speaking made the host connect anew, and the song below must have come once, neither lost nor
  // doubled.
  assert.deepEqual(status, ['online', 'offline', 'online']);
  assert.deepEqual(phone.told('song'), ['first after the break']);
});

test('an account has one game: another ends it, and the same machine takes it over', async (context) => {
  const { relay, openGame } = await openRelay(context);
  const first = await openGame();
  const phone = openPhone(relay.url, first.code);
  await phone.hears('relay:game');
  const second = await openGame({ machine: 'another laptop' });
  await until(() => first.status.at(-1) === 'ended: replaced', 'the end');
  await phone.hears('game-over');
  await until(() => !phone.socket.connected, 'the release of the phone');
  // The relay keeps ended games under their codes, so this phone is refused with `ended` and not
  // with `no-game`.
  phone.socket.connect();
  await phone.hears('connect_error');
  // Six letters, where the relay gives out codes of four, so this can never be a real game.
  const stranger = openPhone(relay.url, 'NOGAME');
  await stranger.hears('connect_error');
  assert.deepEqual(
    [phone.told('connect_error'), stranger.told('connect_error')],
    [[{ code: 'ended' }], [{ code: 'no-game' }]],
  );
  relay.games.get(second.code)?.endWithoutHost('ttl');
  await until(() => second.status.at(-1) === 'ended: ttl', 'the longest game');

  const third = await openGame();
  const ticket = relay.issueTicket({ account: 'Robin', machine: 'laptop' });
  // A bare client in place of `createRelayHost`, so that the same ticket can be presented twice.
  // `forceNew` keeps the two connections apart.
  const connect = () => {
    const copy = io(`${relay.url}/host`, { forceNew: true, auth: { ticket, protocol: 1 } });
    context.after(() => copy.close());
    return copy;
  };
  // The ticket names the account and machine of the third game, so the reclaim succeeds. No phone
  // has joined, hence the empty `sids`.
  assert.deepEqual(await connect().emitWithAck('reclaim', { code: third.code, meta: {} }), { ok: true, sids: [] });
  await until(() => third.status.at(-1) === 'lost: superseded', 'the other copy');
  const refused = new Promise<Error>((resolve) => connect().once('connect_error', resolve));
  assert.match((await refused).message, /ticket/, 'it was good for one connection');
});

test('a host that stays away, or silent, costs its phones the game only after the relay has held it', async (context) => {
  // Both clocks are cut to 300 milliseconds, so that the test can sit through them.
  const { relay, openGame } = await openRelay(context, { hostSilence: 300, hold: 300 });
  const { code, status } = await openGame();
  const phone = openPhone(relay.url, code);
  await phone.hears('relay:game');
  // Silent leaves the connection standing, so the phone hears of the loss only through the relay's
  // limit on silence. The cut that follows keeps the host from returning while the game is held.
  relay.switches.hosts = 'silent';
  await phone.hears('relay:host-status');
  relay.switches.hosts = 'cut';
  await phone.hears('game-over');
  relay.switches.hosts = 'well';
  await until(() => status.at(-1) === 'lost: gone', 'the loss');
});

test('phones get their pages, the pictures of their game and its answers', async (context) => {
  mkdirSync(join(pages, 'claim'), { recursive: true });
  writeFileSync(join(pages, 'digital.html'), 'the player page');
  writeFileSync(join(pages, 'claim/round.html'), 'the round page');
  const { relay, openGame } = await openRelay(context);
  const logo = { contentType: 'image/png', data: Buffer.from('logo') };
  const { host, code } = await openGame({
    meta: { logo },
    onHttp: ({ method, path, query, body }) => ({ status: 201, body: JSON.stringify([method, path, query, body]) }),
  });
  const ask = async (path: string, options: RequestInit = {}) => {
    // Redirects are not followed, so that their status and target can be compared. Other answers
    // give their text in the same place.
    const response = await fetch(`${relay.url}${path}`, { redirect: 'manual', ...options });
    return [response.status, response.headers.get('location') ?? (await response.text())];
  };
  const found = await ask(`/digital?code=${code}`);
  assert.deepEqual(found, [200, 'the player page']);
  // `fetch` itself resolves the first path to `/package.json` before sending. The second keeps its
  // encoded slashes and reaches the relay as written.
  for (const path of ['/../package.json', '/..%2f..%2fpackage.json', '/.built-from', '/nothing']) {
    assert.equal((await ask(path))[0], 404, path);
  }
  const round = `/claim/round?code=${code}`;
  assert.deepEqual(await ask(round), [302, `/digital?code=${code}`]);
  // The new meta travels to the relay on its own time, so the page is asked for until the redirect
  // stops.
  host.setMeta({ logo, passesEnabled: true });
  await until(async () => (await ask(round))[0] === 200, 'the pages of Player Passes');

  const version = pictureVersion(logo.data);
  const named = `/logo?code=${code}&v=${version}`;
  assert.deepEqual(await ask(named), [200, 'logo']);
  assert.deepEqual(await ask(named, { headers: { 'If-None-Match': `"${version}"` } }), [304, '']);
  // A version that is not the current one finds nothing, while a logo asked for without a version
  // is whatever it is now.
  assert.equal((await ask(`/logo?code=${code}&v=another`))[0], 404);
  assert.deepEqual(await ask(`/logo?code=${code}`), [200, 'logo']);

  const headers = { 'x-game-code': code, 'content-type': 'application/json' };
  // Here `code` in the query is the Pass, and the header alone names the game.
  const claim = await ask('/api/claim?code=PASS', { method: 'POST', headers, body: '{"a":1}' });
  // Query values reach the host as lists, since a name may occur more than once, and the JSON body
  // arrives parsed.
  assert.deepEqual(claim, [201, JSON.stringify(['POST', '/api/claim', { code: ['PASS'] }, { a: 1 }])]);
  assert.equal((await ask(`/api/pass/PASS`))[0], 404, 'nothing names a game');

  const led = await fetch(`${relay.url}${round}`);
  // Node's `fetch` keeps no cookies, so the test carries `game=` and the code over by hand,
  // without the attributes behind the first semicolon.
  const [cookie = ''] = led.headers.getSetCookie();
  const kept = { cookie: cookie.split(';')[0] ?? '' };
  assert.deepEqual(await ask('/claim/round', { headers: kept }), [200, 'the round page'], 'links name no game');
  // `PASS1` in the header belongs to no game, so the relay falls back on the cookie. A GET has no
  // body, which becomes null in the host's JSON.
  const pass = await ask('/api/pass/PASS1', { headers: { ...kept, 'x-game-code': 'PASS1' } });
  assert.deepEqual(pass, [201, JSON.stringify(['GET', '/api/pass/PASS1', {}, null])]);
  assert.match(String((await ask('/transport.js', { headers: kept }))[1]), /CheckOwner\("Robin"\);\n$/);
});
