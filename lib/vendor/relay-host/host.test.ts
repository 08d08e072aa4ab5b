/*
 * Drives a relay host against a scripted relay, where the test decides when a connection stands,
 * breaks or gets an answer. Time is mocked too, so ten minutes without a relay pass at once. The
 * tests compare what the relay heard, the status the host reported and how its promises settled.
 * Steps follow the protocol: a connection first, then the answer to open, or to reclaim after a
 * break, and only then the game's own messages.
 */
import assert from 'node:assert/strict';
import { afterEach, beforeEach, mock, test } from 'node:test';
import { pass, type ScriptedRelay, scriptedRelay, settle } from '../../../test/support/scripted-relay.ts';
import { AwayQueue } from './away-queue.ts';

const GAME = { code: 'AB12', receipt: 'proof' };
const GONE = { code: 'AB12', reason: 'gone' };

// The mocks have to stand before a host is made, or its timers would run on real time and pass
// could not move them.
beforeEach(() => mock.timers.enable({ apis: ['setTimeout', 'setInterval', 'Date'], now: 1_000_000 }));
afterEach(() => mock.timers.reset());

const openGame = async (options?: Parameters<typeof scriptedRelay>[0]) => {
  const relay = scriptedRelay(options);
  // Not awaited yet: it settles only once the relay has answered, which happens further down.
  const opened = relay.host.open({ passesEnabled: false });
  await relay.connects();
  await relay.answers('open', GAME);
  assert.deepEqual(await opened, GAME);
  return relay;
};

/** Drops the connection, brings it back and lets the relay answer the reclaim. */
const comeBack = async (relay: ScriptedRelay, answer: unknown = { ok: true, sids: [] }) => {
  await relay.drops();
  await relay.connects();
  return relay.answers('reclaim', answer);
};

test('an open that fails says why', async () => {
  // A known error gets a sentence for the host, an unknown one serves as both message and code,
  // and an answer without either becomes 'refused'.
  const refusals: [answer: object, message: RegExp, code: string][] = [
    [
      { error: 'already-open' },
      /^This app already has a game open\. Stop it before starting another\.$/,
      'already-open',
    ],
    [{ error: 'something new' }, /^something new$/, 'something new'],
    [{}, /^The relay refused to open a game$/, 'refused'],
  ];
  for (const [answer, message, code] of refusals) {
    const relay = scriptedRelay();
    // The expectation is set up before the relay answers, so the rejection already has a handler
    // when it comes.
    const opened = assert.rejects(relay.host.open(), { message, code });
    await relay.connects();
    await relay.answers('open', answer);
    await opened;
    await assert.rejects(relay.host.open(), /^Error: This relay host has finished; create a new one$/);
  }

  const silent = scriptedRelay({ getTicket: () => new Promise(() => {}) });
  const opened = assert.rejects(
    silent.host.open(),
    /^Error: Could not reach the game relay \(the ticket request timed out\)$/,
  );
  await assert.rejects(silent.host.open(), /^Error: This relay host is already open$/);
  const auth = silent.auth();
  // This is TICKET_TIMEOUT_MS. The attempt then goes out with the protocol alone, and the final
  // error names the late ticket instead of the relay's refusal.
  await pass(10_000);
  assert.deepEqual(await auth, { protocol: 1 });
  await silent.refuses('no ticket, no game');
  await pass(10_000);
  await opened;

  const closed = scriptedRelay();
  const never = assert.rejects(closed.host.open(), /^Error: The relay host was closed before the game opened$/);
  // Ending before the game is open delivers nothing, hence false, and also rejects the open that
  // still waits.
  assert.equal(await closed.host.end('game-over'), false);
  await never;
});

test('a ticket that comes late is not given to the next connection', async () => {
  const tickets: ((ticket: string) => void)[] = [];
  const relay = scriptedRelay({ getTicket: () => new Promise((resolve) => tickets.push(resolve)) });
  relay.host.open().catch(() => {});
  const given: unknown[] = [];
  relay.auth().then((auth) => given.push(auth));
  relay.auth().then((auth) => given.push(auth));
  // The second attempt has begun by now, so the first finds that its number is no longer the
  // current one and gives its ticket to nobody.
  tickets[0]?.('old');
  await settle();
  assert.deepEqual(given, []);
  tickets[1]?.('new');
  await settle();
  assert.deepEqual(given, [{ ticket: 'new', protocol: 1 }]);
  relay.host.close();
});

