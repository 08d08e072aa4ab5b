/*
 * Opens the pages for joining, claiming and showing a Pass in a browser, and checks what they
 * show, what they keep on the phone and what they send. Every test goes in through `visit`, which
 * prepares the host's answers and the phone's store, catches the trips to the hosted site and then
 * loads the page. The tests change what the host says by assigning to `answers` and loading or
 * pressing again, and read what has been sent from `asked`. Several tests run a table of cases,
 * each with a new host and phone, so that nothing remembered in one case can decide the next.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Page } from 'playwright-core';
import { CONTEXT, openPassHost, PASS, ROUND, refuse } from '../support/pass-host.ts';
import { takePhone } from '../support/phones.ts';
import { until } from '../support/until.ts';

const SITE = 'https://pass.example/pass';
const HELD = { bingoPassCode: '7K2M9Q', bingoPassName: 'Sam' };

/** A phone on one of the pages, with what it remembers. Whatever leads to the hosted Pass site comes back without a Pass. */
const visit = async (
  path: string,
  { answers = {}, store = {} }: { answers?: Partial<Host['answers']>; store?: Record<string, string> } = {},
) => {
  const host = await openPassHost();
  // Set before the page is opened, so that its very first question already gets these answers.
  Object.assign(host.answers, answers);
  // A browser keeps its store by origin, so the host must be running before the phone can be given
  // anything to remember.
  const phone = await takePhone({
    storageState: { cookies: [], origins: [{ origin: host.url, localStorage: stored(store) }] },
  });
  const trips: string[] = [];
  await phone.route(`${SITE}**`, (route) => {
    trips.push(route.request().url());
    // Here `path` is the parameter, not the function below. Setting the parameter keeps the query
    // that was there: `/claim` comes back as `/claim?nopass=1`, and `/claim/round?mode=paper`
    // keeps its mode.
    const back = new URL(path, host.url);
    back.searchParams.set('nopass', '1');
    return route.fulfill({ status: 302, headers: { Location: back.href } });
  });
  const page = await phone.newPage();
  await page.goto(host.url + path);
  const kept = (key: string) => page.evaluate<string | null>(`localStorage.getItem('${key}')`);
  // `answers` and `asked` are handed on as the same objects that the host holds, so an assignment
  // after the visit still changes what the page is told.
  return { ...host, phone, page, trips, kept };
};
type Host = Awaited<ReturnType<typeof openPassHost>>;

/**
 * Turns a plain record into the list that Playwright's storage state takes: `{ bingoLastGame:
 * 'AB12' }` becomes one entry with that name and value.
 */
const stored = (store: Record<string, string>) => Object.entries(store).map(([name, value]) => ({ name, value }));
/**
 * Without `first`, a text that stands in two places would make Playwright refuse to choose and
 * fail the wait.
 */
const see = (page: Page, text: string | RegExp) => page.getByText(text).first().waitFor();
/**
 * Leaves out the origin, so a case can be written as `/claim?nopass=1` whatever address the host
 * has.
 */
const path = (page: Page) => new URL(page.url()).pathname + new URL(page.url()).search;

test('the join page offers what a player can do now, and advises one thing', async () => {
  const live = { ...CONTEXT, gameLive: true, gameCode: 'AB12' };
  const away = { ...CONTEXT, passUrl: SITE };
  // A star marks the advised choice, and each list has exactly one. The order counts too, because
  // the lists are compared as joined text.
  const cases: [context: unknown, store: Record<string, string>, choices: string[]][] = [
    [live, {}, ['Play on my phone as a guest', "I'm playing paper cards", '* Get a Player Pass']],
    [{ ...live, passUrl: SITE }, HELD, ['* Play on my phone', "I'm playing paper cards"]],
    [away, HELD, ["* Claim tonight's paper cards"]],
    [away, {}, ['Sign in to your Player Pass', '* Get a Player Pass']],
    [{ ...away, passUrl: 'javascript:alert(1)' }, {}, ['* Get a Player Pass']],
    [
      refuse(502, 'The host is away.'),
      {},
      ['Play on my phone as a guest', "I'm playing paper cards", '* Get a Player Pass'],
    ],
  ];
  for (const [context, store, choices] of cases) {
    const { page, asked, phone } = await visit('/join', { answers: { context }, store });
    // The page must have asked the host before its choices are judged, or what it shows on its own
    // could pass for the answer.
    await until(() => asked.length, 'the question');
    const shown = async () => {
      const links = await page.locator('.choice:visible').all();
      return Promise.all(
        links.map(async (link) => {
          const advised = (await link.getAttribute('class'))?.includes('go');
          return `${advised ? '* ' : ''}${await link.locator('strong').textContent()}`;
        }),
      );
    };
    // Polls, because the choices may still change when the answer arrives. Two arrays are never
    // `===`, hence the joined strings.
    await until(async () => (await shown()).join() === choices.join(), `${choices}`);
    assert.deepEqual(phone.errors, []);
  }
});

