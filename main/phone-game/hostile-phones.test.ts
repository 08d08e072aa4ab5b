/*
 * Plays phones that send nonsense, flood the host, guess Pass codes or drop off, and checks that
 * the game stays usable. The phones speak over their connections through `say`, `tell` and `ask`;
 * the outcome is then read from what they hear, from the host's windows or from the `players`
 * rows. Numbers such as 41, 40 and 5 pin limits kept elsewhere in the game, so changing a limit
 * means changing the counts here.
 */
import assert from 'node:assert/strict';
import { mock, test } from 'node:test';
import { generatePlayerCode } from '../../lib/players/player-code.ts';
import { openedWindows } from '../../test/support/desktop.ts';
import { arrive, host, playEveryTest, seat } from '../../test/support/phone-night.ts';
import { CODE } from '../../test/support/socket-phones.ts';
import { until } from '../../test/support/until.ts';
import { insertRow, rows } from '../database/index.ts';

playEveryTest();

/**
 * Some of these convert in surprising ways: `Number([[2]])` is 2, `Number(true)` is 1, and turning
 * `{ toString: 1 }` into text throws a TypeError.
 */
const ODD: unknown[] = [
  undefined,
  null,
  '',
  0,
  -1,
  true,
  [],
  {},
  [[2]],
  { toString: 1 },
  '\u0000',
  'x'.repeat(5000),
  Buffer.of(1),
];
const FIELDS = ['name', 'cards', 'code', 'deviceId', 'passCode', 'protocol', 'playerId', 'gameCode', 'cardNumber'];

test('whatever a phone sends, it is answered where it asks, and the game goes on', async () => {
  mock.method(console, 'error', () => {});
  const player = await seat();
  const good = { code: CODE, gameCode: CODE, playerId: player.playerId, cardNumber: 1, protocol: 2 };
  // Thirteen odd values as the whole message, then the same thirteen in each of nine fields of an
  // otherwise good request: 13 + 9 × 13 = 130 messages.
  const messages = [...ODD, ...FIELDS.flatMap((field) => ODD.map((value) => ({ ...good, [field]: value })))];
  const windows = openedWindows.length;
  for (const message of messages) {
    // The player already holds a seat. `heldSeat` also looks by connection, so a changed device id
    // does not give this phone a second one.
    const heard = [
      ...(await player.say('join-request', message)),
      ...(await player.say('resume-session', message, message)),
    ];
    assert.ok(heard.length, `nobody answered ${JSON.stringify(message)}`);
    const { success, error } = await player.ask('call-bingo', message);
    assert.ok(success === true || typeof error === 'string');
    assert.equal((await player.ask('get-settings', message, message)).protocol, 2);
  }
  assert.ok(openedWindows.length <= windows + 1, 'the calls have their window, and nothing else came up');
  const [first] = await host.ask('get-digital-players');
  assert.deepEqual([first?.name, first?.cards], ['Sam', [1, 2]]);
});

test('one phone that asks without end has one request, and nobody waits for it', async () => {
  const [loud, quiet] = [await arrive(), await arrive()];
  const request = (deviceId: string) => ({ name: 'Sam', cards: 1, code: CODE, deviceId, protocol: 2 });
  // Not awaited one by one, so the requests pile up. Each names another device, so the device id
  // cannot lead back to the first request; the connection can.
  for (let asked = 0; asked < 5000; asked += 1) loud.tell('join-request', request(`${asked}`.repeat(200)));
  await quiet.say('join-request', request('quiet'));
  const devices = rows<{ deviceId: string }>('SELECT deviceId FROM players').map(({ deviceId }) => deviceId.length);
  // Device ids are stored with at most 128 characters here, and `quiet` has 5. `sort` without a
  // comparator compares numbers as text, which puts 128 before 5.
  assert.deepEqual(devices.sort(), [128, 5]);
});

