/*
 * Checks the page with which a host steers the laptop from a phone: the sign-in by PIN, the
 * presses that become commands, the waiting calls and the verdict on a card. `openLaptop` plays
 * the other side: `shows` and `plays` push a state to the page, while `commands` and `signIns`
 * record what the phone has sent. Each test has its own laptop, so these lists can be compared
 * whole, and a press sent twice or too late fails the test. `openRemote` gets past the PIN for the
 * tests that are about something else.
 */
import assert from 'node:assert/strict';
import { after, test } from 'node:test';
import type { Page } from 'playwright-core';
import { call, check, openLaptop } from '../support/laptop.ts';
import { takePhone } from '../support/phones.ts';
import { until } from '../support/until.ts';
import { noWebKit, openWebKit } from '../support/webkit.ts';

/** The page on a phone whose host has typed the PIN. */
const openRemote = async () => {
  const laptop = await openLaptop();
  const phone = await takePhone();
  // Counts the vibrations in a global of the page, where a test can read them. It must be in place
  // before the page's scripts run.
  await phone.addInitScript('globalThis.vibrated = 0; navigator.vibrate = () => { vibrated += 1; }');
  const page = await phone.newPage();
  await page.goto(laptop.url);
  await page.fill('#pin-input', '4711');
  await page.tap('#pin-submit');
  // The song comes from the laptop, so the page is signed in and has its first state once this
  // shows.
  await page.getByText('Dolly Parton - Jolene').waitFor();
  return { laptop, page };
};

/**
 * Polls until the whole text is equal, so a longer message that merely contains the words does not
 * pass.
 */
const says = (page: Page, selector: string, text: string) =>
  until(async () => (await page.textContent(selector)) === text, `"${text}" in ${selector}`);

/** Where on the screen each of them begins. */
const topsOf = (page: Page, ...selectors: string[]) =>
  Promise.all(selectors.map(async (selector) => Math.round((await page.locator(selector).boundingBox())?.y ?? 0)));

test('four digits let the phone in, which then keeps no PIN and is asked no more', async () => {
  const laptop = await openLaptop();
  const phone = await takePhone();
  const page = await phone.newPage();
  await page.goto(laptop.url);
  // The page finds the first too short; the second has four digits and is one off.
  for (const [typed, answer] of [
    ['471', 'Please enter a 4-digit PIN.'],
    ['4712', 'Incorrect PIN. Try again.'],
  ] as const) {
    await page.fill('#pin-input', typed);
    await page.tap('#pin-submit');
    await says(page, '#pin-error', answer);
  }
  assert.equal(await page.inputValue('#pin-input'), '');
  // Typed without touching the field again after the button was tapped, so the page must have
  // emptied it and put the focus back.
  await page.keyboard.type('4711');
  await page.keyboard.press('Enter');
  await page.locator('#remote-screen').waitFor();
  // The whole store is compared, so a PIN kept under whatever name would fail here.
  assert.deepEqual(await page.evaluate(() => ({ ...localStorage })), {
    taveloRemoteSession: '__SERVER_SESSION__',
    taveloRemotePass: 'a pass',
  });
  await page.reload();
  await page.locator('#remote-screen').waitFor();
  // After the reload the phone signs in with the pass that it was given, and the PIN goes out
  // empty.
  assert.deepEqual(laptop.signIns.at(-1), { pin: '', pass: 'a pass', session: '__SERVER_SESSION__' });
  assert.deepEqual(phone.errors, []);
});

test('each press is sent once, however hastily it is tapped', async () => {
  const { laptop, page } = await openRemote();
  laptop.shows({
    calls: [call('c1'), call('c2')],
    sounds: ['gong', 'horn'].map((id) => ({ id, title: id })),
  });
  await page.locator('#call-list > li').first().waitFor();
  const buttons = ['#playPauseBtn', '#nextBtn', '#fadeBtn', '#pause-for-call', '#stop-sound-btn'];
  // Both clicks of a pair must end up as one command.
  for (const button of buttons) await page.locator(button).dblclick();
  // Two different sounds in quick succession are two presses, so what holds back a repeat must not
  // hold back its neighbour.
  for (const name of ['gong', 'horn']) await page.getByRole('button', { name }).tap();
  await page.locator('#call-list > li > button').last().dblclick();
  await page.fill('#card-input', ' 12 ');
  await page.keyboard.press('Enter');
  // Five buttons, two sounds, one call and one card make nine. The exact comparison after it then
  // catches a repeat that took the place of a real press.
  await until(() => laptop.commands.length >= 9, 'the presses');
  assert.deepEqual(laptop.commands, [
    ...['playpause', 'next', 'fadetonext', 'pause', 'stop-sound'].map((action) => ({ action })),
    { action: 'play-sound', soundId: 'gong' },
    { action: 'play-sound', soundId: 'horn' },
    { action: 'check-call', callId: 'c2' },
    { action: 'check-card', cardNumber: 12 },
  ]);
  assert.equal(await page.inputValue('#card-input'), '');
});