test('a player who holds cards is led back into the game, but only after their sign-in is spent', async () => {
  // A saved game with one card whose seat was taken the given number of hours ago, and the note
  // that this was the last game.
  const seat = (code: string, hours: number) => ({
    [`bingoGameState:${code}`]: JSON.stringify({
      gameCode: code,
      cardsData: [{}],
      seatAt: Date.now() - hours * 3_600_000,
    }),
    bingoLastGame: code,
  });
  // The address decides how the seat is judged. A code for the same game leads back even after 20
  // hours, and a code for another game does not after only 1. Without a code the age decides: 1
  // hour leads back, 13 hours do not.
  const cases: [path: string, store: Record<string, string>, leadsTo: string][] = [
    ['/join?code=AB12&pt=token', seat('AB12', 20), '/digital?code=AB12'],
    ['/join?code=WXYZ', seat('AB12', 1), '/join?code=WXYZ'],
    ['/join', seat('AB12', 1), '/digital'],
    ['/join', seat('AB12', 13), '/join'],
  ];
  for (const [from, store, leadsTo] of cases) {
    const { page, asked, kept } = await visit(from, { store });
    // Where the page should stay, its path is right from the start and proves nothing. Only the
    // question to the host shows that it got past the point of leaving.
    await until(
      () => path(page) === leadsTo && (leadsTo.startsWith('/digital') || asked.length),
      `${from} to ${leadsTo}`,
    );
    if (from.includes('pt=')) {
      // First in the list, so the token was spent before the phone was led away. The code can
      // still be read afterwards because the game's page has the same origin.
      assert.deepEqual(asked[0], { path: '/api/claim/link', sent: { token: 'token', deviceId: null } });
      assert.equal(await kept('bingoPassCode'), '7K2M9Q');
    }
  }
});

test('a phone that nobody knows looks in at the hosted site once, and never again in that tab', async () => {
  const context = { ...CONTEXT, signInUrl: `${SITE}/link?return=x`, roundLive: false };
  // With no round live the claim page has no reason to lead on, and without a name the round page
  // does not know the player either. Both would otherwise hide whether a second trip is made.
  const { page, trips, url } = await visit('/claim', { answers: { context, round: { ...ROUND, displayName: null } } });
  await page.getByRole('link', { name: 'Sign in and come straight back' }).waitFor();
  assert.deepEqual(trips, [`${SITE}/link?return=x&probe=1`]);
  assert.equal(path(page), '/claim?nopass=1');
  // The same tab, but an address without `nopass`. That the count stays at one shows that the tab
  // itself remembers the trip.
  await page.goto(`${url}/claim/round`);
  await page.getByRole('link', { name: 'Sign in to your Player Pass' }).waitFor();
  assert.equal(trips.length, 1);

  // When the host says that the hosted site cannot be reached, the page offers the link without
  // trying a trip first.
  const away = await visit('/claim', { answers: { context: { ...context, hostedReachable: false } } });
  await away.page.getByRole('link', { name: 'Sign in and come straight back' }).waitFor();
  assert.deepEqual(away.trips, []);
});

