/*
 * Plays phones against a running remote, over real sockets and plain HTTP requests, to pin down
 * who gets in and what the others hear. Each test gets a run of its own, with a new PIN and
 * session, and the variable remote always holds the current one. Most tests send sign-ins through
 * signIn and compare the whole answers, along with the count of wrong PINs that the laptop was
 * told.
 */
import assert from 'node:assert/strict';
import { get, type IncomingMessage } from 'node:http';
import { text } from 'node:stream/consumers';
import { afterEach, beforeEach, type TestContext, test } from 'node:test';
import { openTestDatabase } from '../../test/support/database.ts';
import { toldTo } from '../../test/support/desktop.ts';
import { openPhone } from '../../test/support/phone.ts';
import { openRemote, say, startRemote, wrongPins } from '../../test/support/remote-night.ts';
import { until } from '../../test/support/until.ts';

openTestDatabase();
let remote = await startRemote();
beforeEach(async () => {
  // The stop comes first because a start during a run changes nothing: without it the first test
  // would go on with the run started above.
  await say('index', 'stop-remote-control');
  remote = await startRemote();
});
afterEach(() => say('index', 'stop-remote-control'));

/** What the laptop says to each sign-in, one after the other on one connection. */
const signIn = async (...tries: unknown[]) => {
  const phone = openPhone(remote.address, '');
  const answers: unknown[] = [];
  // One at a time: the answer at the same index must be there before the next try goes out, so
  // answers and tries line up.
  for (const [index, data] of tries.entries()) {
    phone.socket.emit('authenticate', data);
    answers.push(await until(() => phone.told('auth-result')[index], 'an answer'));
  }
  return { phone, answers };
};

const wrong = { success: false, locked: false, closed: false };
/**
 * Never the right one: if the PIN happens to be 1234, it gives 1235. A function, as the PIN
 * changes with each run.
 */
const wrongPin = () => ({ pin: remote.pin === '1234' ? '1235' : '1234' });

test('a start gives a PIN and an address, and another start changes nothing', async () => {
  // Drawn from 1000 to 9999, so the first digit is never 0.
  assert.match(remote.pin, /^[1-9]\d{3}$/);
  assert.match(remote.url, /^http:\/\/\d+\.\d+\.\d+\.\d+:\d+$/);
  // The second start returns before it tells the console anything, so the count stays and the
  // first PIN still works.
  const told = toldTo('index', 'remote-info').length;
  await say('index', 'start-remote-control');
  assert.equal(toldTo('index', 'remote-info').length, told);
  const { answers } = await signIn({ pin: remote.pin });
  assert.equal((answers[0] as { success: boolean }).success, true);
});

test('ten guesses lock the door for strangers, and the phone that is in does not notice', async () => {
  const host = await openRemote(remote);
  const [{ pass }] = host.told('auth-result') as [{ pass: string }];
  // Two connections with five guesses each, as the fifth failure ends a connection. The first
  // stranger's last guess is the fifth in all and finds the door open; the second's is the tenth
  // and locks it.
  for (let stranger = 0; stranger < 2; stranger += 1) {
    const { phone, answers } = await signIn(...Array(5).fill(wrongPin()));
    assert.deepEqual(answers.at(-1), { success: false, locked: stranger === 1, closed: false });
    // Hung up on by the laptop, a page does not come back by itself.
    await until(() => phone.socket.disconnected && !phone.socket.active, 'the end of the connection');
  }
  assert.equal(wrongPins(), 10);
  // Even the right PIN is refused now, but a pass is looked at before any PIN, so the phone that
  // has one gets in and is given the same pass back.
  const { answers } = await signIn({ pin: remote.pin }, { pass });
  assert.deepEqual(answers, [
    { success: false, locked: true, closed: false },
    { success: true, pass },
  ]);
  assert.equal(host.socket.connected, true);
});

