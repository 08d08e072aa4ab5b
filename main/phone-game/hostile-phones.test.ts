import assert from 'node:assert/strict';
import { mock, test } from 'node:test';
import { openedWindows } from '../../test/support/desktop.ts';
import { host, playEveryTest, seat } from '../../test/support/phone-night.ts';
import { CODE } from '../../test/support/socket-phones.ts';

playEveryTest();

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
  const messages = [...ODD, ...FIELDS.flatMap((field) => ODD.map((value) => ({ ...good, [field]: value })))];
  const windows = openedWindows.length;
  for (const message of messages) {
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
