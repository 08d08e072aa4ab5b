/*
 * Presses Check and other buttons on the host's phones and looks at both ends: what the laptop's
 * pages are sent, and what the phones then show. There are two such pages, 'index' for cards
 * checked on paper and 'bingo-calls' for calls from players' phones. A check goes from dispatched
 * to busy, to a result and to done, and after the press it is the reports from the page, sent here
 * by `report`, that move it on. Phones are told on a later turn, so the tests wait with `shows`
 * and `hearsNotice`.
 */
import assert from 'node:assert/strict';
import { afterEach, beforeEach, type TestContext, test } from 'node:test';
import { setImmediate as nextTurn } from 'node:timers/promises';
import type { RemoteCheckReport } from '../../lib/common/remote/check-report.ts';
import { openedWindows, windowOf } from '../../test/support/desktop.ts';
import { host, playEveryTest, seat, songsOfRow } from '../../test/support/phone-night.ts';
import { listCalls, openRemote, pressesOn, say, startRemote } from '../../test/support/remote-night.ts';
import { registerSounds } from '../sounds/index.ts';

registerSounds();
playEveryTest();
let remote: Awaited<ReturnType<typeof startRemote>>;
// Each test has its own remote, with Play Game open on the laptop. Without that screen a press
// such as 'next' is refused.
beforeEach(async () => {
  remote = await startRemote();
  await say('index', 'remote-play-game', true);
});
afterEach(async () => {
  await say('index', 'remote-play-game', false);
  await say('index', 'stop-remote-control');
});

/** A player whose call waits, with the window open that it opened. */
const callBingo = async (name: string) => {
  // With a single card the player's first card is the one to call with. It is read from the host's
  // own list of players.
  const player = await seat({ name, cards: 1 });
  const [before] = (await host.ask('get-digital-players')).filter(({ playerId }) => playerId === player.playerId);
  const cardNumber = before?.cards[0] ?? 0;
  await player.ask('call-bingo', { playerId: player.playerId, cardNumber, protocol: 2 });
  // Gives work that was put off by a turn its chance before the calls are read.
  await nextTurn();
  const call = (await host.ask('get-bingo-calls')).find(({ playerId }) => playerId === player.playerId);
  assert.ok(call);
  return call;
};

const report = (page: 'index' | 'bingo-calls', state: RemoteCheckReport) => say(page, 'remote-check-state', state);

/** Runs out the timers of this length, as if the time had passed. */
const holdTimers = (context: TestContext, length: number) => {
  // Timers of other lengths go to the real `setTimeout`. A held one gets a real, empty timer back,
  // so that `unref` and `clearTimeout` work on it, but clearing does not take its work off the
  // list. Call this before the press that sets the timer.
  const held: (() => void)[] = [];
  const { setTimeout } = globalThis;
  context.mock.method(globalThis, 'setTimeout', (work: () => void, milliseconds: number) => {
    if (milliseconds !== length) return setTimeout(work, milliseconds);
    held.push(work);
    return setTimeout(() => {}, 0);
  });
  // `splice` empties the list, so a second call runs only the timers set since the first.
  return () => {
    for (const work of held.splice(0)) work();
  };
};