test('what is no text is no PIN: it counts for its connection alone', async () => {
  // None of these yields a PIN that is a string: the first two become empty objects, the array has
  // no pin, and the last is a number. The guard is never asked, so no wrong PIN is counted. Four
  // tries stay one below the five that end a connection.
  const { answers } = await signIn(undefined, null, [remote.pin], { pin: Number(remote.pin) });
  assert.deepEqual(answers, Array(4).fill(wrong));
  assert.equal(wrongPins(), 0);
});

test('after a stop phones come back by themselves, and learn that they are of an earlier run', async () => {
  const { session } = remote;
  const host = await openRemote(remote);
  const [{ pass }] = host.told('auth-result') as [{ pass: string }];
  await say('index', 'stop-remote-control');
  // Active while disconnected means that the socket will reconnect by itself, unlike after the
  // hang-up that follows five failures.
  await until(() => host.socket.disconnected && host.socket.active, 'a phone that tries again');
  remote = await startRemote();
  assert.notEqual(remote.session, session);
  // The old session is answered as stale before its pass or PIN is looked at, so 1234 is no guess.
  // The second try brings the old pass without a session: it is no longer valid, and without a PIN
  // it fails uncounted.
  const { answers } = await signIn({ pass, pin: '1234', session }, { pass });
  assert.deepEqual(answers, [{ success: false, stale: true }, wrong]);
  assert.equal(wrongPins(), 0);
});

/** Not by fetch, which says by itself which host it means. */
const ask = (path: string, headers: Record<string, string>) =>
  new Promise<{ status?: number; body: string; headers: IncomingMessage['headers'] }>((resolve, reject) =>
    get(remote.address + path, { headers }, async (answer) =>
      resolve({ status: answer.statusCode, body: await text(answer), headers: answer.headers }),
    ).on('error', reject),
  );

test("another site's page gets nothing, whatever its name resolves to", async () => {
  const own = new URL(remote.address).host;
  const shake = '/socket.io/?EIO=4&transport=polling';
  // First a foreign name in Host, as when that name resolves to the laptop; then the right Host
  // with a foreign Origin.
  for (const headers of [{ Host: 'evil.example:4000' }, { Host: own, Origin: 'http://evil.example' }]) {
    const page = await ask('/', headers as Record<string, string>);
    assert.deepEqual([page.status, page.body], [403, 'Open the remote at the address shown on the laptop.']);
    // 403 and not 404: the gate answers before the routes are looked at. The socket handshake
    // below has its own check, allowRequest.
    assert.equal((await ask('/nothing', headers as Record<string, string>)).status, 403);
    assert.equal((await ask(shake, headers as Record<string, string>)).status, 403);
  }
  assert.equal((await ask(shake, { Host: own, Origin: remote.address })).status, 200);
  assert.equal((await ask('/nothing', { Host: own })).status, 404);
  const script = await ask('/remote.js', { Host: own });
  assert.equal(script.headers['cache-control'], 'no-store');
  assert.match(String(script.headers['content-type']), /^text\/javascript/);
});

test('until it has signed in a phone gets nothing, and what it asks for is not done', async (context: TestContext) => {
  const logged = context.mock.method(console, 'log', () => {});
  const phone = openPhone(remote.address, '');
  phone.socket.emit('command', { action: 'next' });
  phone.socket.emit('refresh');
  const host = await openRemote(remote);
  // Goes to the phones that are in. Once the host has heard it, it has been sent out, and the
  // other phone must not have got it.
  await say('index', 'update-remote-status', { currentSong: 'Band - Song' } as never);
  await host.hears('status');
  // A sign-in that fails but is answered. The answer comes after whatever was sent earlier on this
  // connection, so the list below is complete.
  phone.socket.emit('authenticate', {});
  await phone.hears('auth-result');
  assert.deepEqual(
    phone.heard.map(([event]) => event),
    ['auth-result'],
  );
  const [{ pass }] = host.told('auth-result') as [{ pass: string }];
  const lines = JSON.stringify(logged.mock.calls.map((call) => call.arguments));
  // The PIN is searched for with its quotes, as a whole text, since four digits could turn up by
  // chance inside a longer one.
  assert.ok(!lines.includes(pass) && !lines.includes(`"${remote.pin}"`), 'neither PIN nor pass is logged');
});
