/*
 * Exercises the account's handlers as a page would call them, against a sandbox of the account
 * server. Most tests first sync, then change the local profile, the server's record or both, and
 * sync again. They then compare three things: the stored profile, the sandbox's record, and the
 * requests and pushes in between. Faults set in the sandbox by path stand for a server that
 * refuses, breaks or cannot be reached.
 */
import assert from 'node:assert/strict';
import { beforeEach, mock, test } from 'node:test';
import type { Profile } from '../../lib/common/account/profile.ts';
import { HOST, paths, requests, sandbox } from '../../test/support/account.ts';
import { until } from '../../test/support/until.ts';

const { openTestDatabase } = await import('../../test/support/database.ts');
const { openConsole } = await import('../../test/support/console.ts');
const { consentBusinessName, registerAccount } = await import('./index.ts');

// The handlers are registered once for all tests, while each test gets its database and sign-in
// from beforeEach.
registerAccount();
const page = await openConsole();
for (const level of ['log', 'error'] as const) mock.method(console, level, () => {});

/**
 * This is the sandbox's own record and not a copy. Reading it shows what the server holds, and
 * assigning to it plays a change made elsewhere.
 */
const account = sandbox.accounts.find(HOST.email);
const stored = () => page.ask('get-profile') as Promise<Profile>;

beforeEach(async () => {
  openTestDatabase();
  sandbox.switches.faults = {};
  // Edits that reach the sandbox outlive the test that made them, so the names are put back before
  // the sign-in.
  Object.assign(account ?? {}, { businessname: 'Harbour Bingo', firstname: 'Robin', lastname: 'Vale' });
  await page.ask('login', HOST);
  // Cleared after the sign-in, so that a test only counts the requests and pushes it causes
  // itself.
  requests.length = 0;
  page.pushes.length = 0;
});

test('a first sign-in takes the account as it is; later edits go up, alone', async () => {
  await page.ask('sync-local-profile');
  const { id, businessName, email, organisation_id } = await stored();
  assert.deepEqual([id, businessName, email, organisation_id], [account?.id, 'Harbour Bingo', HOST.email, null]);
  assert.deepEqual(paths(), ['GET /profiles/me']);
  assert.deepEqual(page.pushes, [{ channel: 'update-footer', values: [await stored()] }]);

  requests.length = 0;
  // The business name given here is the placeholder. It must not overwrite the real one on the
  // server, so the update carries the first name alone, and the sync brings Harbour Bingo back.
  await page.ask('update-profile', { id, firstName: 'Ada', businessName: 'Your Business Name' });
  assert.ok((await page.ask('sync-local-profile')).success);
  // The account is read before the update, to see what it holds, and again after it, to store what
  // the server made of it.
  assert.deepEqual(paths(), ['GET /profiles/me', 'POST /profiles/update', 'GET /profiles/me']);
  assert.equal(requests[1]?.body, '{"firstname":"Ada"}');
  const synced = await stored();
  assert.deepEqual([synced.firstName, synced.businessName], ['Ada', 'Harbour Bingo']);
});

test('an edited name reaches the account although its address changed on the server', async (context) => {
  await page.ask('sync-local-profile');
  const { id } = await stored();
  await page.ask('update-profile', { id, firstName: 'Ada' });
  Object.assign(account ?? {}, { email: 'robin@quay.example' });
  // beforeEach puts back the names but not the address, and the tests after this one sign in with
  // the old address.
  context.after(() => Object.assign(account ?? {}, { email: HOST.email }));
  assert.ok((await page.ask('sync-local-profile')).success);
  assert.deepEqual([account?.firstname, (await stored()).email], ['Ada', 'robin@quay.example']);
});

test('a name that was changed elsewhere is not changed back by an edit of another one', async () => {
  await page.ask('sync-local-profile');
  Object.assign(account ?? {}, { businessname: 'Quay Bingo' });
  // Harbour Bingo is what the last sync stored, so sending it again is no edit, although the
  // server has moved on to Quay Bingo. Only the first name differs from what was synced, and only
  // it goes up.
  await page.ask('update-profile', { id: (await stored()).id, businessName: 'Harbour Bingo', firstName: 'Ada' });
  assert.ok((await page.ask('sync-local-profile')).success);
  assert.deepEqual([account?.businessname, account?.firstname], ['Quay Bingo', 'Ada']);
  assert.equal((await stored()).businessName, 'Quay Bingo');
});

test("a profile that could not be read at the sign-in is read later, and meanwhile nobody else's stands for it", async (context) => {
  await page.ask('sync-local-profile');
  const other = { email: 'mo@mill.example', password: 'a watermill' };
  const mill = sandbox.accounts.add({
    email: other.email,
    businessname: 'Mill Bingo',
    firstname: 'Mo',
    lastname: 'Reed',
    organisation_id: null,
  });
  sandbox.accounts.setPassword(mill, other.password);
  sandbox.switches.faults = { '/profiles/me': 'drop' };
  // Mocked before the sign-in, so that a timer started when the profile cannot be read already
  // runs on the clock that the test moves.
  context.mock.timers.enable({ apis: ['setTimeout'] });
  assert.ok((await page.ask('login', other)).success);
  assert.equal((await page.ask('sync-local-profile')).success, false);
  const { id, businessName, firstName } = await stored();
  // The sign-in went through without a profile. The placeholder and the empty name show that
  // nothing of Harbour Bingo was left standing, and with no real business name nobody is asked for
  // consent.
  assert.deepEqual([businessName, firstName, consentBusinessName()], ['Your Business Name', null, null]);

  await page.ask('update-profile', { id, firstName: 'Moira' });
  sandbox.switches.faults = {};
  requests.length = 0;
  // No sync is asked for from here on. Moving the clock by a minute has to be enough to have the
  // profile read.
  context.mock.timers.tick(60_000);
  context.mock.timers.reset();
  await until(async () => (await stored()).businessName === 'Mill Bingo', 'the profile');
  // The edit made before the profile was first read still goes up, while the placeholder beside it
  // does not replace Mill Bingo.
  assert.deepEqual([mill.businessname, mill.firstname], ['Mill Bingo', 'Moira']);
  assert.equal((await stored()).firstName, 'Moira');
});

