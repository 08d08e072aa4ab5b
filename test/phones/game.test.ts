/*
 * Plays games from join to end and checks which squares are marked, when a call is possible and
 * what the page says about it. Songs go from host.play to the page, which stores them with the
 * time they fall due, updates the call button and marks the squares once the delay is over. The
 * tests install the page's clock before loading it, wait until a song has arrived, and then jump
 * over the delay. Marks are compared as one string of song ids, so a mark too many fails like one
 * that is missing.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Page } from 'playwright-core';
import { CALL_LATE_MESSAGE, CALL_LOCKED_MESSAGE } from '../../lib/common/phone-game/messages.ts';
import { seatRoom } from '../../lib/common/phone-game/protocol.ts';
import { phoneCard, rowOf } from '../support/phone-deck.ts';
import { dismiss, hostGame, join, openRelay, squareOf, takePhone } from '../support/phones.ts';
import { until } from '../support/until.ts';

const relay = await openRelay();

/** The host's delay, far longer than any test takes: only the page's own clock, which the test moves, ends it. */
const DELAY = { delaySeconds: 600 };
/**
 * Half of the 600 seconds, in milliseconds: after one jump a song is still held back, after two it
 * is due.
 */
const HALF = 300_000;

/**
 * The ids come in document order with a space between them, so an expected string must list its
 * squares from top left to bottom right; no marks give an empty string.
 */
const marked = (page: Page) =>
  page.locator('[data-marked="1"]').evaluateAll((squares) => squares.map((square) => square.dataset.songId).join(' '));

/** Waits until the page has heard of the song. */
const hears = (page: Page, song: string) =>
  page.waitForFunction(
    (song) => Object.values(localStorage).some((saved) => saved.includes(`"${song}":{"until"`)),
    song,
  );

/** So long a jump costs the page its connection: it has heard no heartbeat meanwhile. */
const later = async (page: Page, milliseconds: number) => {
  await page.clock.fastForward(milliseconds);
  await page.locator('#connection-banner:empty').waitFor({ state: 'attached' });
};

/** Waits until exactly these squares are marked. */
const showsMarks = (page: Page, songs: string) =>
  until(async () => (await marked(page)) === songs || undefined, `the marks "${songs}" alone`);

const callButton = (page: Page) => page.locator('#call-bingo');
/**
 * A plain string is matched as a part and without regard to case. 'Call Bingo' would therefore
 * also find 'CALL BINGO – Card 12', and a test for the bare label needs a regular expression.
 */
const says = (page: Page, label: string | RegExp) => callButton(page).filter({ hasText: label }).waitFor();