test('a call shows with its verdict, and is checked once, from whichever phone', async () => {
  const [phone, other] = [await openRemote(remote), await openRemote(remote)];
  // The markup in the name has to reach the phone unchanged, as text.
  const call = await callBingo('<b>Ana</b>');
  await listCalls();
  const { callId, playerId, cardNumber } = call;
  await phone.shows(({ calls }) => calls[0]?.verdict?.[0]?.isWin === false, 'the verdict');
  // Playing the songs of the card's first row turns the verdict from no win to a win, without
  // anyone asking for it again.
  for (const song of songsOfRow(cardNumber, 0)) await host.tell('song-played', song);
  await phone.shows(({ calls }) => calls[0]?.verdict?.[0]?.isWin, 'the win');
  assert.equal(phone.bingo().calls[0]?.playerName, '<b>Ana</b>');

  // The first phone does not wait for an answer, so both ask for the same call almost together.
  // Just one press may reach the window. The card check that follows is refused, because a
  // dispatched check already counts as running.
  phone.socket.emit('command', { action: 'check-call', callId });
  await other.press({ action: 'check-call', callId });
  await other.press({ action: 'check-card', cardNumber: 3 });
  assert.deepEqual(pressesOn('bingo-calls'), [{ action: 'check-call', callId, playerId, call }]);
  assert.deepEqual(pressesOn('index'), []);
  await phone.hearsNotice('End the check on screen first.');
  await phone.shows(({ check }) => check?.pending && check.playerName === '<b>Ana</b>', 'the check that begins');

  // Once the page says busy, clearing has to wait. The result ends that state, and the check stays
  // on the phones.
  await report('bingo-calls', { state: 'busy', playerName: '<b>Ana</b>' });
  await phone.press({ action: 'clear-calls' });
  await phone.hearsNotice('Wait for the check to finish first.');
  await report('bingo-calls', { state: 'result', isWin: true, cardNumber, cards: [], playerName: '<b>Ana</b>' });
  await phone.shows(({ check }) => check?.isWin && !check.busy, 'the verdict');
  // The press goes to the page that holds the check. The phones drop the check when that page
  // reports done.
  await phone.press({ action: 'end-check', fullHouse: true });
  assert.deepEqual(pressesOn('bingo-calls').at(-1), { action: 'end-check', fullHouse: true });
  await report('bingo-calls', { state: 'done' });
  await phone.shows(({ check }) => check === null, 'the end of the check');
});

test('Clear & Close is offered while the phones of players show the alert, which goes with the window of the calls', async () => {
  const phone = await openRemote(remote);
  const call = await callBingo('Ana');
  await listCalls();
  // Checking the call takes it off the list, yet `clearOffered` stays true while the window is
  // open or the players' phones show the alert.
  await host.ask('check-bingo', call);
  await phone.shows(({ calls, clearOffered }) => calls.length === 0 && clearOffered, 'the alert alone');
  // Closing the window has to end the alert too, or one half of that condition would keep the
  // button there.
  await windowOf('bingo-calls')?.close();
  await phone.shows(({ clearOffered }) => !clearOffered, 'nothing to clear');
  await callBingo('Ben');
  await phone.shows(({ clearOffered }) => clearOffered, 'the next alert');
  await phone.press({ action: 'clear-calls' });
  await phone.shows(({ calls, clearOffered }) => calls.length === 0 && !clearOffered, 'nothing to clear again');
});

test('a Check waits for the window that opens, through a reload of it, and goes with it', async (context) => {
  const phone = await openRemote(remote);
  const { callId } = await callBingo('Ana');
  await windowOf('bingo-calls')?.close();
  const check = { action: 'check-call', callId } as const;
  const opened = openedWindows.length;
  // The window is closed, so the first press opens it and waits. The second finds a check on its
  // way and must not open another window, which the count below shows.
  await phone.press(check);
  await phone.press(check);
  await phone.hearsNotice('A check is already on its way to the laptop.');
  // A page that loads while the check waits does not lose it. Nothing is sent before the page asks
  // for its calls, which `listCalls` does.
  windowOf('bingo-calls')?.emit('loading');
  assert.deepEqual(pressesOn('bingo-calls'), []);
  await listCalls();
  assert.equal(pressesOn('bingo-calls').length, 1);
  assert.equal(openedWindows.length, opened + 1);
  await phone.shows(({ check }) => check?.pending, 'the check that begins');

  // This time the page had already been sent the check, so loading again ends it, and the phones
  // are free to press once more.
  windowOf('bingo-calls')?.emit('loading');
  await phone.shows(({ check }) => check === null, 'that the check is gone with its page');
  await phone.press(check);
  await windowOf('bingo-calls')?.close();
  // Fifteen seconds is how long a press waits for the window to open, a different limit from the
  // ten seconds for an answer. The window that asks for its calls afterwards must not be sent the
  // press that was given up.
  const runOut = holdTimers(context, 15_000);
  await phone.press(check);
  runOut();
  await phone.hearsNotice('The laptop took too long to open the Bingo Calls window. Tap Check again.');
  await listCalls();
  assert.deepEqual(pressesOn('bingo-calls'), []);

  await host.ask('clear-bingo-calls');
  await phone.press(check);
  await phone.hearsNotice('That call is no longer waiting.');
});