test('a press without a connection is told, and never sent later', async () => {
  const { laptop, page } = await openRemote();
  const notSent = page.getByText('Not connected to the laptop – that press was not sent.');
  await Promise.all([laptop.loseNextPress(), page.tap('#nextBtn')]);
  await notSent.waitFor();
  await says(page, '#status', '✅ Connected to Tavelo Bingo');
  // Tapped away, because a notice still on the screen would satisfy the wait after the next press
  // at once.
  await notSent.tap();

  laptop.hangUp();
  await says(page, '#status', '⚠️ Disconnected – reconnecting…');
  await page.tap('#fadeBtn');
  await notSent.waitFor();
  // Counted before the event, so that a higher number can only come from a new sign-in.
  const signIns = laptop.signIns.length;
  await page.evaluate(`dispatchEvent(new Event('online'))`);
  await until(() => laptop.signIns.length > signIns, 'the return');
  await says(page, '#status', '✅ Connected to Tavelo Bingo');
  await page.tap('#playPauseBtn');
  await until(() => laptop.commands.length, 'a press');
  // Neither the press that was lost nor the one made while disconnected has followed after the
  // return.
  assert.deepEqual(laptop.commands, [{ action: 'playpause' }]);
});

test('a new call vibrates and comes before the eyes of a host who is not typing; a name is never markup', async () => {
  const { laptop, page } = await openRemote();
  const vibrated = () => page.evaluate('vibrated');
  // Enough buttons to make the page longer than the screen, without which there would be nothing
  // to scroll.
  const sounds = Array.from({ length: 12 }, (_, id) => ({ id: String(id), title: `Sound ${id}` }));
  const name = '<img src=x onerror="document.title = 1">';
  laptop.shows({ calls: [call('c1', { playerName: name })], sounds });
  await page.getByText(name).waitFor();
  await page.locator('#stop-sound-btn').scrollIntoViewIfNeeded();
  const scrolled = await page.evaluate('scrollY');
  // The same call with a verdict added is no new call, so the phone stays still and the page stays
  // where it was.
  laptop.shows({ calls: [call('c1', { playerName: name, verdict: [{ cardNumber: 4, isWin: true }] })], sounds });
  await page.getByText('Bingo on card #4').waitFor({ state: 'attached' });
  assert.deepEqual([await vibrated(), await page.evaluate('scrollY')], [0, scrolled], 'only what was there before');

  await page.evaluate('scrollTo(0, 0)');
  await page.setViewportSize({ width: 390, height: 500 });
  await page.focus('#card-input');
  const typingAt = await page.evaluate('scrollY');
  const calls = [call('c1'), call('c2')];
  // `c1` is known and `c2` is new, so the phone vibrates once. The page must not move, as the host
  // is typing in the card field.
  laptop.shows({ calls, sounds });
  await says(page, '#calls-count', '2 calls waiting');
  assert.deepEqual([await vibrated(), await page.evaluate('scrollY')], [1, typingAt], 'a host who is typing');
  await page.locator('#card-input').blur();
  // With the focus gone from the field, the next new call may scroll its panel to the top.
  laptop.shows({ calls: [...calls, call('c3')], sounds });
  await until(
    () => page.evaluate(`document.querySelector('#calls-panel').getBoundingClientRect().top < 20`),
    'the calls',
  );
  assert.equal(await vibrated(), 2);
  // The name's handler would have changed the title to 1.
  assert.equal(await page.title(), 'Tavelo Bingo Remote');
});

test('what is pressed stays under the thumb, whatever comes and goes around it', async () => {
  const { laptop, page } = await openRemote();
  const transport = ['#playPauseBtn', '#nextBtn', '#fadeBtn', '#check-card-btn'];
  // Taken before anything changes. The tops are rounded, so a fraction of a pixel does not count
  // as a move.
  const places = await topsOf(page, ...transport);
  const long = 'The Electric Light Orchestra Experience - Twenty-Seven Reasons to Keep on Dancing';
  laptop.plays({ currentSong: long, nextSong: long, playlistName: long, isPlaying: false });
  await says(page, '#songTitle', long);
  assert.deepEqual(await topsOf(page, ...transport), places);

  const [first, second, third] = [call('c1'), call('c2'), call('c3')];
  laptop.plays({});
  laptop.shows({ calls: [first, second, third] });
  // Finds the row by its text, so the same call is followed although its place in the list
  // changes.
  const row = '#call-list > li:has-text("c2") > button';
  await page.locator(row).scrollIntoViewIfNeeded();
  await page.tap(row);
  const pressed = await topsOf(page, row);
  // The first call goes and the result appears, both of which would move the pressed row if the
  // page did not make up for it.
  laptop.shows({ calls: [second, third], check: check({ busy: true, playerName: 'c2' }) });
  await says(page, '#result-title', 'Checking…');
  assert.deepEqual(await topsOf(page, row), pressed);
});

