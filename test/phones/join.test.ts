/*
 * Follows a phone from an address or a typed code to a seat in the game, with a trip to a hosted
 * sign-in site where Passes are on. In `hostWithPasses` the host answers the phone's HTTP requests
 * and a browser route answers for the hosted site; `asked` and `trips` record the two. The tests
 * hold these records against the `join-request` messages that the host has heard, so a trip or a
 * request too many shows up. The relay is shared by the whole file, so a test that changes it must
 * put it back.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { PhoneSettings } from '../../lib/common/phone-game/protocol.ts';
import type { RelayedRequest } from '../../lib/vendor/relay-host/index.ts';
import { phoneCard } from '../support/phone-deck.ts';
import { dismiss, hostGame, join, openRelay, squareOf, takePhone } from '../support/phones.ts';
import { until } from '../support/until.ts';

const relay = await openRelay();
const SITE = 'https://pass.example';

/** A host with Player Passes on. The hosted site is a stand-in that sends the phone back with `answer`. */
const hostWithPasses = async (answer: string, settings: Partial<PhoneSettings> = {}) => {
  const asked: RelayedRequest[] = [];
  // Known only once `hostGame` has returned, yet needed in the host's answers. `onHttp` reads the
  // variable at each request, and the phone is opened after it is set.
  let code = '';
  const host = await hostGame(relay, {
    deck: [phoneCard(1), phoneCard(2), phoneCard(3)],
    settings: { passesEnabled: true, maxCardsPerPlayer: 3, ...settings },
    onHttp: (request) => {
      asked.push(request);
      const back = encodeURIComponent(`${relay.url}/digital?code=${code}`);
      const signInUrl = `${SITE}/pass/link?return=${back}&g=${code}`;
      const context = { gameCode: code, gameLive: true, hostedReachable: true, passUrl: `${SITE}/pass`, signInUrl };
      const pass = { success: true, code: 'PASS1', displayName: 'Ann' };
      return { status: 200, body: JSON.stringify(request.path === '/api/claim/link' ? pass : context) };
    },
  });
  code = host.code;
  const phone = await takePhone();
  const trips: URL[] = [];
  await phone.route(`${SITE}/**`, (route) => {
    const trip = new URL(route.request().url());
    trips.push(trip);
    // `get` undoes the encoding, and the address already has `?code=`, so the answer follows an
    // `&`: `/digital?code=AB12&pt=token`.
    return route.fulfill({ status: 302, headers: { Location: `${trip.searchParams.get('return')}&${answer}` } });
  });
  return { host, asked, trips, phone, page: await phone.newPage() };
};

test('a Pass holder is signed in on the way, and the join goes on where it was', async () => {
  const { host, asked, trips, phone, page } = await hostWithPasses('pt=token');
  await page.goto(host.url);
  await page.selectOption('#cards', '3');
  await join(page);
  // The sign-in address that the host gives has no `probe`, so the page itself has added it.
  assert.deepEqual(
    trips.map(({ searchParams }) => searchParams.get('probe')),
    ['1'],
  );
  assert.equal(page.url(), host.url, 'the token has left the address');
  const [request, ...more] = host.heardOf('join-request');
  // The 3 was chosen before the page left for the other site, so it has outlived the trip. The
  // empty rest shows that the join was sent once.
  assert.deepEqual([request?.name, request?.cards, request?.passCode, more.length], ['Ann', 3, 'PASS1', 0]);
  const spent = asked.find(({ path }) => path === '/api/claim/link')?.body as Record<string, unknown>;
  assert.deepEqual(spent, { token: 'token', deviceId: request?.deviceId });

  await host.end();
  const link = page.getByRole('link', { name: 'See your Pass and wins' });
  assert.equal(await link.getAttribute('href'), `${SITE}/pass`);
  assert.match(String(await link.getAttribute('rel')), /noopener/);
  assert.deepEqual(phone.errors, []);
});

test('a player without a Pass joins as a guest, after one trip at most', async () => {
  const { host, trips, page } = await hostWithPasses('nopass=1');
  await page.goto(host.url);
  await join(page);
  assert.equal(host.heardOf('join-request')[0]?.passCode, null);
  const [seat] = host.seats.values();
  // Losing the seat makes the same phone join a second time. One trip over both joins is what the
  // count at the end checks.
  if (seat) host.remove(seat);
  await dismiss(page, 'The host has removed you from this game.');
  await join(page);
  assert.equal(trips.length, 1);
});

test('nobody is sent to sign in for a game whose host has said that it has no Passes', async () => {
  const { host, trips, page } = await hostWithPasses('nopass=1', { passesEnabled: false });
  await page.goto(host.url);
  // The host's settings must have reached the phone first; a join before that would test a phone
  // that does not know yet.
  await page.waitForFunction(() => Object.values(localStorage).some((saved) => saved.includes('passesEnabled')));
  await join(page);
  assert.equal(trips.length, 0);
});

