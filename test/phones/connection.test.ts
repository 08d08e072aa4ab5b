/*
 * Breaks the link between phone, relay and host in different ways and checks that the page tells
 * the player the right thing and recovers by itself. A test hosts a one-card game and then
 * interferes in the browser (offline, clock, visibility), at the relay (closed connections,
 * switches) or at the host. The result is read from the connection banner, from the squares, or
 * from what the phone sent in handshake.auth. The relay and its switches are shared by tests that
 * run one after another, so a switch that was thrown must be put back within the same test.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Page } from 'playwright-core';
import { phoneCard, rowOf } from '../support/phone-deck.ts';
import { dismiss, hostGame, join, openRelay, squareOf, takePhone } from '../support/phones.ts';
import { until } from '../support/until.ts';

const relay = await openRelay();
/**
 * Spelled the way getComputedStyle reports a colour, because shows compares the strings as they
 * are.
 */
const RED = 'rgb(204, 51, 0)';
const GREEN = 'rgb(46, 125, 50)';

const hostNight = () => hostGame(relay, { deck: [phoneCard(1)], settings: { maxCardsPerPlayer: 1 } });

/**
 * Copies the sockets into an array, so closing them while looping does not disturb the loop. A
 * code that the relay does not know gives an empty list.
 */
const phonesOf = (code: string) => [...(relay.games.get(code)?.phones.sockets.values() ?? [])];

/** Why the phones that are connected now said they came. */
const reasons = (code: string) =>
  phonesOf(code).map(({ handshake }) => {
    // The phone value differs from phone to phone, so it is checked by its form alone, at least 20
    // letters, digits, underscores or hyphens. What remains can be compared exactly.
    const { phone, ...why } = handshake.auth;
    assert.match(phone, /^[\w-]{20,}$/);
    return why;
  });

/**
 * An empty banner may have no size and then would not count as visible, so being attached is all
 * that is asked.
 */
const connects = (page: Page) => page.locator('#connection-banner:empty').waitFor({ state: 'attached' });

/**
 * Waits for the text but reads the colour just once, so the page must set the colour no later than
 * the message.
 */
const shows = async (page: Page, message: string, colour: string) => {
  const banner = page.getByRole('status').filter({ hasText: message });
  await banner.waitFor();
  assert.equal(
    await banner.evaluate('getComputedStyle(document.getElementById("connection-banner")).backgroundColor'),
    colour,
  );
};

/** The player goes to another app, or comes back. */
const look = (page: Page, hidden: boolean) =>
  page.evaluate(`
    Object.defineProperties(document, {
      hidden: { configurable: true, get: () => ${hidden} },
      visibilityState: { configurable: true, get: () => '${hidden ? 'hidden' : 'visible'}' },
    });
    document.dispatchEvent(new Event('visibilitychange'));
  `);

const cutOff = async (page: Page, code: string) => {
  // Offline comes first; otherwise the page could replace the closed connection at once. The last
  // wait makes sure that the page has noticed the loss before the test goes on.
  await page.context().setOffline(true);
  for (const { conn } of phonesOf(code)) conn.close();
  await page.locator('#connection-banner:not(:empty)').waitFor();
};

test('a lost connection is told in red, a return in green, and what was missed is there by itself', async () => {
  const host = await hostNight();
  const phone = await takePhone();
  const page = await phone.newPage();
  await page.clock.install();
  await page.goto(host.url);
  await join(page);
  host.phones.emit('bingo-called', { message: '' });
  await page.getByText('Bingo Alert!').waitFor();

  await cutOff(page, host.code);
  await shows(page, 'Connection unstable — reconnecting. Keep this page open…', RED);
  // Three minutes without a connection bring the second message, which no longer promises that
  // waiting will help.
  await page.clock.fastForward(180_000);
  await shows(page, "Still can't reach the game. If the host has started a new round, scan the new code.", RED);
  // Hiding and showing again gives the page the event of a returning player. The phone is still
  // offline, so the green message is a hope that turns red again after 15 seconds.
  await look(page, true);
  await look(page, false);
  await shows(page, 'Reconnecting and refreshing game information…', GREEN);
  await page.clock.fastForward(15_000);
  await shows(page, 'Connection unstable — reconnecting. Keep this page open…', RED);

  // Played while the phone is offline, so these songs can reach it only with what it gets on its
  // return.
  host.play(...rowOf(phoneCard(1), 0));
  await phone.setOffline(false);
  // Counting starts at 0, so this waits for the fourth winning square, the whole row.
  await page.locator('.winning').nth(3).waitFor();
  await connects(page);
  assert.equal(await page.getByText('Bingo Alert!').count(), 0, 'the host has cleared the call meanwhile');
  assert.deepEqual(phone.errors, []);
});