test('the verdict takes the place of the calls, and says what to do', async () => {
  const { laptop, page } = await openRemote();
  const cards = [4, 9].map((cardNumber) => ({ cardNumber, isWin: true }));
  const [won] = cards;
  // Each row has the check, then the title, the name and the advice expected for it. A check of a
  // paper card has no player to name, so the card stands there. With two winning cards the first
  // is named, and `unseen` takes away the words about the game screen.
  const shown = [
    [check({ busy: true }), 'Checking…', 'Ann', ''],
    [check({ isWin: true, cards }), 'BINGO!', 'Ann', '2 cards have bingo. Card #4 is showing on the game screen.'],
    [
      check({ kind: 'paper', isWin: true, cards: won && [won] }),
      'BINGO!',
      'Card #4',
      'Card #4 has bingo and is showing on the game screen.',
    ],
    [
      check({ isWin: true, cards: won && [won], unseen: true }),
      'BINGO!',
      'Ann',
      'Card #4 has bingo. End the check to continue.',
    ],
    [check(), 'No Bingo', 'Ann', 'This card is not a winner. End the check to resume.'],
    [
      check({ error: 'The check failed on the laptop.' }),
      'Check failed',
      'Ann',
      'The check failed on the laptop. Look at the laptop before telling the player anything.',
    ],
  ] as const;
  for (const [check, title, name, detail] of shown) {
    // A call is waiting each time, so a hidden panel below is hidden because of the verdict and
    // not for want of calls.
    laptop.shows({ calls: [call('c1')], check });
    await says(page, '#result-title', title);
    await says(page, '#result-name', name);
    await says(page, '#result-detail', detail);
    // The calls stay in view only while the check is still running.
    assert.equal(await page.locator('#calls-panel').isVisible(), check.busy);
    assert.equal(await page.locator('#full-house-btn').isVisible(), check.isWin);
  }
  await page.tap('#end-check-btn');
  await until(() => laptop.commands.length, 'the press');
  assert.deepEqual(laptop.commands, [{ action: 'end-check', fullHouse: false }]);

  laptop.shows({ clearOffered: true });
  // The alert on players' phones has gone with the last check.
  await says(page, '#calls-count', 'No calls waiting. Clear & Close closes the Bingo Calls window on the laptop.');
  const clear = page.locator('#clear-calls-btn');
  await clear.tap();
  await says(page, '#clear-calls-btn', 'Tap again to clear and close');
  // Still the one command from ending the check: the first tap has only changed the words on the
  // button.
  assert.equal(laptop.commands.length, 1);
  await clear.tap();
  await until(() => laptop.commands.length > 1, 'the second tap');
  assert.deepEqual(laptop.commands[1], { action: 'clear-calls' });
});

test('a call is worth a prize only once, also on the phone', async () => {
  const { laptop, page } = await openRemote();
  const [first, second] = [4, 9].map((cardNumber) => ({ cardNumber, isWin: true }) as const);
  assert.ok(first && second);
  const won = { ...first, wonBefore: true } as const;
  // A win that has counted before is left out. Alone it leaves nothing to win; next to a new one
  // only card 9 is told; two new ones are told as a number.
  const calls = [
    [[won], 'Has won already', '✕'],
    [[won, second], 'Bingo on card #9', '🏆'],
    [[first, second], 'Bingo on 2 cards', '🏆'],
  ] as const;
  // The expected words also serve as the call's name, by which the loop finds the row. The line
  // after the name is then the verdict proper.
  laptop.shows({ calls: calls.map(([verdict, words]) => call(words, { verdict })) });
  for (const [, words, mark] of calls) {
    const row = page.locator('#call-list > li', { has: page.locator('.name', { hasText: words }) });
    await row.locator('.name + p', { hasText: words }).waitFor();
    assert.equal(await row.locator('.mark').textContent(), mark);
  }
});

test('on an iPhone the remote signs in, shows calls and checks one', { skip: noWebKit }, async () => {
  const laptop = await openLaptop();
  const phone = await openWebKit();
  after(() => phone.close());
  await phone.open(laptop.url);
  await phone.type('#pin-input', '4711');
  await phone.click('#pin-submit');
  await phone.read('#remote-screen:not([hidden])');
  laptop.shows({ calls: [call('c1', { playerName: 'Zoë' })] });
  assert.equal(await phone.read('#call-list .name'), 'Zoë');
  // What has just come takes no press for a moment.
  const tap = () => phone.click('#call-list > li > button').catch(() => {});
  // Taps again until one gets through; a click that fails is swallowed. More than one may be sent
  // in this way, so only the first command is compared.
  await until(() => tap().then(() => laptop.commands.length), 'a press');
  assert.deepEqual(laptop.commands[0], { action: 'check-call', callId: 'c1' });
  laptop.shows({ check: check({ isWin: true }) });
  assert.equal(await phone.read('#result-panel:not([hidden]) h2'), 'BINGO!');
  assert.equal(await phone.run('return document.documentElement.scrollWidth <= innerWidth'), true);
});
