/*
 * Opens the console page in a browser and checks what a host sees and can do there, from signing
 * in to the frame around the screens. The core behind the page is a set of plain functions:
 * coreWith gives the answers that a page needs, and a test lays its own over them. Answers read
 * their variables when they are called, so a test can change a session or use up a queue while the
 * page runs. Most steps wait for a text or heading before the next one, because the page gets its
 * answers asynchronously.
 */
import assert from 'node:assert/strict';
import { describe, test } from 'node:test';
import type { GameHistoryEntry } from '../../../lib/common/game/game-history.ts';
import { type CoreAnswers, openConsolePage } from '../../../test/support/core-api.ts';
import { until } from '../../../test/support/until.ts';

/**
 * The business name holds an ampersand and tags on purpose: a page that took it for markup would
 * not show these characters as they stand here.
 */
const host = {
  id: 'host',
  businessName: 'The Fox & <b>Fiddle</b>',
  email: 'nina@fox.example',
  firstName: 'Nina',
  lastName: 'Okafor',
  deviceId: null,
  organisation_id: null,
};

/** A core whose session is what `session.token` says. */
const coreWith = (session: { token: string | null }, more: CoreAnswers = {}): CoreAnswers => ({
  profile: { get: () => host, sync: () => ({ success: false, error: 'offline' }) },
  players: { isEnabled: () => false },
  videos: { list: () => [] },
  playlists: { list: () => [], listWithCards: () => [] },
  history: { list: () => [] },
  ...more,
  auth: { getToken: () => session.token, ...more.auth },
});

/**
 * Shared by the tests that start with a session. None of them writes to it; a test that changes
 * its token has to bring an object of its own.
 */
const signedIn = { token: 'token' };

// Goes through both ends of a login: the refusal must show the core's own message, the success
// must lead to Home with the host's name as its heading.
test('a host signs in after a refusal, and names are only ever text', async () => {
  // The login answer below writes to this object and getToken reads it, so that the session begins
  // when the right password arrives.
  const session: { token: string | null } = { token: null };
  const { page } = await openConsolePage(
    coreWith(session, {
      auth: {
        // The token has to be in the session before the answer goes out. After a success the page
        // reads getToken again, and would report a session that ended while signing in if it still
        // found null. The failed answer of profile.sync doesn't matter here, as login waits for it
        // but doesn't look at it.
        login: (email, password) => {
          if (password !== 'right') return { error: '<i>Wrong</i> password' };
          assert.equal(email, 'nina@fox.example');
          session.token = 'token';
          return { success: true, token: 'token' };
        },
      },
    }),
  );
  await page.getByLabel('Email').fill('nina@fox.example');
  await page.getByLabel('Password').fill('wrong');
  await page.keyboard.press('Enter');
  // The tags are part of the text that is looked for. Had the page rendered them, it would read
  // "Wrong password" and this wait would run out.
  await page.getByText('<i>Wrong</i> password').waitFor();
  await page.getByLabel('Password').fill('right');
  await page.keyboard.press('Enter');
  await page.getByRole('heading', { name: 'The Fox & <b>Fiddle</b>' }).waitFor();
});

// Follows a five-letter password from the sign-in fields into the account form, where it must be
// stopped although it wasn't typed there.
test('no account is created with a password that is too short, wherever it was typed', async () => {
  const created: unknown[] = [];
  // Notes each request before refusing it. The refusal makes its message appear, which tells the
  // test that the request has come back.
  const signup = (account: object) => {
    created.push(account);
    return { error: 'Taken' };
  };
  const { page } = await openConsolePage(coreWith({ token: null }, { auth: { signup } }));
  await page.getByLabel('Email').fill('nina@fox.example');
  await page.getByLabel('Password').fill('short');
  await page.getByRole('button', { name: 'Create an Account' }).click();
  // Two spaces, not an empty field: together with the untouched first and last name this makes the
  // three "Required" counted below. The address isn't among them, as it came along from the
  // sign-in fields.
  await page.getByLabel('Business name').fill('  ');
  await page.keyboard.press('Enter');
  assert.equal(await page.getByText('Required', { exact: true }).count(), 3, 'blanks are no name');
  // The first field at fault gets the focus, so the host can type on without looking for it.
  assert.equal(await page.getByLabel('Business name').evaluate((field) => field === document.activeElement), true);
  for (const name of ['Business name', 'First name', 'Last name']) await page.getByLabel(name).fill('Fox');
  await page.getByText('Required', { exact: true }).first().waitFor({ state: 'detached' });
  await page.keyboard.press('Enter');
  // With the names filled in, "short" is what still stops the form, and the focus goes to the
  // password. The wait also makes sure that this press has been dealt with before the password
  // changes.
  await page.locator('[type=password]:focus').waitFor();
  await page.getByLabel('Choose a password').fill('longer');
  await page.keyboard.press('Enter');
  await page.getByText('Taken').waitFor();
  // Three presses of Enter, one request: the blank names and the short password never reached the
  // core.
  assert.equal(created.length, 1);
});

