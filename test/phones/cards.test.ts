/*
 * Opens the phone page in a real browser and checks what a player sees and touches: the layout of
 * the cards, paging, taps, theme pictures and the names a screen reader gets. The tests share one
 * relay, but each hosts its own game, opens a page, goes to host.url and joins before it looks at
 * a card. Host and page are then driven in turn, and the outcome is read back from the page.
 * Layout tests keep to one order: set the viewport, let settled pass, then measure, since sizes
 * read earlier could still belong to the screen before.
 */
import assert from 'node:assert/strict';
import { readFileSync } from 'node:fs';
import { test } from 'node:test';
import type { Page } from 'playwright-core';
import type { PhoneCard } from '../../lib/common/phone-game/protocol.ts';
import type { PhoneThemeMessage } from '../../lib/common/themes/phone-theme.ts';
import { forPhones } from '../../lib/themes/digital-theme-format.ts';
import { pictureVersion } from '../../lib/themes/phone-pictures.ts';
import { phoneCard, rowOf } from '../support/phone-deck.ts';
import { hostGame, join, openRelay, squareOf, takePhone } from '../support/phones.ts';
import { until } from '../support/until.ts';

const relay = await openRelay();
/**
 * The bytes serve twice: the version is computed from them and they are what the host later hands
 * over, so the address of the backdrop can be checked against that version.
 */
const PICTURE = readFileSync(new URL('../../assets/logo.png', import.meta.url));
const LONGEST_TITLE = 'The Power of Love (From Back to the Future) 2';

/** As tall as a theme can make the card. */
const HEAVY_THEME = forPhones({
  page: { bg: '#1a1033' },
  title: { size: 40, bold: true },
  header: { family: 'Lobster', size: 28 },
  grid: { width: 4 },
  fit: { mode: 'max' },
});

/** What does not look finished on the screen as it is now. */
const FLAWS = `(() => {
  const root = document.documentElement;
  const box = (element) => element.getBoundingClientRect();
  const shown = [...document.querySelectorAll('button:not(.square), input:not([type=checkbox]), select, label, a')]
    .filter((element) => element.checkVisibility() && !element.matches('.field'));
  const call = box(document.getElementById('call-bingo'));
  const cut = [...document.querySelectorAll('.square .title')].filter((title) => {
    const [inner, outer] = [box(title), box(title.closest('.square'))];
    return outer.width && (inner.top < outer.top - 1 || inner.bottom > outer.bottom + 1);
  });
  const lines = (title) => {
    const text = document.createRange();
    text.selectNodeContents(title);
    return [...text.getClientRects()];
  };
  const ticked = [...document.querySelectorAll('.winning[data-marked="1"] .title')].filter((title) => {
    const { top, right } = box(title.closest('.square'));
    const packed = title.style.lineHeight === '1';
    return !packed && lines(title).some((line) => line.right > right - 12 && line.top < top + 10);
  });
  const banner = document.getElementById('connection-banner');
  banner.textContent = 'Connection unstable — reconnecting. Keep this page open…';
  const [{ left, bottom }, cards] = [box(banner), box(document.getElementById('slider'))];
  banner.textContent = '';
  const covered = innerWidth > innerHeight && cards.right > left && cards.top < bottom;
  return [
    ...(covered ? ['the banner covers a turned card'] : []),
    ...(root.scrollWidth > innerWidth ? ['scrolls sideways'] : []),
    ...(call.bottom > innerHeight ? ['Call Bingo ends at ' + call.bottom] : []),
    ...shown.filter((element) => box(element).height < 44).map((element) => 'too small: ' + element.outerHTML),
    ...cut.map((title) => 'cut: ' + title.textContent + ' ' + title.style.cssText),
    ...ticked.map((title) => 'under its tick: ' + title.textContent + ' ' + title.style.cssText),
  ];
})()`;

/** Waits until the titles are fitted to the screen as it is. */
const settled = (page: Page) =>
  page.evaluate('new Promise((done) => requestAnimationFrame(() => requestAnimationFrame(() => setTimeout(done))))');