test('who begins to type while the hosted site is slow to answer stays, with what they typed', async () => {
  const { answers, page, phone } = await visit('/claim');
  // `focused` holds back the host's answer until the field has the focus, and `asked` tells when
  // the phone has set off for the hosted site.
  const [focused, asked] = [Promise.withResolvers<void>(), Promise.withResolvers<void>()];
  // Playwright tries the newest route first, so this one replaces that of `visit`. It neither
  // answers nor passes the request on, which leaves the trip hanging.
  await phone.route(`${SITE}**`, () => asked.resolve());
  answers.context = () => focused.promise.then(() => ({ ...CONTEXT, signInUrl: `${SITE}/link?return=x` }));
  await page.reload();
  await page.getByLabel('Your name').focus();
  focused.resolve();
  await asked.promise;
  // The trip is under way by now, so these keys reach a page that is about to be left. It has to
  // give up the trip to keep them.
  await page.keyboard.type('Sam');
  await page.getByRole('link', { name: 'Sign in and come straight back' }).waitFor();
  assert.equal(await page.getByLabel('Your name').inputValue(), 'Sam');
  // No `nopass` in the address: the phone has not been away and come back.
  assert.equal(path(page), '/claim');
});

test('a sign-in that fails is told, and never a dead end', async () => {
  const blocked = { link: refuse(404, 'That sign-in link has expired.') };
  // The same refused sign-in on three pages, each of which must leave another way on: playing as a
  // guest, the form for a new Pass, or the link to get one.
  const join = await visit('/join?pt=old', { answers: { ...blocked, context: { ...CONTEXT, gameLive: true } } });
  await see(join.page, 'That sign-in link has expired. You can still play tonight as a guest.');
  const claim = await visit('/claim?pt=old', { answers: { ...blocked, context: refuse(404, 'Not available') } });
  await see(claim.page, 'That sign-in link has expired.');
  assert.ok(await claim.page.getByLabel('Your name').isVisible());
  const round = await visit('/claim/round?pt=old&mode=paper', { answers: blocked });
  await see(round.page, 'Could not sign you in');
  assert.equal(path(round.page), '/claim/round?mode=paper', 'no step back leads to the token');
  assert.ok(await round.page.getByRole('link', { name: 'Get a Player Pass' }).isVisible());

  const { page, url } = join;
  // Replaced on the prototype, so that both stores refuse to write while reading still works. It
  // takes effect with the next load.
  await page.addInitScript(`Storage.prototype.setItem = () => { throw new Error('blocked') }`);
  // This time the sign-in itself succeeds, so only the refused store can be what the page
  // complains about.
  join.answers.link = { success: true, code: '7K2M9Q', displayName: 'Sam' };
  await page.goto(`${url}/join?pt=new`);
  await see(page, 'This phone is blocking storage');
  assert.ok(await page.getByText('Play on my phone as a guest').isVisible());
});

test('a newcomer gets a Pass, and a refusal leaves what they typed', async () => {
  const context = { ...CONTEXT, businessName: '<b>Harbour</b>' };
  const claim = refuse(409, 'That email address already has a Player Pass.');
  const { page, answers, asked, kept, url } = await visit('/claim', { answers: { context, claim } });
  await page.getByLabel('Your name').fill('Sam <i>');
  // Not a whole address, so the browser's own check stops the form and the first press sends
  // nothing.
  await page.getByLabel('Email address').fill('sam@');
  await page.getByRole('button', { name: 'Create my Pass' }).click();
  await page.getByLabel('Email address').fill('sam@example.com');
  await page.getByLabel('Yes, I’d like to hear from <b>Harbour</b>').check();
  await page.getByRole('button', { name: 'Create my Pass' }).click();
  await see(page, 'That email address already has a Player Pass.');
  const form = { name: 'Sam <i>', email: 'sam@example.com', code: '', consent: true, deviceId: null };
  // Requests without a body, such as the question for the context, are left out, so the list holds
  // just the forms sent.
  assert.deepEqual(
    asked.filter(({ sent }) => sent).map(({ sent }) => sent),
    [form],
    'the browser has held back the first',
  );

  answers.claim = { success: true, code: 'ABCDEF', displayName: 'Sam <i>' };
  // Nothing is typed again: the form still holds what was refused, and only the host's answer has
  // changed.
  await page.getByRole('button', { name: 'Create my Pass' }).click();
  await see(page, 'Welcome, Sam <i>.');
  assert.ok(await page.getByRole('link', { name: 'Claim this round' }).isVisible());
  assert.deepEqual([await kept('bingoPassCode'), await kept('bingoPassName')], ['ABCDEF', null]);

  // The phone now holds a Pass, so the claim page leads on to whatever is running. The code with a
  // space shows that it is encoded on its way into the address: `AB 1` becomes `AB%201`.
  const cases: [context: object, leadsTo: string][] = [
    [{ roundLive: true }, '/claim/round'],
    [{ gameLive: true, gameCode: 'AB 1' }, '/join?code=AB%201'],
  ];
  for (const [change, leadsTo] of cases) {
    answers.context = { ...CONTEXT, ...change };
    await page.goto(`${url}/claim`);
    await until(() => path(page) === leadsTo, leadsTo);
  }
  answers.context = { ...CONTEXT, roundLive: false };
  await page.goto(`${url}/claim`);
  await see(page, 'Welcome back.');
  await see(page, 'The host has not started the game yet.');
});