test('a Check that the laptop does not answer leaves the phone after ten seconds; one that runs stays', async (context) => {
  const phone = await openRemote(remote);
  const runOut = holdTimers(context, 10_000);
  await phone.press({ action: 'check-card', cardNumber: 7 });
  assert.deepEqual(pressesOn('index').at(-1), { action: 'check-card', cardNumber: 7 });
  // The page answers before the limit runs out. The timer still fires, and its 'expired' must
  // leave a running check alone.
  await report('index', { state: 'busy', cardNumber: 7 });
  runOut();
  // Lets the phones be told of any change first, so that the check seen next is the one after the
  // expiry.
  await nextTurn();
  await phone.shows(({ check }) => check?.busy && check.cardNumber === 7, 'the check that runs');
  await report('index', { state: 'done' });

  await phone.press({ action: 'check-card', cardNumber: 8 });
  runOut();
  await phone.hearsNotice('The laptop did not answer that Check. Look at the laptop, then try again.');
  await phone.shows(({ check }) => check === null, 'no check');
});

test('a check on paper goes with its console, and what a screen that was left reports counts for nothing', async () => {
  const phone = await openRemote(remote);
  const verdict = { state: 'result', isWin: true, cardNumber: 7, cards: [] } as const;
  // No phone asked for this check: it was begun on the laptop, and the phones show it all the
  // same.
  await report('index', verdict);
  await phone.shows(({ check }) => check?.kind === 'paper' && check.isWin, 'the verdict');
  windowOf('index')?.emit('loading');
  await phone.shows(({ check }) => check === null, 'no check');
  // The page has loaded anew and has not said that Play Game is open, so the same report now
  // counts for nothing. The refused press that follows gives it time to show if it were taken.
  await report('index', verdict);
  await phone.press({ action: 'next' });
  await phone.hearsNotice('Open Play Game on the laptop first.');
  assert.equal(phone.bingo().check, null);
});

test('sounds follow what the host makes of them, and one that is gone is not played', async () => {
  const phone = await openRemote(remote);
  await host.ask('add-sound-effect', { title: 'Gong', filename: '/gong.wav' });
  await phone.shows(({ sounds }) => sounds[0]?.title === 'Gong', 'the new sound');
  const soundId = phone.bingo().sounds[0]?.id ?? '';
  await phone.press({ action: 'play-sound', soundId });
  assert.deepEqual(pressesOn('index').at(-1), { action: 'play-sound', soundId });
  const presses = pressesOn('index').length;
  // The phone may still show the button, so the id is looked up when pressed, and the laptop gets
  // no press for a sound that is gone.
  await host.ask('delete-sound-effect', soundId);
  await phone.press({ action: 'play-sound', soundId });
  await phone.hearsNotice('That sound is no longer in the sound bar.');
  assert.equal(pressesOn('index').length, presses);
});

test('malformed messages do nothing at all', async (context) => {
  const phone = await openRemote(remote);
  const logged = context.mock.method(console, 'log', () => {});
  const heard = phone.heard.length;
  const presses = pressesOn('index').length;
  // The last one has the right form but its number is text, which must not be read as 1000.
  const rubbish = [null, 'next', [], {}, { action: 'quit' }, { action: 'check-card', cardNumber: '1e3' }];
  for (let message = 0; message < 100_000; message += 1)
    phone.socket.emit('command', rubbish[message % rubbish.length]);
  // One good press after the flood: the laptop gets it alone, the phone hears nothing, and the log
  // has grown by a single line for all 100,001 messages.
  await phone.press({ action: 'next' });
  assert.equal(phone.heard.length, heard);
  assert.deepEqual(pressesOn('index').slice(presses), [{ action: 'next' }]);
  assert.equal(logged.mock.callCount(), 1);
});
