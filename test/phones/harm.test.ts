/*
 * Checks that a game on the phone holds up when its text is full of markup, when the browser
 * refuses its store and when the saved game is damaged. One relay serves the whole file, while
 * each test opens its own host and phone, so no saved game passes from one test to the next. The
 * tests drive the page as a player would and act as the host through `host`. Each ends by
 * asserting that `phone.errors` is empty, so a page that looks right but has failed underneath is
 * still caught.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { phoneCard, rowOf } from '../support/phone-deck.ts';
import { dismiss, hostGame, join, openRelay, squareOf, takePhone } from '../support/phones.ts';
import { until } from '../support/until.ts';

const relay = await openRelay();
/**
 * Read as HTML, the handler or the script would set `window.harmed`, and `&amp;` would come back
 * as `&`, so comparing the exact text also catches a string that was decoded once.
 */
const MARKUP = `<img src=x onerror="window.harmed=1"><script>window.harmed=1</script>&amp;"'`;

const isUnharmed = async (page: Awaited<ReturnType<Awaited<ReturnType<typeof takePhone>>['newPage']>>) =>
  assert.equal(await page.evaluate('window.harmed'), undefined);

test('what the host writes is text, wherever it shows', async () => {
  const deck = [phoneCard(1, { title: () => MARKUP })];
  const host = await hostGame(relay, {
    deck,
    playlistName: MARKUP,
    settings: { maxCardsPerPlayer: 1, reviewLink: 'javascript:window.harmed=1', patternType: MARKUP },
  });
  const phone = await takePhone();
  const page = await phone.newPage();
  await page.goto(host.url);
  await join(page, MARKUP);
  assert.equal(await squareOf(page, '1-00').textContent(), MARKUP);
  assert.equal(
    await page.getByRole('main').getByRole('heading', { level: 2 }).first().textContent(),
    `${MARKUP} - Card 1`,
  );
  host.phones.emit('call-refused', { locked: false, message: MARKUP });
  await dismiss(page, MARKUP);
  await host.end();
  await page.getByText('Thank you for playing!').waitFor();
  // The `javascript:` address from the settings must not become a link. The count comes after the
  // closing words have appeared, since a zero before that would prove nothing.
  assert.equal(await page.getByRole('link').count(), 0);
  await isUnharmed(page);
  assert.deepEqual(phone.errors, []);
});

test('a phone that refuses its store plays the whole game', async () => {
  const card = phoneCard(1);
  const host = await hostGame(relay, { deck: [card], settings: { maxCardsPerPlayer: 1 } });
  const phone = await takePhone();
  // The getter throws as soon as the store is named, before any method is called. It is installed
  // before the first load, so the page's own scripts never meet a working store.
  await phone.addInitScript(`for (const store of ['localStorage', 'sessionStorage']) {
    Object.defineProperty(window, store, { get() { throw new DOMException('Refused', 'SecurityError'); } });
  }`);
  const page = await phone.newPage();
  await page.goto(host.url);
  await join(page);
  await squareOf(page, '1-33').tap();
  await page.locator('[data-song-id="1-33"][data-marked="1"]').waitFor();
  host.play(...rowOf(card, 0));
  await page.getByRole('button', { name: 'CALL BINGO!' }).click();
  await until(() => host.heardOf('call-bingo')[0], 'the call');
  assert.deepEqual(phone.errors, []);
});

test('a damaged saved game costs no more than itself', async () => {
  const host = await hostGame(relay, { deck: [phoneCard(1)], settings: { maxCardsPerPlayer: 1 } });
  const phone = await takePhone();
  const page = await phone.newPage();
  await page.goto(host.url);
  await join(page);
  const key = `bingoGameState:${host.code}`;
  const saved = JSON.parse(String(await page.evaluate(`localStorage.getItem('${key}')`)));

  // The seat is good, so the host sends what is broken anew.
  const wrong = [null, 7, 'text', [null], [[1]], { a: { until: 'x' } }, [{ number: 1, grid: [[null]] }]];
  const fields = Object.keys(saved).filter((field) => !['gameCode', 'playerId', 'seatAt'].includes(field));
  const reopen = async (entry: string) => {
    await page.evaluate(`localStorage.setItem('${key}', ${JSON.stringify(entry)})`);
    await page.reload();
  };
  for (const value of wrong) {
    // The later spread wins: with 7, each field becomes 7 except the three that identify the seat.
    await reopen(JSON.stringify({ ...saved, ...Object.fromEntries(fields.map((field) => [field, value])) }));
    await squareOf(page, '1-00').waitFor();
  }

  const lost = 'We had a problem loading your game data. Please try joining again.';
  const half = 'Your saved game data seems incomplete. Please try joining again.';
  for (const [entry, message] of [
    ['{', lost],
    ['[]', lost],
    [JSON.stringify({ gameCode: host.code }), half],
  ] as const) {
    await reopen(entry);
    await page.getByRole('alert').getByText(message).waitFor();
    await page.getByRole('button', { name: 'Join', exact: true }).waitFor();
  }

  // Back in the game before the message goes, the player stays there.
  await page.clock.install();
  // The page's clock is replaced before this reload, so the timers that the page sets from here on
  // obey `fastForward`.
  await reopen('{');
  await join(page);
  await page.clock.fastForward(5000);
  await page.getByText('Oops!').waitFor({ state: 'hidden' });
  assert.equal(await squareOf(page, '1-00').isVisible(), true);
  assert.deepEqual(phone.errors, []);
});