// Walks through the reset with one wrong code on the way, then looks at what the sign-in fields
// hold afterwards.
test('a forgotten password is reset, and signing in starts with the same address and no password', async () => {
  const { page } = await openConsolePage(
    coreWith(
      { token: null },
      {
        auth: {
          // Answers without an error only for the address typed on the sign-in screen, so the code
          // step is reached only if that address was carried over.
          forgotPassword: ({ email }) => (email === 'nina@fox.example' ? {} : { error: 'No such account' }),
          resetPassword: ({ otp }) => (otp === '123456' ? {} : { error: 'The code is wrong' }),
        },
      },
    ),
  );
  await page.getByLabel('Email').fill('nina@fox.example');
  await page.getByLabel('Password').fill('old');
  await page.getByRole('button', { name: 'Forgot password?' }).click();
  await page.getByRole('button', { name: 'Send Reset Code' }).click();
  await page.getByLabel('6-digit code').fill('000000');
  await page.getByLabel('New password').fill('new');
  await page.keyboard.press('Enter');
  await page.getByText('The code is wrong').waitFor();
  // Only the code is typed again. The new password must have outlived the refusal, or this second
  // try could not go through.
  await page.getByLabel('6-digit code').fill('123456');
  await page.keyboard.press('Enter');
  await page.getByText('You can now sign in.').waitFor();
  assert.equal(await page.getByLabel('Email').inputValue(), 'nina@fox.example');
  // The old password was typed before the reset and is no longer right, so it must not come back
  // with the address.
  assert.equal(await page.getByLabel('Password').inputValue(), '');
});

// Plays two races: an answer that arrives after the host has gone back, and a double press whose
// second request fails after the first has worked.
test('fast presses and late answers leave the host where they went', async () => {
  // Held open by the test, so that the first code request is still running when the host leaves
  // the form.
  const late = Promise.withResolvers<object>();
  // One answer for each press of "Send Reset Code", in this order: the late one, a plain success,
  // a refusal.
  const codes = [late.promise, {}, { error: 'Too many codes' }];
  // The second answer is for the second half of the double click, as a code that has been used
  // can't be used again.
  const resets = [{}, { error: 'The code is spent' }];
  const { page } = await openConsolePage(
    coreWith(
      { token: null },
      {
        auth: {
          forgotPassword: () => codes.shift() ?? {},
          resetPassword: () => resets.shift() ?? {},
        },
      },
    ),
  );
  const button = (name: string) => page.getByRole('button', { name });
  await button('Forgot password?').click();
  await page.getByLabel('Email').fill('nina@fox.example');
  await button('Send Reset Code').click();
  await button('Back to sign in').click();
  // The answer comes when the host is back at signing in. Its notice may appear, but the host must
  // stay there: the next step needs the "Forgot password?" button of that screen.
  late.resolve({});
  await page.getByText('A 6-digit reset code has been sent.').waitFor();
  await button('Forgot password?').click();
  await button('Send Reset Code').click();
  await page.getByLabel('6-digit code').fill('123456');
  await page.getByLabel('New password').fill('new');
  await button('Set New Password').dblclick();
  await page.getByText('You can now sign in.').waitFor();

  await button('Forgot password?').click();
  await button('Send Reset Code').click();
  // This refusal belongs to the newest request and does have to show, unlike the one from the
  // spent code.
  await page.getByText('Too many codes').waitFor();
  // An empty queue proves that both presses reached the core, so the failed second answer really
  // was given and the next check isn't met by chance.
  assert.deepEqual(resets, []);
  assert.equal(await page.getByText('Reset failed').count(), 0, 'it has worked');
});