test('a player who is quicker than the host keeps their Pass code in view', async () => {
  // Held back so that the player has signed up before the host says how things stand.
  const context = Promise.withResolvers<typeof CONTEXT>();
  const { page } = await visit('/claim', { answers: { context: () => context.promise } });
  await page.getByLabel('Your name').fill('Sam');
  await page.getByLabel('Email address').fill('sam@example.com');
  await page.getByRole('button', { name: 'Create my Pass' }).click();
  await see(page, 'Welcome, Sam.');
  // The late answer brings a sign-in address, which must neither send the player away nor clear
  // the code that they have just been given.
  context.resolve({ ...CONTEXT, signInUrl: SITE });
  await page.getByRole('link', { name: 'Claim this round' }).waitFor();
  assert.ok(await page.getByText('7K2M9Q').isVisible());
});

test('a paper player types numbers, reads them back and is counted with what the host answers', async () => {
  // Three cards by default make three boxes, of which the test fills the first and the last.
  const round = { ...ROUND, defaultCards: 3, gameLive: true, gameCode: 'AB12' };
  const claimRound = refuse(409, 'Card 48 has already been claimed.', { reason: 'taken' });
  const { page, answers, asked } = await visit('/claim/round?mode=paper', {
    answers: { round, claimRound },
    store: HELD,
  });
  const boxes = page.getByPlaceholder('Card number');
  const press = (name: string) => page.getByRole('button', { name }).click();
  await press('Claim this round');
  await see(page, 'Enter the number printed on each of your cards.');
  assert.equal(asked[0]?.path, '/api/claim/game-context?code=7K2M9Q&mode=paper');
  await boxes.nth(0).fill(' 47');
  // The middle box stays empty and must not count. The request at the end has `cards: 2`, with
  // `47` freed of its space.
  await boxes.nth(2).fill('48');
  await press('Claim this round');
  await see(page, 'You have entered cards 47 and 48. Is this correct?');
  await press("Yes, that's right");
  await see(page, 'Card 48 has already been claimed.');
  // A refusal keeps the numbers, so the player can correct the one that was taken and need not
  // type them all again.
  assert.equal(await boxes.nth(2).inputValue(), '48');

  // The answer says 4 cards but names two. The page has to tell the numbers that the host sent
  // back, not the count.
  const claimed = { success: true, displayName: 'Sam', cards: 4, cardNumbers: [47, 48], alreadyClaimed: true };
  answers.claimRound = { ...claimed, roundLabel: 'Round 3', venueName: 'The Anchor', playlistName: 'Friday Hits' };
  await press('Claim this round');
  await press("Yes, that's right");
  await see(page, 'Round 3 at The Anchor.');
  await see(page, 'Counted with cards 47, 48 on Friday Hits.');
  // A game is live and has a code, but a player with paper cards has nothing to go back to on the
  // phone.
  assert.equal(await page.getByRole('link', { name: 'Back to the game' }).isVisible(), false);
  assert.deepEqual(asked.at(-1)?.sent, { code: '7K2M9Q', mode: 'paper', cards: 2, cardNumbers: ['47', '48'] });
});

