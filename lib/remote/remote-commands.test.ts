/*
 * Checks the two steps that a press from a phone goes through: parseRemoteCommand turns unknown
 * data into a command or null, and planRemoteCommand picks a plan from the command's action and
 * the facts of the moment. Both work on their arguments alone, so the tests are tables of input
 * and expected output. The planning rows name just the facts that differ from a quiet state, which
 * is merged in beneath them.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { RemoteCommand } from '../common/remote/commands.ts';
import type { RemoteCheck } from '../common/remote/snapshot.ts';
import { NOTICE, parseRemoteCommand, planRemoteCommand, type RemoteFacts, type RemotePlan } from './remote-commands.ts';

test('a command is built anew from what it may say', () => {
  // The comparison is strict, so a key that slips through, such as file or playerId, fails its
  // case. 64 characters and 999,999 are the upper limits and still pass. Only the boolean true
  // sets fullHouse: the text 'true' gives false.
  const cases: [sent: object, command: RemoteCommand][] = [
    [{ action: 'next', file: '/etc/passwd', fullHouse: true }, { action: 'next' }],
    [
      { action: 'check-call', callId: ' a_B-9\n', playerId: 'x' },
      { action: 'check-call', callId: 'a_B-9' },
    ],
    [
      { action: 'play-sound', soundId: 'x'.repeat(64) },
      { action: 'play-sound', soundId: 'x'.repeat(64) },
    ],
    [
      { action: 'check-card', cardNumber: ' 12 ' },
      { action: 'check-card', cardNumber: 12 },
    ],
    [
      { action: 'check-card', cardNumber: 999_999 },
      { action: 'check-card', cardNumber: 999_999 },
    ],
    [
      { action: 'end-check', fullHouse: 'true' },
      { action: 'end-check', fullHouse: false },
    ],
    [
      { action: 'end-check', fullHouse: true },
      { action: 'end-check', fullHouse: true },
    ],
  ];
  for (const [sent, command] of cases) assert.deepEqual(parseRemoteCommand(sent), command);
});

test('everything else is no command', () => {
  // 65 characters are one more than MAX_ID allows. A value that is not a string is read as empty
  // text, so 7 and ['a'] are refused rather than converted.
  const ids = ['x'.repeat(65), 'a b', '../a', '', ' ', 7, null, ['a'], {}];
  // Text must consist of digits, so '1e3' is refused although Number would make 1000 of it. 0 and
  // 1,000,000 lie just outside the range from 1 to MAX_CARD.
  const numbers = ['12a', '', '1e3', '-1', 0, 1_000_000, 3.5, Number.NaN, true, null, [12]];
  // undefined and null must not throw: Object() makes an empty object of them, and its action
  // matches no case.
  const nothing: unknown[] = [
    ...[undefined, null, 'next', 7, [], ['next'], {}, { action: 'quit' }, { action: ['next'] }, { action: 'toString' }],
    ...ids.flatMap((id) => [
      { action: 'check-call', callId: id },
      { action: 'play-sound', soundId: id },
    ]),
    ...numbers.map((cardNumber) => ({ action: 'check-card', cardNumber })),
  ];
  for (const sent of nothing) assert.equal(parseRemoteCommand(sent), null, JSON.stringify(sent));
});

/**
 * Facts to spread into a row while a check is up. A busy paper check leaves digitalBusy false, and
 * that is why clear-calls still goes through beside it.
 */
const check = (kind: RemoteCheck['kind'], busy = false) => ({
  shown: {
    kind,
    busy,
    pending: false,
    isWin: false,
    playerName: '',
    cardNumber: 1,
    cards: [],
    unseen: false,
    error: null,
  },
  anyCheck: true,
  digitalBusy: busy && kind === 'digital',
});
const quiet: RemoteFacts = {
  shown: null,
  anyCheck: false,
  callsWindow: 'none',
  playGame: false,
  heldWaiting: false,
  digitalBusy: false,
};
const ready = { callsWindow: 'ready', playGame: true } as const;
const refused = (message: string): RemotePlan => ({ do: 'notice', message });

/**
 * Where two refusals could apply, the check on screen is tested before the held one. 'next' is
 * sent although a verdict is up, because only the three actions that start a check look at
 * anyCheck. A digital verdict goes to the calls window when that is ready, and otherwise is
 * cleared in the core.
 */
const plans: [press: string, when: string, facts: Partial<RemoteFacts>, plan: RemotePlan][] = [
  ['check-call', 'the window has its list', ready, { do: 'send', to: 'calls' }],
  ['check-call', 'there is no window', {}, { do: 'hold', open: true }],
  ['check-call', 'the window loads', { callsWindow: 'loading' }, { do: 'hold', open: false }],
  ['check-call', 'a Check is held', { callsWindow: 'loading', heldWaiting: true }, refused(NOTICE.heldWaiting)],
  ['check-call', 'a verdict is up', { ...ready, ...check('paper') }, refused(NOTICE.checkShowing)],
  ['check-card', 'a call is checked', { ...ready, ...check('digital', true) }, refused(NOTICE.checkShowing)],
  ['check-card', 'a Check is held', { ...ready, heldWaiting: true }, refused(NOTICE.heldWaiting)],
  ['checkbingo', 'a verdict is up', { ...ready, ...check('digital') }, refused(NOTICE.checkShowing)],
  ['check-card', 'nothing is checked', ready, { do: 'send', to: 'main' }],
  ['clear-calls', 'a call is checked', { ...ready, ...check('digital', true) }, refused(NOTICE.checkRunning)],
  ['clear-calls', 'a card is checked', { ...ready, ...check('paper', true) }, { do: 'send', to: 'calls' }],
  ['clear-calls', 'there is no window', { playGame: true }, { do: 'clear-calls' }],
  ['clear-calls', 'the window loads', { callsWindow: 'loading' }, { do: 'clear-calls' }],
  ['end-check', 'nothing is up', ready, { do: 'resync' }],
  ['end-check', 'the check still runs', { ...ready, ...check('paper', true) }, { do: 'resync' }],
  ['end-check', 'a call has its verdict', { ...ready, ...check('digital') }, { do: 'send', to: 'calls' }],
  ['end-check', 'its window loads', { playGame: true, ...check('digital') }, { do: 'clear-check', kind: 'digital' }],
  ['end-check', 'a card has its verdict', { ...ready, ...check('paper') }, { do: 'send', to: 'main' }],
  ['end-check', 'Play Game is left', { ...check('paper') }, { do: 'clear-check', kind: 'paper' }],
  ['next', 'a verdict is up', { playGame: true, ...check('paper') }, { do: 'send', to: 'main' }],
  ['play-sound', 'Play Game is left', { callsWindow: 'ready' }, refused(NOTICE.playGame)],
];

for (const [action, when, facts, plan] of plans) {
  test(`${action} when ${when}`, () => {
    // The cast lets one object carry the fields of several commands; the plan depends on the
    // action alone.
    const command = { action, callId: 'c', soundId: 's', cardNumber: 1, fullHouse: false } as RemoteCommand;
    assert.deepEqual(planRemoteCommand(command, { ...quiet, ...facts }), plan);
  });
}