// The push arrives on Play Game, away from Home, and the sign-in screen must replace the sidebar
// too, not only the screen beside it.
test('the end of the session shows the sign-in screen at once, from any screen', async () => {
  const { page, push } = await openConsolePage(coreWith(signedIn));
  await page.getByRole('link', { name: 'Play Game' }).click();
  await page.getByRole('heading', { name: 'Play Game' }).waitFor();
  // Reaches the listener that initialize registered. It sets the message only while the store has
  // a session, which is why the test waits for a signed-in screen first.
  await push('auth.onTokenExpired');
  await page.getByText('Your session has ended').waitFor();
  assert.equal(await page.getByRole('navigation').count(), 0);
});

describe('the frame', () => {
  // Opens a page for each setting and compares the entry right after Venues, which checks both
  // that Players is there and where it stands.
  test('lists Players after Venues while Player Passes are on', async () => {
    for (const on of [true, false]) {
      const { page } = await openConsolePage(coreWith(signedIn, { players: { isEnabled: () => on } }));
      // With passes on, the link comes once the core has answered. With passes off nothing will
      // appear, so the wait is for a text that Home shows after its own reading.
      if (on) await page.getByRole('link', { name: 'Players' }).waitFor();
      else await page.getByText('No games played yet').waitFor();
      const labels = await page.getByRole('navigation').getByRole('link').allTextContents();
      assert.equal(labels[labels.indexOf('Venues') + 1], on ? 'Players' : 'Pre-Event Promo');
    }
  });

  // The low window makes the screen longer than its place, so that PageDown has something to
  // scroll.
  test('hands the keyboard to the screen it opens', async () => {
    const { page } = await openConsolePage(coreWith(signedIn), { height: 320 });
    await page.getByRole('link', { name: 'Backup & Restore' }).click();
    await page.getByRole('main', { name: 'Backup & Restore' }).waitFor();
    await page.keyboard.press('PageDown');
    // A scrollTop of 0 counts as not yet, so this ends only once the screen has moved. That
    // happens only if the keys go to it and not to the sidebar link that was pressed.
    await page.waitForFunction(() => document.querySelector('main')?.scrollTop);
    await page.keyboard.press('Tab');
    assert.equal(await page.evaluate('document.activeElement.textContent'), 'Export Configuration');
  });

  // The look has to outlive a reload. The collapsed sidebar is state of the layout alone and
  // starts afresh.
  test('keeps the chosen look, not the collapsed sidebar, and stays usable by name when collapsed', async () => {
    const { page } = await openConsolePage(coreWith(signedIn));
    await page.getByRole('button', { name: 'Switch to light mode' }).click();
    await page.getByRole('button', { name: 'Collapse sidebar' }).click();
    // The link is found by its name while the sidebar is collapsed, so the name must still be
    // there for assistive technology.
    await page.getByRole('link', { name: 'Backup & Restore' }).press('Enter');
    await page.getByRole('heading', { name: 'Backup & Restore', level: 1 }).waitFor();
    await page.reload();
    await page.getByRole('button', { name: 'Switch to dark mode' }).waitFor();
    await page.getByRole('button', { name: 'Collapse sidebar' }).waitFor();
    assert.equal(await page.evaluate('document.documentElement.className'), 'light');
    // Without its script bundles the page can't run initTheme, so a class of "light" after this
    // reload must have been set by the page itself.
    await page.route('**/assets/*.js', (route) => route.abort());
    await page.reload();
    assert.equal(await page.evaluate('document.documentElement.className'), 'light', 'from the first paint on');
  });
});