test('on every screen the cards fit, with the longest titles, the heaviest theme and large system text', async () => {
  // A song id ends in its row and column digits. The longest title therefore goes to column 1, as
  // in 1-01 and 1-21, while 1-00 becomes 'Africa', so long and short titles stand side by side.
  const title = (song: string) => (song.endsWith('1') ? LONGEST_TITLE : 'Africa');
  const deck = [5, 4, 3].map((size, index) => phoneCard(index + 1, { size, free: true, title }));
  const looks: { theme?: PhoneThemeMessage; text?: string }[] = [{}, { theme: HEAVY_THEME }, { text: '200%' }];
  // Each look gets a new game and a new phone, so neither theme nor text size carries over. Three
  // looks on six screens make 18 layouts.
  for (const { theme, text } of looks) {
    // Spreading undefined adds nothing, so the plain looks have no theme key at all in their
    // settings.
    const settings = { maxCardsPerPlayer: 3, defaultCards: 3, ...(theme && { theme }) };
    const host = await hostGame(relay, { deck, settings, playlistName: 'The Great Friday Night 80s Singalong' });
    const page = await (await takePhone()).newPage();
    await page.goto(host.url);
    // An option inside a closed list does not count as visible, hence the wait for attached. The
    // choice of three must exist before the join, because the layouts are measured with a hand of
    // three.
    await page.locator('option[value="3"]').waitFor({ state: 'attached' });
    await join(page);
    // Set on the root element, so lengths given in rem double with it. It comes after the page has
    // loaded, as a navigation would drop the added style.
    if (text) await page.addStyleTag({ content: `html { font-size: ${text} }` });
    const won = deck[0] as PhoneCard;
    // FLAWS looks for titles under a tick only in marked winning squares. Without a complete row
    // that check would have nothing to measure and would pass on any layout.
    host.play(...rowOf(won, 1));
    await page.locator('.winning').first().waitFor();
    for (const [width, height] of [
      [320, 568],
      [360, 640],
      [390, 844],
      [844, 390],
      [820, 1180],
      [1180, 820],
    ] as const) {
      await page.setViewportSize({ width, height });
      // Gives the complaints about the present screen, an empty list when there are none. FLAWS
      // lets a title stand out of its square by 1 pixel, but wants 44 pixels of height from a
      // control: 43.5 is reported. It fills the connection banner for a moment to measure it, then
      // empties it.
      const flaws = async () => {
        // Two animation frames and one more task go by before measuring, which gives the page a
        // chance to refit its titles after the resize.
        await settled(page);
        return (await page.evaluate(FLAWS)) as string[];
      };
      // Keeps the newest complaints outside the retries, so that a timeout can be reported with
      // what was wrong instead of a bare message.
      let last: string[] = [];
      const fits = async () => {
        last = await flaws();
        return last.length === 0;
      };
      // A complaint that is gone at a later look is no failure. When until gives up, the assertion
      // compares the last list with an empty one and so prints the elements at fault, with screen,
      // theme and text size.
      await until(fits, '').catch(() =>
        assert.deepEqual(last, [], `${width} x ${height}${theme ? ', themed' : ''}, text ${text}`),
      );
    }
  }
});

test('no title is smaller on a wider phone', async () => {
  const titles = [
    'Billie Jean',
    'Dancing Queen',
    'Every Breath You Take',
    'Girls Just Want to Have Fun',
    'Uptown Girl',
  ];
  // Row plus column picks the title: 1-12 gives 3, 'Girls Just Want to Have Fun'. Sums of 5 and 6,
  // as for 1-33, are past the end of the list and fall back to 'Like a Virgin'.
  const card = phoneCard(1, { title: (song) => titles[Number(song.at(-1)) + Number(song.at(-2))] ?? 'Like a Virgin' });
  const host = await hostGame(relay, { deck: [card], settings: { maxCardsPerPlayer: 1, theme: HEAVY_THEME } });
  const page = await (await takePhone()).newPage();
  await page.goto(host.url);
  await join(page);
  // Empty at first, so the narrowest width is compared with 0 and cannot fail; it only sets the
  // measure for the next.
  let before: number[] = [];
  // Steps of 6 from 344 make 15 widths, the last being 428. The height stays the same, so width
  // alone can change a size.
  for (let width = 344; width <= 430; width += 6) {
    await page.setViewportSize({ width, height: 844 });
    await settled(page);
    const sizes = await page.evaluate<number[]>(
      `[...document.querySelectorAll('.square .title')].map((title) => parseFloat(getComputedStyle(title).fontSize))`,
    );
    // Squares are compared by their place in the document. Half a pixel is allowed for rounding:
    // after 18, a size of 17.6 passes and 17.4 is listed.
    const smaller = sizes.flatMap((size, index) => (size < (before[index] ?? 0) - 0.5 ? [size] : []));
    assert.deepEqual(smaller, [], `${width} px`);
    before = sizes;
  }
});