test('who tries out Pass codes gets no further than a few, and not to the seat of a player', async () => {
  const addPass = (code: string) =>
    insertRow('player_passes', { id: code, code, display_name: code, created_at: '', updated_at: '' });
  addPass('AAAAAA');
  const owner = await seat({ passCode: 'AAAAAA' });
  const thief = await arrive();
  const join = (passCode: string) =>
    thief.say('join-request', { name: 'Sam', cards: 1, code: CODE, passCode, protocol: 2 });
  // Five wrong codes come first, and the sixth is the right one. It must be answered like the
  // others, or the answer itself would tell which code exists.
  const guesses = ['BBBBBB', 'CCCCCC', 'DDDDDD', 'EEEEEE', 'FFFFFF', 'AAAAAA'];
  for (const guess of guesses) assert.deepEqual((await join(guess))[0]?.[0], 'request-pending');
  // The one row with a Pass is the owner's. Had the sixth guess counted, `join` would have gone on
  // to attach the Pass to the guessing phone's own seat.
  assert.equal(rows('SELECT 1 FROM players WHERE pass_id IS NOT NULL').length, 1);
  assert.ok(owner);
});

test('a phone that connects anew for every request does not fill the list of the host', async () => {
  const sleeper = await arrive();
  const request = (deviceId: string) => ({ name: 'Sam', cards: 1, code: CODE, deviceId, protocol: 2 });
  await sleeper.say('join-request', request('waits'));
  for (let visit = 0; visit < 60; visit += 1) {
    const phone = await arrive();
    await phone.say('join-request', request(`visit ${visit}`));
    phone.leave();
  }
  const waiting = () => rows<{ deviceId: string }>('SELECT deviceId FROM players ORDER BY rowid');
  // The phone that stayed connected plus 40 of the 60 that left. The oldest row and the newest
  // must both be among them, so connected phones are spared and recent requests survive.
  await until(() => waiting().length === 41, 'the rest to go');
  assert.deepEqual([waiting()[0]?.deviceId, waiting().at(-1)?.deviceId], ['waits', 'visit 59']);
});

test('players who wait for the host keep their place when the whole room loses its network', async (context) => {
  context.after(() => mock.timers.reset());
  // Mocking `Date` alone moves the clock without stopping the real timers. This is the module's
  // `mock`, not the context's, so the test resets it itself.
  mock.timers.enable({ apis: ['Date'], now: Date.now() });
  const ask = async (deviceId: string) => {
    const phone = await arrive();
    await phone.say('join-request', { name: 'Sam', cards: 1, code: CODE, deviceId, protocol: 2 });
    return phone;
  };
  const room = await Promise.all(Array.from({ length: 60 }, (_, player) => ask(`player ${player}`)));
  // The 60 players have now waited ten seconds before they leave, while the later visits leave at
  // once. With 42 visits, two more than the 40 that stay, the trimming has to start and must pick
  // from the hasty ones.
  mock.timers.tick(10_000);
  for (const phone of room) phone.leave();
  for (let visit = 0; visit < 42; visit += 1) (await ask(`visit ${visit}`)).leave();
  const waiting = (like: string) => rows('SELECT 1 FROM players WHERE deviceId LIKE ?', like).length;
  await until(() => waiting('visit %') === 40, 'the hasty ones to go');
  assert.equal(waiting('player %'), 60);
});

test('whoever uses up the guesses of the whole room makes no guest of a regular', async () => {
  insertRow('player_passes', { id: 'pass', code: 'AAAAAA', display_name: 'Ana', created_at: '', updated_at: '' });
  insertRow('player_pass_devices', { pass_id: 'pass', device_id: 'her phone', first_seen_at: '', last_seen_at: '' });
  const join = async (deviceId: string, passCodes: string[]) => {
    const phone = await arrive();
    for (const passCode of passCodes) {
      await phone.say('join-request', { name: 'Sam', cards: 1, code: CODE, deviceId, passCode, protocol: 2 });
    }
    // `null` means a seat without a Pass; `undefined` would mean that no seat was made at all.
    return rows<{ pass: string }>('SELECT pass_id AS pass FROM players WHERE deviceId = ?', deviceId)[0]?.pass;
  };
  const guesses = () => Array.from({ length: 5 }, () => generatePlayerCode());
  // Fifty phones with five guesses each make 250, after which even the right code from an unknown
  // phone gives no Pass. The phone listed in `player_pass_devices` still gets it.
  for (let phone = 0; phone < 50; phone += 1) await join(`thief ${phone}`, guesses());
  assert.equal(await join('another phone', ['AAAAAA']), null);
  assert.equal(await join('her phone', ['AAAAAA']), 'pass');
});