test('the relay learns why a phone connects', async () => {
  const host = await hostNight();
  const phone = await takePhone();
  const page = await phone.newPage();
  // Does the work, finds the connection that was not there before and returns its reasons. The set
  // is filled before the work starts, and sockets are compared as objects, so a quick return is
  // not missed.
  const again = async (work: () => Promise<unknown>) => {
    const before = new Set(phonesOf(host.code));
    await work();
    const came = await until(() => phonesOf(host.code).find((socket) => !before.has(socket)), 'the next connection');
    const { phone: _phone, ...why } = came.handshake.auth;
    // Cards and an empty banner show that the page has finished coming back; only then may the
    // next step break the connection again.
    await squareOf(page, '1-00').waitFor();
    await connects(page);
    return why;
  };
  const lose = async () => {
    for (const { conn } of phonesOf(host.code)) conn.close();
  };
  await page.goto(host.url);
  await join(page);
  assert.deepEqual(reasons(host.code), [{ why: 'first' }]);
  assert.deepEqual(await again(() => page.reload()), { why: 'refresh', tab: 'same' });
  assert.deepEqual(await again(lose), { why: 'drop' });
  await look(page, true);
  // The same loss as before, but with the page hidden, is reported as a return and no longer as a
  // drop.
  assert.deepEqual(await again(lose), { why: 'back', page: 'same', lock: 'held' });
  await look(page, false);

  // The phone throws the page away while nobody looks, and loads it again.
  await look(page, true);
  const kept = await page.evaluate(() => ({ ...sessionStorage }));
  assert.deepEqual([kept.bingoAwayFrom, kept.bingoAwayLock], [host.code, 'held']);
  // Runs in each page opened from now on, before the page's own code. A new tab starts with an
  // empty session storage and gets the kept entries; storage that already holds something is left
  // alone.
  await phone.addInitScript((kept) => {
    if (!sessionStorage.length) Object.assign(sessionStorage, kept);
  }, kept);
  const next = await phone.newPage();
  // Closed before the new page loads, since a phone keeps to one page for its game and the relay
  // should list one connection at the end.
  await page.close();
  await next.goto(host.url);
  await squareOf(next, '1-00').waitFor();
  await until(() => phonesOf(host.code)[0], 'the new page');
  assert.deepEqual(reasons(host.code), [{ why: 'back', page: 'new', lock: 'held' }]);
});

test('a connection on which nothing arrives any more is closed from here', async () => {
  const host = await hostNight();
  const phone = await takePhone();
  const page = await phone.newPage();
  let silent = false;
  // Must be set before the navigation, as only sockets opened afterwards are routed.
  await page.routeWebSocket(/socket\.io/, (socket) => {
    const server = socket.connectToServer();
    // The next connection is a good one again.
    const carries = silent ? () => true : () => !silent;
    // The first socket is opened while silent is false and looks at the flag for each message, so
    // it falls mute in mid-connection without being closed. A socket opened later, with silent
    // true, carries everything.
    socket.onMessage((message) => carries() && server.send(message));
    server.onMessage((message) => carries() && socket.send(message));
  });
  await page.clock.install();
  await page.goto(host.url);
  await join(page);
  // Socket.IO may begin with plain requests, which this route does not touch, so the silence must
  // wait until the connection has become a WebSocket.
  const before = await until(
    () => phonesOf(host.code).find(({ conn }) => conn.transport.name === 'websocket'),
    'a socket',
  );
  silent = true;
  // Twice unanswered, the relay counts as out of reach.
  await until(async () => {
    // runFor fires the timers as often as they fall due, where fastForward would fire each at most
    // once. Repeated checks of the connection need the former.
    await page.clock.runFor(5000);
    return phonesOf(host.code).find((socket) => socket !== before);
  }, 'a new connection');
  host.play('1-00');
  await page.locator('[data-song-id="1-00"][data-marked="1"]').waitFor();
});