/** A finger draws the card aside. */
const swipe = async (page: Page) => {
  // Playwright's own touchscreen can tap but not drag, so the touches are sent through the
  // browser's debugging protocol, which ties this helper to Chromium.
  const touches = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
    touches.send('Input.dispatchTouchEvent', { type, touchPoints });
  await touch('touchStart', { x: 300, y: 400 });
  // Ten moves of 20 pixels, from 280 down to 100, make a drag of 200 pixels to the left rather
  // than a single jump.
  for (let x = 280; x >= 100; x -= 20) await touch('touchMove', { x, y: 400 });
  // No finger is left on the glass at the end, so the list of points has to be empty.
  await touch('touchEnd');
};

test('the pager tells where in the hand the player is; a tablet shows two cards', async () => {
  const host = await hostGame(relay, {
    deck: [1, 2, 3].map((n) => phoneCard(n)),
    settings: { maxCardsPerPlayer: 3, defaultCards: 3 },
  });
  const page = await (await takePhone({ reducedMotion: 'reduce' })).newPage();
  await page.goto(host.url);
  await page.locator('option[value="3"]').waitFor({ state: 'attached' });
  await join(page);
  // Waiting is the assertion here: a wrong position ends in a timeout. The match must be exact,
  // because '3 of 3' is also part of '2–3 of 3'.
  const at = (position: string) => page.locator('#card-pager-label').getByText(position, { exact: true }).waitFor();
  await at('1 of 3');
  // What goes from square to square, a keyboard or a screen reader, leaves the cards that are off screen alone.
  await squareOf(page, '1-33').focus();
  // 1-33 is the last square of the first card. If the cards off screen could take the focus, Tab
  // could land in a square of card 2 instead of the pager's button.
  await page.keyboard.press('Tab');
  assert.equal(await page.evaluate('document.activeElement.id'), 'card-next');
  await swipe(page);
  await at('2 of 3');
  // No song has been played in this game, so a mark could only come from the touch itself.
  assert.equal(await page.locator('[data-marked="1"]').count(), 0, 'a swipe is no tap');
  await page.getByRole('button', { name: 'Next card' }).click();
  await at('3 of 3');
  assert.equal(await page.getByRole('button', { name: 'Next card' }).isVisible(), false);

  // A smaller hand keeps the player at its last card.
  const [seat] = host.seats.values();
  assert.ok(seat);
  seat.cards = 2;
  host.deal(host.phones, seat);
  await at('2 of 2');
  seat.cards = 3;
  // With the third card back, the player stays at card 2 and is not returned to the place held
  // before the hand shrank.
  host.deal(host.phones, seat);
  await at('2 of 3');
  await page.setViewportSize({ width: 1180, height: 820 });
  await at('2–3 of 3');
  // Wide but only 400 high, the screen shows one card again, and it is the left one of the pair.
  await page.setViewportSize({ width: 1000, height: 400 });
  await at('2 of 3');
});

test('a tap marks its song also while the cards show that there are more', async () => {
  const host = await hostGame(relay, { deck: [phoneCard(1), phoneCard(2)], settings: { autoMarkEnabled: false } });
  const page = await (await takePhone()).newPage();
  await page.goto(host.url);
  await join(page);
  // At its right edge, a song soon leaves the finger.
  await page.mouse.move(190, 400);
  // Notes what lay under the pointer at the moment of pressing, since the cards are moving and
  // another square may be there at the release.
  await page.evaluate(`addEventListener('pointerdown', ({ target }) => { globalThis.tapped = target.textContent; })`);
  // The press has to fall into the hint that moves the cards, and this stored entry is the sign
  // that the hint has been started.
  await page.waitForFunction('localStorage.bingoSwipeHintShown');
  await page.mouse.down();
  // The 300 milliseconds are counted on the page's animation timeline, so a slow machine holds the
  // press through the same stretch of movement.
  const from = await page.evaluate<number>('document.timeline.currentTime');
  await page.waitForFunction(`document.timeline.currentTime > ${from + 300}`);
  await page.mouse.up();
  // innerText insists on a single match, so a second marked square fails the test just as a wrong
  // one does.
  assert.equal(await page.locator('[data-marked="1"]').innerText(), await page.evaluate('tapped'));
});