test('a refused name is reported and stays with the host; the others reach the server', async () => {
  await page.ask('sync-local-profile');
  // 121 characters is one more than the server takes. The other two names are fine and must not be
  // held back by it.
  const typed = { businessName: 'x'.repeat(121), firstName: 'Ada', lastName: 'Moss' };
  await page.ask('update-profile', { id: (await stored()).id, ...typed });
  const updates = { businessname: typed.businessName, firstname: typed.firstName, lastname: typed.lastName };
  const refusal = 'The business name can have 120 characters at most.';
  assert.deepEqual(await page.ask('update-server-profile', { updates }), { error: refusal });
  assert.deepEqual([account?.businessname, account?.firstname, account?.lastname], ['Harbour Bingo', 'Ada', 'Moss']);
  const { businessName, firstName } = await stored();
  assert.deepEqual([businessName, firstName], [typed.businessName, 'Ada']);
  // The long name is still stored and still differs from the account's, so the next sync meets the
  // same refusal instead of passing it over.
  assert.deepEqual(await page.ask('sync-local-profile'), { success: false, error: refusal });
});

test('names given to a new account do not reach the one that was signed in before', async () => {
  await page.ask('sync-local-profile');
  const names = { businessName: 'The Crown', firstName: 'Ada', lastName: 'Moss' };
  // The new address marks the names as another account's. The sync for the host who is still
  // signed in sends none of them and brings that host's own name back.
  await page.ask('update-profile', { id: (await stored()).id, email: 'ada@crown.example', ...names });
  assert.ok((await page.ask('sync-local-profile')).success);
  assert.equal(account?.businessname, 'Harbour Bingo');
  assert.equal((await stored()).businessName, 'Harbour Bingo');
});

test('a sync that fails leaves the profile as it was', async () => {
  await page.ask('sync-local-profile');
  // An edit has to be waiting, or the sync would send no update and the two faults on that path
  // would never be met. Since each failure leaves it waiting, it serves all the cases.
  await page.ask('update-profile', { id: (await stored()).id, firstName: 'Ada' });
  const before = await stored();
  const cases = [
    ['/profiles/me', { status: 500, message: 'Down for repairs' }, 'Down for repairs'],
    ['/profiles/me', 'html-502', 'Server returned 502'],
    ['/profiles/update', { status: 500, message: 'Down for repairs' }, 'Down for repairs'],
    ['/profiles/update', 'drop', 'The account server cannot be reached. Check your internet connection.'],
  ] as const;
  for (const [path, fault, error] of cases) {
    sandbox.switches.faults = { [path]: fault };
    assert.deepEqual(await page.ask('sync-local-profile'), { success: false, error });
    assert.deepEqual(await stored(), before);
  }

  page.pushes.length = 0;
  // The token can still be renewed here. The second refusal is then taken as meant for this
  // request, and the host is not signed out.
  sandbox.switches.faults = { '/profiles/me': { status: 403 } };
  assert.equal((await page.ask('sync-local-profile')).error, 'forbidden');
  assert.deepEqual(page.pushes, [], 'the host is still signed in');
  // Now the renewal is refused as well, so the tokens are cleared and the page is told. The sync
  // after this one finds no token and ends with "Not logged in".
  sandbox.switches.faults['/auth/refresh'] = { status: 401 };
  assert.equal((await page.ask('sync-local-profile')).error, 'forbidden');
  assert.deepEqual(
    page.pushes.map(({ channel }) => channel),
    ['token-expired', 'token-forbidden'],
  );
  assert.deepEqual(await page.ask('sync-local-profile'), { success: false, error: 'Not logged in' });
});

test('the local profile is only saved when there is one and something to save', async () => {
  const { id } = await stored();
  // The device id is not among the fields that can be saved this way, so a change of it alone
  // counts as nothing to save.
  const cases = [
    [{ id: '' }, 'Missing profile ID'],
    [{ id, deviceId: 'other' }, 'No fields to update'],
    [{ id: 'unknown', firstName: 'Ada' }, 'Profile not found'],
  ] as const;
  for (const [change, error] of cases) assert.deepEqual(await page.ask('update-profile', change), { error });
  // Null is a value to store, which empties the name, and not the same as a field left out.
  assert.deepEqual(await page.ask('update-profile', { id, firstName: null }), { success: true });
});

test('an organisation is read and renamed by those who have one', async () => {
  assert.deepEqual(await page.ask('get-organisation'), { organisation: null });
  // beforeEach does not take this back, and the first test expects an account without an
  // organisation, so this test has to come after it.
  Object.assign(account ?? {}, { organisation_id: 'trial-organisation' });
  assert.equal((await page.ask('get-organisation')).organisation?.name, 'Harbour Street Venues');
  const renamed = await page.ask('rename-organisation', { name: 'Quay Venues' });
  assert.equal(renamed.success && renamed.organisation.name, 'Quay Venues');
  // The handler passes an empty name on unchecked, so these are the server's own words.
  assert.deepEqual(await page.ask('rename-organisation', { name: '' }), {
    success: false,
    error: 'The name cannot be empty.',
  });
  sandbox.switches.faults = { '/organisations/me': 'html-502' };
  assert.deepEqual(await page.ask('rename-organisation', { name: 'X' }), {
    success: false,
    error: 'Server returned 502',
  });
});