// Takes one long name that runs from left to right, one that runs from right to left, and a short
// one that fits.
test('a name too long for its place starts with its first word in every script, and shows whole beside the pointer', async () => {
  // Twenty repeats make the first name 619 letters long, far more than a line of the list can
  // show.
  const long = ['Friday night and the one after ', 'الجمعة والليلة التي بعدها '].map((text) => text.repeat(20).trim());
  const names = [...long, 'Short'];
  const games = names.map((playlistName, id) => ({ id, playlistName, datetime: '2026-12-18T20:00:00.000Z' }));
  const { page } = await openConsolePage(
    coreWith(signedIn, { history: { list: () => games as unknown as GameHistoryEntry[] } }),
  );
  for (const name of names) {
    const text = page.getByText(name);
    await text.hover();
    // Measures the first letter alone. In Arabic it stands at the right end, so a name cut on the
    // wrong side would push it out of its place; one pixel of tolerance allows for rounding.
    const startsInside = await text.evaluate((place) => {
      const firstLetter = document.createRange();
      firstLetter.setStart(place.firstChild as Text, 0);
      firstLetter.setEnd(place.firstChild as Text, 1);
      const { left, right } = firstLetter.getBoundingClientRect();
      const { left: from, right: to } = place.getBoundingClientRect();
      return left >= from - 1 && right <= to + 1;
    });
    assert.equal(startsInside, true, name);
    // The title is what shows the whole name beside the pointer. A name that fits has none, since
    // it would only repeat itself.
    assert.equal(await text.getAttribute('title'), name === 'Short' ? null : name);
  }
});

// Imports fail with messages of 27, 335 and 1679 letters. Each must fit below the screen, and only
// "Show All" may let one grow over it.
test('a message of any length leaves the whole screen free, until the host wants to read all of it', async () => {
  const errors = [1, 12, 60].map((times) => 'The file could not be read. '.repeat(times).trim());
  const [short = '', , long = ''] = errors;
  // One answer for each press of Import: the three lengths, then the short one again after the
  // long message was opened.
  const left = [...errors, short];
  const importOne = () => ({ success: false as const, error: left.shift() ?? '' });
  const { page } = await openConsolePage(
    coreWith(signedIn, { playlists: { importOne, list: () => [], listWithCards: () => [] } }),
  );
  await page.getByRole('link', { name: 'Playlists' }).click();
  const messages = page.getByRole('region', { name: 'Messages' });
  const message = (text: string) => messages.getByRole('alert').filter({ hasText: text });
  // True when the message begins at or under the lower edge of the screen and ends no lower than
  // 720. A box that is missing counts as false, so until can go on asking while the message is on
  // its way.
  const isBelowScreen = async (text: string) => {
    const [screen, box] = await Promise.all([page.getByRole('main').boundingBox(), message(text).boundingBox()]);
    return !!screen && !!box && box.y >= screen.y + screen.height && box.y + box.height <= 720;
  };
  for (const error of errors) {
    await page.getByRole('button', { name: 'Import' }).click();
    await until(() => isBelowScreen(error), `a message of ${error.length} letters below the screen`);
  }
  await messages.getByRole('button', { name: 'Show All' }).click();
  await until(async () => !(await isBelowScreen(long)), 'the whole message');
  // Nothing of the paragraph is left to scroll to, so opening it has shown the whole text.
  assert.equal(
    await message(long)
      .locator('p')
      .evaluate((text) => text.scrollHeight <= text.clientHeight),
    true,
  );
  // The opened message must not leave its size to the next one, which has to be back below the
  // screen.
  await page.getByRole('button', { name: 'Import' }).click();
  await until(() => isBelowScreen(short), 'the next message in its line');
});

// Puts a frame into the page with a script without a nonce, an image with an error handler, and a
// script that carries the page's nonce. Only the last may run.
test('markup that slips in from outside runs nothing, the previewed card runs its script', async () => {
  const { page } = await openConsolePage(coreWith(signedIn));
  await page.getByText('No games played yet').waitFor();
  // The frame takes over the page's content policy, whose nonce is read from the meta element. Its
  // permitted script posts on load, which waits for the image to fail, so anything else that ran
  // would be in the list before "frame" ends the wait.
  const ran = await page.evaluate(`new Promise((done) => {
    const ran = [];
    addEventListener('message', ({ data }) => {
      ran.push(data);
      if (data === 'frame') done(ran);
    });
    const rule = document.querySelector('meta[content*=nonce]').content;
    const nonce = /nonce-([^']+)/.exec(rule)[1];
    const frame = document.createElement('iframe');
    frame.srcdoc = '<script>parent.postMessage("foreign", "*")</script>'
      + '<img src="data:," onerror="parent.postMessage(\\'handler\\', \\'*\\')">'
      + '<script nonce="' + nonce + '">onload = () => parent.postMessage("frame", "*")</script>';
    document.body.append(frame);
  })`);
  assert.deepEqual(ran, ['frame']);
});