test('the same hand again leaves every square where it is', async () => {
  const host = await hostGame(relay, { deck: [phoneCard(1)], settings: { maxCardsPerPlayer: 1 } });
  const page = await (await takePhone()).newPage();
  await page.goto(host.url);
  await join(page);
  const square = `document.querySelector('[data-song-id="1-11"]')`;
  // A property set on the element itself is lost when the element is replaced, even by an
  // identical one. Finding it again at the end proves that the square was kept.
  await page.evaluate(`${square}.isTheFirst = true`);
  await squareOf(page, '1-11').tap();
  // Counted before the connections are closed; afterwards the page might already have asked, and
  // the wait below would miss it.
  const before = host.heardOf('resume-session').length;
  for (const { conn } of relay.games.get(host.code)?.phones.sockets.values() ?? []) conn.close();
  await until(() => host.heardOf('resume-session').length > before, 'the page to come back');
  host.play('1-12');
  await page.locator('[data-song-id="1-12"][data-marked="1"]').waitFor();
  assert.deepEqual(await page.evaluate(`[${square}.isTheFirst, ${square}.dataset.marked]`), [true, '1']);
});

test("a theme's pictures show once the relay has them, and go with the theme", async () => {
  const host = await hostGame(relay, { deck: [phoneCard(1)], settings: { maxCardsPerPlayer: 1 } });
  const page = await (await takePhone()).newPage();
  // Installed before the page loads, so that the page's timers run on the clock which the test
  // moves later.
  await page.clock.install();
  const version = pictureVersion(PICTURE);
  // Listening starts before the navigation and is awaited further down, so the 404 cannot slip by
  // between the theme change and the wait.
  const failed = page.waitForResponse(
    (response) => response.url().includes('/background') && response.status() === 404,
  );
  await page.goto(host.url);
  await join(page);
  host.change({ theme: forPhones({ page: { bg: '#1a1033' } }, { page: version, card: null, logo: null }) });
  await failed;
  const backdrop = () => page.evaluate('getComputedStyle(document.body, "::before").backgroundImage');
  assert.equal(await backdrop(), 'none');

  host.connection.setMeta({ background: { contentType: 'image/png', data: PICTURE } });
  // A size of 0 counts as not yet, so the wait ends with the first stored picture. Only then is
  // the clock moved on, so that the next try finds it.
  await until(() => relay.games.get(host.code)?.pictures.size, 'the picture on the relay');
  await page.clock.fastForward(2000);
  await until(async () => String(await backdrop()).includes(version), 'the picture on the phone');

  host.change({ theme: undefined });
  await until(async () => (await backdrop()) === 'none', 'the picture to go');
  // The root element's inline style has to be empty too, so no value of the old theme is left
  // behind there.
  assert.equal(await page.evaluate('document.documentElement.style.cssText'), '');
});

test('a screen reader names every field, and tells title and mark of a square', async () => {
  const host = await hostGame(relay, {
    deck: [phoneCard(1, { size: 3, free: true })],
    settings: { maxCardsPerPlayer: 1 },
  });
  const page = await (await takePhone()).newPage();
  await page.goto(host.url);
  for (const name of ['Game Code', 'Your Name']) await page.getByRole('textbox', { name }).waitFor();
  await page.getByRole('combobox', { name: 'Number of cards' }).waitFor();
  await join(page);
  await page.getByRole('heading', { name: 'Friday Night - Card 1' }).waitFor();
  // A locator is looked up anew at each use. Once the square is pressed, this one no longer
  // matches, which is why the wait after the key asks for pressed: true.
  const square = page.getByRole('button', { name: 'Song 1-00', pressed: false });
  await square.focus();
  await page.keyboard.press('Space');
  await page.getByRole('button', { name: 'Song 1-00', pressed: true }).waitFor();
  await page.getByRole('img', { name: 'Free square' }).waitFor();
  await page.getByRole('checkbox', { name: 'Show Doubles' }).check();
});