test('a game under auto-mark, from the join to its end', async () => {
  const second = phoneCard(12);
  const host = await hostGame(relay, {
    deck: [phoneCard(7), second],
    accepts: false,
    settings: { ...DELAY, reviewLink: 'example.org/review' },
  });
  const phone = await takePhone();
  const page = await phone.newPage();
  await page.clock.install();
  await page.goto(host.url);
  await page.fill('#name', ' Ann ');
  await page.click('#join');
  await page.getByText('Waiting for host approval').waitFor();
  const seat = await until(() => [...host.seats.values()][0], 'the seat');
  assert.equal(seat.name, 'Ann');
  // The page is loaded anew before the host has decided, and the approval follows only after it
  // has asked for its seat again, so it must have kept who it is.
  await page.reload();
  await until(() => host.heardOf('resume-session')[0], 'the page to ask for its seat');
  host.approve(seat);
  await squareOf(page, '7-00').waitFor();

  // The button sees a song at once, the squares only when the host's delay is over; a reload takes nothing off it.
  host.play(...rowOf(second, 2));
  await says(page, 'CALL BINGO – Card 12');
  // The button's label has just shown that the songs arrived, so the absence of marks here means
  // they are held back and not merely late.
  assert.equal(await marked(page), '');
  await later(page, HALF);
  // Reloaded halfway through. If the delay began again with the page, the second half would not be
  // enough to mark the row.
  await page.reload();
  await says(page, 'CALL BINGO – Card 12');
  assert.equal(await marked(page), '');
  await later(page, HALF);
  await showsMarks(page, '12-20 12-21 12-22 12-23');
  assert.equal(await page.locator('.winning').count(), 4);

  await callButton(page).click();
  await page.getByRole('alert').getByText('Hold tight while we check...').waitFor();
  // Comparing the whole list also shows that one click sent one call. The card number is 12, the
  // winning card, although card 7 comes first in the hand.
  assert.deepEqual(host.heardOf('call-bingo'), [{ playerId: seat.playerId, cardNumber: 12, protocol: 2 }]);
  host.phones.emit('close-bingo-alert');
  await page.getByText('Bingo Alert!').waitFor({ state: 'detached' });

  // Another pattern is another game: nothing is won any more, and the phone frames what it now takes.
  await page.clock.fastForward(5000);
  // The setting is changed along with the message, so that the host's own state agrees with what
  // the connected phone is told.
  host.settings.patternType = 'corners';
  host.phones.emit('update-pattern', { patternType: 'corners' });
  await says(page, /^Call Bingo$/);
  assert.equal(await page.locator('.winning').count(), 0);
  host.change({ delaySeconds: 0 });
  // Three corners of a card of four by four; the one that is left, 7-33, is what the page has to
  // frame.
  host.play('7-00', '7-03', '7-30');
  await page.locator('.next-required[data-song-id="7-33"]').waitFor();

  await host.end();
  await page.getByText('Thank you for playing!').waitFor();
  // The host gave the address without a scheme, and the page has to put https before it, or the
  // link would lead to a path on the relay.
  assert.equal(
    await page.getByRole('link', { name: 'Leave a Review' }).getAttribute('href'),
    'https://example.org/review',
  );
  await page.reload();
  await page.getByText('That game has finished.').waitFor();
  await page.locator('#join-form').waitFor();
  assert.deepEqual(phone.errors, []);
});

test('a game on paper rules: the player finds the songs and calls on their own', async () => {
  const card = phoneCard(3);
  const host = await hostGame(relay, { deck: [card], settings: { autoMarkEnabled: false, maxCardsPerPlayer: 1 } });
  const phone = await takePhone();
  const page = await phone.newPage();
  await page.clock.install();
  await page.goto(host.url);
  await join(page);
  // Without auto-mark the button invites a call from the start, before a song is played, because
  // the page does not judge the card.
  await says(page, 'CALL BINGO!');
  assert.equal(await page.locator('#auto-mark-toggle').isVisible(), false);
  host.play(...rowOf(card, 0));
  for (const song of rowOf(card, 0)) await squareOf(page, song).tap();
  await showsMarks(page, rowOf(card, 0).join(' '));
  // The row is complete and marked, yet the page gives no hint that it wins or what is missing.
  assert.equal(await page.locator('.winning, .next-required').count(), 0);

  // A call that was none waits for the next song.
  const [seat] = host.seats.values();
  // Sends the refusal to the room of this one seat, as a message of its own and not as the answer
  // to the call.
  const refuse = (locked: boolean, message: string) =>
    host.phones.to(seatRoom(seat?.playerId ?? '')).emit('call-refused', { locked, message });
  await callButton(page).click();
  refuse(true, CALL_LOCKED_MESSAGE);
  await dismiss(page, CALL_LOCKED_MESSAGE);
  assert.equal(await callButton(page).isDisabled(), true);
  await page.clock.fastForward(5000);
  // The next song lifts the lock. The refusal that follows comes with locked false and leaves the
  // button usable.
  host.play('3-10');
  await says(page, 'CALL BINGO!');
  refuse(false, CALL_LATE_MESSAGE);
  await dismiss(page, CALL_LATE_MESSAGE);
  assert.equal(await callButton(page).isDisabled(), false);

  if (seat) host.remove(seat);
  await dismiss(page, 'The host has removed you from this game. You can join again now.');
  await join(page);
  await showsMarks(page, '');
  // Joining again made a second seat beside the removed one, which fits the marks being gone
  // although the card is the same.
  assert.equal(host.seats.size, 2);
  assert.deepEqual(phone.errors, []);
});