test('a code typed by hand leads to its game, and the page keeps it', async () => {
  const host = await hostGame(relay, { deck: [phoneCard(1)], settings: { maxCardsPerPlayer: 1 } });
  const phone = await takePhone();
  const page = await phone.newPage();
  await page.goto(`${relay.url}/digital`);
  await page.click('#join');
  await dismiss(page, 'Please enter a game code');
  await page.fill('#code', ` ${host.code.toLowerCase()} `);
  await page.fill('#name', '   ');
  await page.press('#name', 'Enter');
  await dismiss(page, 'Please enter your name');
  await join(page);
  assert.equal(page.url(), host.url);
  await squareOf(page, '1-11').tap();

  // The bare address opens the game again, and typing its code opens it rather than joining a second time.
  const again = await phone.newPage();
  await again.goto(`${relay.url}/digital`);
  await squareOf(again, '1-11').and(again.locator('[data-marked="1"]')).waitFor();
  // Runs before the page's scripts on each later load, so the bare address no longer finds the
  // last game and shows the form. The saved seat itself stays.
  await phone.addInitScript(`localStorage.removeItem('bingoLastGame')`);
  await again.goto(`${relay.url}/digital`);
  await again.fill('#code', host.code);
  await again.click('#join');
  await squareOf(again, '1-11').and(again.locator('[data-marked="1"]')).waitFor();
  assert.equal(host.heardOf('join-request').length, 1);
});

test('a join counts that comes before the script or before the connection', async () => {
  for (const late of [/digital\.js/, /socket\.io\/\?/]) {
    const host = await hostGame(relay, { deck: [phoneCard(1), phoneCard(2)] });
    const page = await (await takePhone()).newPage();
    // Holds the late request until the form has been filled in and pressed.
    const { promise: pressed, resolve: press } = Promise.withResolvers<void>();
    const asked = page.waitForRequest(late);
    await page.route(late, async (route) => {
      await pressed;
      await route.continue();
    });
    // The load cannot finish while the script is held back, so waiting for more than the commit
    // would block the test.
    await page.goto(host.url, { waitUntil: 'commit' });
    await asked;
    await page.fill('#name', 'Ann');
    await page.selectOption('#cards', '1');
    await page.click('#join');
    press();
    await squareOf(page, '1-00').waitFor();
    const [request, ...more] = host.heardOf('join-request');
    // The unchanged address shows that the early press has not taken the browser elsewhere, and
    // the empty list that it was not sent twice.
    assert.deepEqual([request?.name, request?.cards, page.url(), more], ['Ann', 1, host.url, []]);
  }
});

test('a host that refuses says why, and the form is there for the next try', async () => {
  const host = await hostGame(relay, { deck: [phoneCard(1)], accepts: false });
  const page = await (await takePhone()).newPage();
  await page.clock.install();
  await page.goto(host.url);
  await page.fill('#name', 'Ann');
  await page.fill('#code', 'WRONG');
  await page.click('#join');
  await dismiss(page, 'Invalid game code');
  await page.fill('#code', host.code);
  await page.click('#join');
  const seat = await until(() => [...host.seats.values()][0], 'the seat');
  await page.getByText('Waiting for host approval').waitFor();
  host.deny(seat);
  await dismiss(page, 'Your join request was denied.');
  await page.getByRole('button', { name: 'Join', exact: true }).waitFor();

  // An answer that never comes gives the button back.
  relay.switches.hosts = 'silent';
  await page.click('#join');
  await page.getByRole('button', { name: 'Joining…' }).waitFor();
  await page.clock.fastForward(10_000);
  await page.getByRole('button', { name: 'Join', exact: true }).waitFor();
  // The next test uses the same relay and would get no answer from its host.
  relay.switches.hosts = 'well';
});

test('a code is found although its digits were read as letters', async () => {
  const host = await hostGame(relay, { deck: [phoneCard(1)] });
  const game = relay.games.get(host.code);
  assert.ok(game);
  // The same game under a second code, one that has both a 1 and a 0. Typed as `iok1`, the i must
  // be read as 1 and the o as 0.
  relay.games.set('10K1', game);
  const phone = await takePhone();
  // The index picks the request that belongs to this round: 0 for the bare address, 1 for the one
  // that already names the code.
  for (const [index, known] of ['', '?code=10K1'].entries()) {
    const page = await phone.newPage();
    await page.goto(`${relay.url}/digital${known}`);
    await page.fill('#name', 'Ann');
    // Setting the value by script fires no input event, so the page has to read the field when the
    // button is pressed.
    await page.evaluate(`document.querySelector('#code').value = 'iok1'`);
    await page.click('#join');
    await until(() => host.heardOf('join-request')[index]?.code === '10K1', 'the request');
    await page.close();
  }
  assert.deepEqual(phone.errors, []);
});