test('while the host is away its players are asked to stay, and who asks to join gets in once it is back', async () => {
  const host = await hostNight();
  const page = await (await takePhone()).newPage();
  await page.goto(host.url);
  await join(page);
  const late = await (await takePhone()).newPage();
  await late.goto(host.url);
  relay.switches.hosts = 'cut';
  relay.dropHosts();
  await shows(page, 'The host is reconnecting. Keep this page open.', GREEN);
  await late.fill('#name', 'Ben');
  await late.click('#join');
  await late.getByRole('button', { name: 'Joining…' }).waitFor();
  // Counted before the host may return, so that an earlier request is not taken for the new one.
  const resumed = host.heardOf('resume-session').length;
  relay.switches.hosts = 'well';
  await connects(page);
  await until(() => host.heardOf('resume-session').length > resumed, 'the page to ask for its seat again');
  // Ben pressed Join once, while the host was away, and gets his card without pressing again.
  await squareOf(late, '1-00').waitFor();
});

test('a question that no host has heard is asked again, also when nobody noticed that the host was away', async () => {
  const host = await hostNight();
  const page = await (await takePhone()).newPage();
  await page.clock.install();
  await page.goto(host.url);
  await connects(page);
  await until(() => phonesOf(host.code)[0], 'the phone');
  relay.switches.hosts = 'silent';
  await page.fill('#name', 'Ann');
  await page.click('#join');
  await page.getByRole('button', { name: 'Joining…' }).waitFor();
  // The host can hear again before the page's clock moves, so the question repeated within the
  // next 10 seconds is answered.
  relay.switches.hosts = 'well';
  await page.clock.runFor(10_000);
  await squareOf(page, '1-00').waitFor();
});

test('a phone that is let go comes back, or learns that the game is over', async () => {
  const host = await hostNight();
  const page = await (await takePhone()).newPage();
  await page.goto(host.url);
  await join(page);
  const game = relay.games.get(host.code);
  // After a disconnect by the server, a Socket.IO client does not reconnect on its own, so the
  // page has to start the new connection itself.
  game?.phones.disconnectSockets();
  await shows(page, 'Connection unstable — reconnecting. Keep this page open…', RED);
  await connects(page);
  game?.end(undefined);
  await page.getByText('Thank you for playing!').waitFor();
});

test('a refused phone is told what to do, and never to wait in vain', async () => {
  const host = await hostNight();
  const phone = await takePhone();
  const page = await phone.newPage();
  await page.clock.install();
  // Thrown before the page loads, so that its very first connection is the one refused.
  relay.switches.refusePhones = 'full';
  await page.goto(host.url);
  await shows(page, 'The game is very busy. Trying again shortly. Keep this page open.', GREEN);
  relay.switches.refusePhones = null;
  await page.clock.fastForward(15_000);
  await connects(page);
  await join(page);

  // Away when the game ended, the player sees its end like everybody else.
  await cutOff(page, host.code);
  await host.end();
  await phone.setOffline(false);
  await page.getByText('Thank you for playing!').waitFor();

  const notices = { ended: 'That game has finished.', 'no-game': 'Invalid game code or no active game' };
  for (const [refusal, notice] of Object.entries(notices)) {
    const next = await phone.newPage();
    // host.url belongs to the game that has just ended, while NONE is no game's code, so the two
    // refusals come from the relay's own knowledge.
    await next.goto(refusal === 'ended' ? host.url : `${relay.url}/digital?code=NONE`);
    await next.getByText(notice).waitFor();
    // The code has to be gone from the address, so that a reload does not ask for the dead game
    // again.
    assert.equal(new URL(next.url()).search, '');
    await next.getByRole('button', { name: 'Join', exact: true }).waitFor();
    await connects(next);
  }
});

test('a phone keeps to one page for its game', async () => {
  const old = await hostNight();
  const phone = await takePhone();
  const page = await phone.newPage();
  await page.goto(old.url);
  await join(page);
  await old.end();
  await page.getByText('Thank you for playing!').waitFor();
  const host = await hostNight();
  await page.goto(host.url);
  await join(page);

  // Back through the history is back at the cards.
  await page.goBack();
  // The history entry behind is the address of the finished game, yet the page has to end up at
  // the current one.
  await page.waitForURL(host.url);
  await squareOf(page, '1-00').waitFor();

  const other = await phone.newPage();
  await other.goto(old.url);
  await other.getByText('Your game is open in another tab.').waitFor();
  // The tab was opened with the old game's address, but the field offers the game that the phone
  // is in.
  assert.equal(await other.inputValue('#code'), host.code);
  // The first tab has to go before the second may join; then the second gets the cards.
  await page.close();
  await dismiss(other, 'Your game is open in another tab.');
  await other.click('#join');
  await squareOf(other, '1-00').waitFor();
});