test('what is said while the relay is away leaves in order after the game is back, settings as they are by then', async () => {
  const relay = await openGame();
  const { host } = relay;
  await relay.drops();
  host.ns.emit('song', 1);
  host.setMeta({ passesEnabled: true });
  host.ns.to('seat').emit('song', 2);
  host.setMeta({ passesEnabled: false });
  assert.deepEqual(relay.names(), []);
  await relay.connects();
  host.ns.in('seat').socketsLeave('seat');
  // The connection stands but the game is not reclaimed yet, so the new message is held behind the
  // older ones.
  assert.deepEqual(relay.names(), ['reclaim']);

  // The reclaim was never answered. What is held has to outlast this second break as well.
  await relay.drops();
  await relay.connects();
  await relay.answers('reclaim', { ok: true, sids: [] });
  const heard = relay.heard().map(({ name, payload }) => [name, payload]);
  // Two changes of settings leave one message, at the place of the later one, because hold removes
  // the earlier before adding it.
  assert.deepEqual(heard, [
    ['emit', { target: { all: true }, event: 'song', args: [1] }],
    ['emit', { target: { room: 'seat' }, event: 'song', args: [2] }],
    ['meta', { meta: { passesEnabled: false } }],
    ['roomLeaveAll', { target: { room: 'seat' }, room: 'seat' }],
  ]);
  assert.deepEqual(relay.status, [['online'], ['offline'], ['online']]);
  host.close();
});

test('what was said into a connection that had died is said again, once the relay has proved that it lived until then', async () => {
  const relay = await openGame();
  const { host } = relay;
  const song = (number: number) => ['emit', { target: { all: true }, event: 'song', args: [number] }];
  const said = () => relay.heard().flatMap(({ name, payload }) => (name === 'hb' ? [] : [[name, payload]]));
  host.ns.emit('song', 1);
  await pass(5000);
  host.ns.emit('song', 2);
  // The answer proves that what was said before this heartbeat arrived. Song 2 came after it, so
  // it stays unproved and is said again after the break.
  await relay.answers('hb');
  assert.deepEqual(said(), [song(1), song(2)]);
  await relay.drops();
  host.ns.emit('song', 3);
  // A reclaim proves nothing about the messages sent after it, so the same two songs go out a
  // second time.
  for (const _twice of [1, 2]) {
    await relay.connects();
    await relay.answers('reclaim', { ok: true, sids: [] });
    assert.deepEqual(said(), [song(2), song(3)]);
    await relay.drops();
  }
  host.close();
});

test('what waits is bounded in number and in size', () => {
  const queue = new AwayQueue();
  const say = (text: string) => queue.hold(['emit', { target: { all: true }, event: text, args: [] }]);
  const left = () => [...queue.take()].length;
  for (let count = 0; count < 501; count += 1) say('x');
  assert.equal(left(), 500);
  // This leaves under 400,000 of the 8,388,608 allowed: the next million is dropped, yet a short
  // message after it still gets in.
  say('x'.repeat(8_000_000));
  say('x'.repeat(1_000_000));
  say('still fits');
  assert.equal(left(), 2);
  say('x'.repeat(8_000_000));
  queue.hold(['meta'], 300_000);
  // Both settings together would pass the limit. The second fits only because the first is taken
  // out, and its size subtracted, beforehand.
  queue.hold(['meta'], 300_000);
  assert.equal(left(), 2, 'what the first settings took is free again');
});

test('a connection that only looks open is replaced, unless a picture holds it up', async () => {
  const relay = await openGame();
  await pass(5000);
  await relay.answers('hb');
  // One millisecond short of 15 seconds since the last answered heartbeat; the next one brings the
  // replacement.
  await pass(14_999);
  assert.deepEqual(relay.status, [['online']]);
  await pass(1);
  assert.deepEqual([relay.status.at(-1), relay.attempts()], [['offline'], 2]);

  await relay.connects();
  await relay.answers('reclaim', { ok: true, sids: [] });
  relay.host.setMeta({ logo: { contentType: 'image/png', data: new Uint8Array(9) } });
  // A picture on its way stretches the limit without lifting it: still online after 55 seconds,
  // offline by 70.
  await pass(55_000);
  assert.deepEqual(relay.status.at(-1), ['online']);
  await pass(15_000);
  assert.deepEqual(relay.status.at(-1), ['offline']);
  relay.host.close();
});

test('a game is given up only when the relay has done so, or after ten minutes without it', async () => {
  const relay = await openGame();
  // Neither an error nor ten seconds of silence means that the game is gone, so its code is kept.
  // Only `ok: false` settles that.
  for (const answer of [{ error: 'failed' }, undefined]) {
    await relay.drops();
    await relay.connects();
    if (answer) await relay.answers('reclaim', answer);
    else await pass(10_000);
    assert.equal(relay.host.code, 'AB12');
  }
  assert.deepEqual(relay.status, [['online'], ['offline']]);
  await pass(5000);
  await relay.connects();
  await relay.answers('reclaim', { ok: false });
  assert.deepEqual(relay.status.at(-1), ['lost', GONE]);
  assert.equal(relay.host.code, null);

  const away = await openGame();
  await away.drops();
  await pass(600_000);
  assert.equal(away.status.length, 2);
  await pass(5000);
  assert.deepEqual(away.status.at(-1), ['lost', { ...GONE, reason: 'unreachable' }]);

  for (const [said, told] of [
    [['superseded'], ['lost', { ...GONE, reason: 'superseded' }]],
    [
      ['ended', { reason: 'ttl' }],
      ['ended', { ...GONE, reason: 'ttl' }],
    ],
  ] as const) {
    const taken = await openGame();
    await taken.says(said[0], said[1]);
    assert.deepEqual(taken.status.at(-1), told);
    // Both messages are final: a minute later there is still just the first attempt to connect.
    await pass(60_000);
    assert.equal(taken.attempts(), 1);
  }
});