test("marks outlive the host's switching of auto-mark, and the player's own taps and choice outlive both", async () => {
  const card = phoneCard(1);
  const host = await hostGame(relay, { deck: [card], settings: { ...DELAY, maxCardsPerPlayer: 1 } });
  const page = await (await takePhone()).newPage();
  await page.clock.install();
  await page.goto(host.url);
  await join(page);
  host.play('1-00', '1-01');
  // The song must have arrived before the clock jumps; otherwise its delay could begin after the
  // jump and the mark would not come.
  await hears(page, '1-01');
  await later(page, 2 * HALF);
  await showsMarks(page, '1-00 1-01');
  host.play('1-02');
  await hears(page, '1-02');

  host.change({ autoMarkEnabled: false });
  await says(page, 'CALL BINGO!');
  host.play('1-03');
  await hears(page, '1-03');
  await later(page, 2 * HALF);
  // 1-02 was heard while auto-mark was on and is still marked when due; 1-03 came after the switch
  // and is left to the player.
  await showsMarks(page, '1-00 1-01 1-02');
  await squareOf(page, '1-01').tap();
  await squareOf(page, '1-33').tap();
  await page.reload();
  // Both taps survive the reload: 1-01 stays off although it was played, and 1-33 stays on
  // although it was not.
  await showsMarks(page, '1-00 1-02 1-33');

  host.change({ autoMarkEnabled: true });
  await page.locator('#auto-mark').waitFor();
  assert.equal(await page.locator('#auto-mark').isChecked(), true);
  await page.locator('#auto-mark').uncheck();
  // Switching off by the player's own choice takes back the automatic marks 1-00 and 1-02, leaving
  // just the square tapped by hand.
  await showsMarks(page, '1-33');
  // The host announces auto-mark once more, and the player's choice has to hold against it, even
  // for a new song.
  host.change({ autoMarkEnabled: true });
  host.play('1-10');
  await hears(page, '1-10');
  await later(page, 2 * HALF);
  await showsMarks(page, '1-33');
});

test('a call that the host cannot take, or never answers, is not taken for made', async () => {
  const card = phoneCard(1);
  const host = await hostGame(relay, { deck: [card], settings: { autoMarkEnabled: false, maxCardsPerPlayer: 1 } });
  const page = await (await takePhone()).newPage();
  await page.clock.install();
  await page.goto(host.url);
  await join(page);
  // Pairs of the host's answer and the notice it must lead to; null stands for no answer. The
  // locking answer comes last, since a click waits for an enabled button and could not follow it.
  const cases = [
    [{ success: false, error: 'Player not accepted' }, 'Player not accepted'],
    [{ success: true, duplicate: true, waiting: true, message: 'Still waiting.' }, 'Still waiting.'],
    [{ success: false, refresh: true, error: 'Please refresh.' }, 'Please refresh.'],
    [null, 'Your call could not be sent. Please try again.'],
    [{ success: false, locked: true, error: CALL_LOCKED_MESSAGE }, CALL_LOCKED_MESSAGE],
  ] as const;
  for (const [index, [answer, notice]] of cases.entries()) {
    host.answerCall = answer;
    await callButton(page).click();
    await until(() => host.heardOf('call-bingo')[index], 'the call');
    // Nothing comes back in this case, so the page's own time limit has to pass before the notice
    // appears.
    if (!answer) await page.clock.fastForward(5000);
    await dismiss(page, notice);
    await page.clock.fastForward(5000);
  }
  assert.equal(await callButton(page).isDisabled(), true);
});
