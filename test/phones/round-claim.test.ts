/*
 * Joins hosted games as a phone player with a stored Pass code, and checks when the panel about
 * the round holds back the cards and when it must not. `dealTo` sets up each case: it answers the
 * phone's requests from the functions a test passes in and records them in `asked`. The tests then
 * work the panel and take a visible first square as the sign that the cards are there. One relay
 * serves all the games.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { RelayedAnswer, RelayedRequest } from '../../lib/vendor/relay-host/index.ts';
import { ROUND } from '../support/pass-host.ts';
import { phoneCard } from '../support/phone-deck.ts';
import { hostGame, openRelay, squareOf, takePhone } from '../support/phones.ts';
import { until } from '../support/until.ts';

const relay = await openRelay();
const PHONE_ROUND = { ...ROUND, mode: 'digital', gameLive: true, needsCardNumbers: false, issuedCards: 2 };

type Answer = () => RelayedAnswer | Promise<RelayedAnswer>;
const answerWith =
  (body: unknown, status = 200): Answer =>
  () => ({ status, body: JSON.stringify(body) });
const refused = answerWith({}, 404);

/** A Pass holder who has just been dealt two cards. */
const dealTo = async (round: Answer, claim: Answer = refused) => {
  const asked: RelayedRequest[] = [];
  const host = await hostGame(relay, {
    deck: [phoneCard(1), phoneCard(2)],
    settings: { passesEnabled: true },
    // A request is recorded before it is answered, so a test can see a question that is still
    // open. `round` and `claim` run once per request and may answer differently each time.
    onHttp: async (request) => {
      asked.push(request);
      if (request.path === '/api/claim/game-context') return round();
      return request.path === '/api/claim/round' ? claim() : refused();
    },
  });
  const phone = await takePhone();
  const page = await phone.newPage();
  // Installed before the page loads, so that the timers its scripts start can be run forward by a
  // test.
  await page.clock.install();
  await page.goto(host.url);
  // Storage belongs to the page's origin, so this has to follow `goto`; it precedes the join, so
  // the code is there when the cards come.
  await page.evaluate(`localStorage.setItem('bingoPassCode', '7K2M9Q')`);
  await page.fill('#name', 'Sam');
  await page.click('#join');
  const panel = page.getByRole('dialog');
  const press = (name: string) => panel.getByRole('button', { name }).click();
  return { host, phone, page, panel, press, asked, card: squareOf(page, '1-00') };
};

test('a Pass holder sees over the first cards that the round counts, and never again', async () => {
  const round = { ...PHONE_ROUND, alreadyClaimed: true, claimedCards: 3, displayName: '<b>Sam</b>', venueName: null };
  const { host, phone, page, panel, press, card } = await dealTo(answerWith(round));
  await panel.waitFor();
  assert.equal(await card.count(), 0);
  const words = (await panel.innerText()).split(/\s*\n\s*/);
  // The tags in the name must come out as plain text: read as markup, they would be missing from
  // `innerText`.
  assert.deepEqual(words, [
    "You're in for this round",
    'Playing as <b>Sam</b>. These cards and any wins are counted towards your Player Pass.',
    ...['Playlist', 'Friday Hits', 'Round', 'Round 3', 'Your cards', '3 cards'],
    'Start playing',
  ]);
  await press('Start playing');
  await card.waitFor();
  await page.reload();
  await card.waitFor();
  // Counting panels before the host has heard from the reloaded page could pass too early.
  await until(() => host.heardOf('resume-session').length, 'the cards to come again');
  assert.equal(await panel.count(), 0);
  assert.deepEqual(phone.errors, []);
});

test('a round that is not claimed yet is claimed here, and a refusal stays to be read', async () => {
  // Taken from the front: the first press gets the 429, the second the success, any later one a
  // 404.
  const answers = [answerWith({ message: 'Too many attempts.' }, 429), answerWith({ success: true })];
  const { panel, press, card, asked } = await dealTo(answerWith(PHONE_ROUND), () => answers.shift()?.() ?? refused());
  await press('Claim this round');
  await panel.getByText('Too many attempts.').waitFor();
  assert.equal(await card.count(), 0);
  await press('Claim this round');
  await card.waitFor();
  assert.deepEqual(asked.at(-1)?.body, { code: '7K2M9Q', mode: 'digital', cards: 2 });

  const other = await dealTo(answerWith(PHONE_ROUND));
  await other.press('Not this round');
  await other.card.waitFor();
});

test('nothing about a Pass keeps players from their cards', async () => {
  // No such round, a round that is not live, and a 200 whose body is not JSON.
  const cases: Answer[] = [
    refused,
    answerWith({ ...PHONE_ROUND, live: false }),
    () => ({ status: 200, body: '<html>' }),
  ];
  for (const round of cases) {
    const { panel, card } = await dealTo(round);
    await card.waitFor();
    assert.equal(await panel.count(), 0);
  }

  const late = Promise.withResolvers<RelayedAnswer>();
  const { page, panel, card, asked } = await dealTo(() => late.promise);
  await until(() => asked.some(({ path }) => path === '/api/claim/game-context'), 'the question');
  // Eight seconds on the page's clock, with the question still open. It must have been asked
  // first, or its timer might not be running yet.
  await page.clock.runFor(8000);
  await card.waitFor();
  // Listens before the answer is released, as the response could otherwise pass unnoticed.
  const answered = page.waitForResponse(/game-context/);
  late.resolve(answerWith(PHONE_ROUND)() as RelayedAnswer);
  await (await answered).finished();
  assert.equal(await panel.count(), 0, 'no panel comes up over cards that are in use');
});

test('the panel goes with the seat, and with the game', async () => {
  const removed = await dealTo(answerWith(PHONE_ROUND));
  await removed.panel.waitFor();
  for (const seat of removed.host.seats.values()) removed.host.remove(seat);
  // `count()` does not wait, so this message has to be there before the counts mean anything.
  await removed.page.getByText('The host has removed you').waitFor();
  assert.deepEqual([await removed.panel.count(), await removed.card.count()], [0, 0]);

  const over = await dealTo(answerWith(PHONE_ROUND));
  await over.panel.waitFor();
  await over.host.end();
  await over.page.getByText('Game Over').waitFor();
  assert.deepEqual([await over.panel.count(), await over.card.count()], [0, 0]);
});