test('a relay that refuses is asked again, with longer and longer pauses', async () => {
  const relay = await openGame();
  // After this reason the Socket.IO client does not reconnect by itself, so the attempts that
  // follow come from the host's own timer.
  await relay.drops('io server disconnect');
  // The pause doubles from 500 and is capped at 5000, where the fifth would have been 8000.
  for (const pause of [500, 1000, 2000, 4000, 5000, 5000]) {
    const before = relay.attempts();
    await pass(pause - 1);
    assert.equal(relay.attempts(), before);
    await pass(1);
    assert.equal(relay.attempts(), before + 1);
    await relay.refuses('not now');
  }
  relay.host.close();
  await pass(60_000);
  // The first connection and six retries. Closing cancels the one that the last refusal had set
  // up.
  assert.equal(relay.attempts(), 7);
});

test('an end is told once, and goes on by itself when it cannot be delivered at once', async () => {
  const relay = await openGame();
  const ended = relay.host.end('game-over', { message: 'bye' });
  assert.equal(await relay.host.end('game-over'), false);
  // Closing right after an end does not cut it off: the relay still gets it and the first call
  // still gives true.
  relay.host.close();
  assert.deepEqual(await relay.answers('end', { ok: true }), { event: 'game-over', args: [{ message: 'bye' }] });
  assert.equal(await ended, true);
  assert.equal(await relay.host.end(), false);

  const away = await openGame();
  await away.drops();
  away.host.ns.emit('song', 1);
  // False means not delivered yet, not given up: the end waits behind song 1 and leaves after the
  // reclaim. Song 2, said after the end, is dropped.
  assert.equal(await away.host.end(), false);
  away.host.ns.emit('song', 2);
  await pass(29_999);
  await away.connects();
  await away.answers('reclaim', { ok: true, sids: [] });
  assert.deepEqual(away.names(), ['emit', 'end']);
  await pass(1);
  assert.deepEqual(away.status, [['online'], ['offline']]);
  assert.equal(away.host.code, null);

  const endedByRelay = await openGame();
  const last = endedByRelay.host.end('game-over');
  await endedByRelay.says('ended', { reason: 'ttl' });
  // The relay ended the game before answering, which counts as delivered. No 'ended' status
  // follows, as the host had asked for the end itself.
  assert.equal(await last, true);
  assert.deepEqual(endedByRelay.status, [['online']]);
});

test('phones are those of a Socket.IO namespace, and only those who left while the host was away are told to have left', async () => {
  const relay = await openGame();
  const { ns } = relay.host;
  const news: unknown[] = [];
  ns.on('connection', (phone) => {
    news.push(['connection', phone.id]);
    phone.on('disconnect', (reason) => news.push([phone.id, reason]));
    phone.on('ask', (...values) => {
      const answer = values.pop() as (...values: unknown[]) => void;
      answer(...values, 'heard');
    });
  });
  await relay.says('connection', { sid: 'a' });
  await relay.says('connection', { sid: 'a' });
  await relay.says('connection', { sid: 'b' });
  // Phone a is missing from the list and departs, b stays without any news, and c arrives.
  // Departures are told before arrivals.
  await comeBack(relay, { ok: true, sids: ['b', 'c'] });
  assert.deepEqual(news, [
    ['connection', 'a'],
    ['connection', 'b'],
    ['a', 'transport close'],
    ['connection', 'c'],
  ]);

  const answers: unknown[] = [];
  const answer = (values: unknown) => answers.push(values);
  await relay.says('event', { sid: 'b', event: 'ask', args: [1, 2] }, answer);
  // An 'error' without a listener would make the EventEmitter throw, and 'disconnect' would pass
  // for a real departure. These and the name that is no string are ignored, without an answer.
  for (const event of ['error', 'disconnect', 7]) await relay.says('event', { sid: 'b', event, args: [] }, answer);
  await relay.says('event', { sid: 'gone', event: 'ask', args: [] }, answer);
  // Arguments that are no array count as none, so the listener gets only the answer function.
  await relay.says('event', { sid: 'b', event: 'ask', args: 'none' }, answer);
  assert.deepEqual(answers, [[1, 2, 'heard'], ['heard']]);
  assert.throws(() => ns.emit('connect'), /^Error: "connect" is a reserved event name$/);

  relay.heard();
  const phone = ns.sockets.get('b');
  phone?.join('room');
  phone?.disconnect();
  assert.deepEqual(
    relay.heard().map(({ name, payload }) => [name, payload]),
    [
      ['join', { sid: 'b', room: 'room' }],
      ['kick', { target: { sid: 'b' } }],
    ],
  );
  // Disconnecting only asks the relay to act. The phone stays in the map until its departure is
  // told, so b is still counted beside c.
  assert.equal(ns.sockets.size, 2);
  relay.host.close();
  assert.deepEqual(news.slice(4), [
    ['b', 'server namespace disconnect'],
    ['c', 'server namespace disconnect'],
  ]);
});