test('the round page says how the player stands, or why there is nothing to claim', async () => {
  const phone = { mode: 'digital', needsCardNumbers: false };
  // The refusals differ in whose words are shown: a 404 gets the page's own explanation, the 429
  // and the `unavailable` 502 pass on the host's message, and a plain 500 becomes a general one.
  // The two cases with a single card also check the singular.
  const cases: [round: unknown, text: string | RegExp][] = [
    [{ ...ROUND, ...phone, issuedCards: 1 }, 'You were issued 1 card for this round.'],
    [{ ...ROUND, ...phone }, 'How many cards are you playing?'],
    [
      { ...ROUND, alreadyClaimed: true, claimedCards: 2, cardNumbers: [7, 12] },
      'You are counted for this round with cards 7, 12.',
    ],
    [{ ...ROUND, ...phone, alreadyClaimed: true, claimedCards: 1 }, 'You are counted for this round with 1 card.'],
    [{ ...ROUND, live: false }, 'No game running'],
    [refuse(404, 'Not available'), 'Player Passes are not switched on for this game.'],
    [refuse(429, 'Too many lookups from this connection.'), 'Too many lookups from this connection.'],
    [refuse(502, 'The host is reconnecting.', { error: 'unavailable' }), 'The host is reconnecting.'],
    [refuse(500, 'Something went wrong'), 'Could not reach the host'],
  ];
  for (const [round, text] of cases) {
    const { page } = await visit('/claim/round', { answers: { round }, store: HELD });
    await see(page, text);
  }

  const { page, kept } = await visit('/claim/round', {
    answers: { round: { ...ROUND, displayName: null }, context: { ...CONTEXT, passUrl: SITE } },
    store: HELD,
  });
  await see(page, 'Who are you?');
  await page.getByRole('link', { name: 'Sign in to your Player Pass' }).waitFor();
  assert.equal(await kept('bingoPassCode'), null, 'a code that this host does not know sends nobody in circles');
});

test("a Pass is shown with its badges, whoever's it is", async () => {
  // The markup in the name would vanish from the text if it were taken for a tag.
  const badge = { name: 'Regular <b>', description: 'Ten games', colour: 'ec4899', awarded_at: '' };
  // `constructor` is a name that plain objects inherit. A lookup of the drawing by name alone
  // would find a function there and not notice that no such drawing exists.
  const pass = {
    ...PASS,
    badges: [
      { ...badge, icon: 'Music' },
      { ...badge, icon: 'constructor' },
    ],
    standings: [{ ...badge, icon: 'Award', position: 2 }],
  };
  const { page, answers, asked, kept, phone, url } = await visit('/pass?code=OTHER1', {
    answers: { pass },
    store: HELD,
  });
  await see(page, 'Currently #2');
  assert.equal(asked[0]?.path, '/api/pass/OTHER1');
  // Looking at somebody else's Pass must not replace the player's own code on the phone.
  assert.equal(await kept('bingoPassCode'), '7K2M9Q');
  // The number of parts in each drawing serves to tell them apart without comparing the shapes.
  const drawings = await page.locator('li svg').evaluateAll((icons) => icons.map((icon) => icon.childNodes.length));
  assert.deepEqual(drawings, [2, 3, 2], 'a badge without a drawing has the usual one');

  answers.pass = refuse(404, 'No Pass with that code');
  await page.goto(`${url}/pass`);
  await see(page, 'No Pass with that code');
  answers.pass = PASS;
  // The page trims what is typed but leaves its case alone: the request below asks for `7k2m9q`,
  // still in small letters.
  await page.getByRole('textbox').fill(' 7k2m9q ');
  await page.getByRole('textbox').press('Enter');
  await see(page, 'No badges yet — keep playing.');
  assert.equal(asked.at(-1)?.path, '/api/pass/7k2m9q');
  assert.deepEqual(phone.errors, []);
});

test('every page fits a small phone with large text, and what is pressed is large enough', async () => {
  // Long words that cannot be broken at a space are what pushes a narrow page wider.
  const name = 'Bartholomew Maximilian Featherstonehaugh';
  const round = { ...ROUND, displayName: name, venueName: name, defaultCards: 6, maxCards: 6 };
  const context = { ...CONTEXT, businessName: name, passUrl: SITE, roundLive: false };
  const badge = { name, description: name, icon: 'Award', colour: 'ec4899', awarded_at: '' };
  const pass = { ...PASS, displayName: name, cardsPlayed: 12_345, badges: Array(12).fill(badge) };
  const answers = { round, context, pass };
  // The second text is one to wait for before measuring, so that the page is measured with the
  // host's answer in it and not while it is still empty.
  const pages: [path: string, ready: string, store?: Record<string, string>][] = [
    ['/join', 'Sign in to your own Pass', HELD],
    ['/claim?nopass=1', 'Sign in and come straight back'],
    ['/claim', 'See your Pass', HELD],
    ['/claim/round', 'Claim this round', HELD],
    ['/pass', '12345', HELD],
  ];
  for (const [from, ready, store] of pages) {
    const { page } = await visit(from, { answers, store });
    await see(page, ready);
    for (const [width, height] of [
      [320, 568],
      [844, 390],
    ] as const) {
      await page.setViewportSize({ width, height });
      for (const text of ['100%', '200%']) {
        // The style tags pile up on the page and the last one wins, so 100% at the second size
        // does undo the 200% left by the first.
        await page.addStyleTag({ content: `html { font-size: ${text} }` });
        // `offsetParent` is null for an element that is not displayed, which leaves hidden buttons
        // out. Checkboxes are exempt from the 44 pixels; the label in the consent row is measured
        // instead.
        const faults = await page.evaluate<string[]>(`[
          ...(document.documentElement.scrollWidth > innerWidth ? ['scrolls sideways'] : []),
          ...[...document.querySelectorAll('a, button, select, input:not([type=checkbox]), #consent-row label')]
            .filter((element) => element.offsetParent && element.getBoundingClientRect().height < 44)
            .map((element) => 'too small: ' + element.textContent),
        ]`);
        assert.deepEqual(faults, [], `${from} at ${width}x${height}, text at ${text}`);
      }
    }
  }
});

test("what is pressed next stays above the phone's keyboard, and so does the field", async () => {
  const { page } = await visit('/claim/round', { answers: { round: { ...ROUND, defaultCards: 4 } }, store: HELD });
  await see(page, 'Playing as Sam.');
  // Four cards make four boxes, so this is the last field, the one nearest to the button.
  const [field, button] = [page.getByLabel('Card number 4'), page.getByRole('button', { name: 'Claim this round' })];
  const check = async (bottom: number) => {
    const boxes = async () => [await field.boundingBox(), await button.boundingBox()] as const;
    // From top to bottom: the field, the button, then the edge given. With an edge of 300, a
    // button that starts at 250 and is 44 high ends at 294 and passes. A box is null while its
    // element is not shown, and the polling then goes on.
    await until(async () => {
      const [typed, pressed] = await boxes();
      return (
        typed && pressed && typed.y >= 0 && typed.y + typed.height <= pressed.y && pressed.y + pressed.height <= bottom
      );
    }, 'the field above the button, and both above the keyboard');
  };
  // Android makes the page smaller.
  await page.setViewportSize({ width: 320, height: 300 });
  await field.focus();
  await check(300);

  // An iPhone lays the keyboard over the page.
  await page.setViewportSize({ width: 320, height: 568 });
  // The page keeps its height of 568 and only the visible part shrinks to 300. The property has no
  // setter, so it is defined anew, and the event is sent by hand because the browser has seen no
  // change.
  await page.evaluate(`
    Object.defineProperty(visualViewport, 'height', { value: 300 });
    visualViewport.dispatchEvent(new Event('resize'));
  `);
  await check(300);
});
