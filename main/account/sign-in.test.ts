/*
 * Sends sign-in, sign-up and password requests from a page through the registered handlers to a
 * sandbox server, whose faults a test sets by path. Before each test the database is opened anew,
 * timers and faults are cleared and the list of requests is emptied, so that no fault reaches the
 * next test. `getAuthToken` tells whether somebody is signed in.
 */
import assert from 'node:assert/strict';
import { beforeEach, mock, test } from 'node:test';
import type { Fault } from '../../sandbox/server.ts';
import { DEADLINES, HOST, lines, requests, sandbox } from '../../test/support/account.ts';

/**
 * Static imports are evaluated first, so the support module has finished before the database and
 * account modules load.
 */
const { openTestDatabase } = await import('../../test/support/database.ts');
const { openPage } = await import('../../test/support/page.ts');
const { row, run } = await import('../database/index.ts');
const { getDeviceId, registerAccount } = await import('./index.ts');
const { getAuthToken } = await import('./tokens.ts');

registerAccount();
const page = openPage();
mock.method(console, 'error', () => {});

beforeEach(() => {
  openTestDatabase();
  mock.timers.reset();
  sandbox.switches.faults = {};
  requests.length = 0;
});

test('a new host creates an account, signs in, and gets back in after forgetting the password', async () => {
  const email = 'new@harbour.example';
  const names = { businessname: 'New Bingo', firstname: 'Ada', lastname: '' };
  const created = await page.ask('signup', { email, ...names });
  assert.ok(created.success);
  assert.equal(created.device_id, getDeviceId());
  assert.equal(getAuthToken(), null, 'nobody is signed in yet');
  const { device_id } = created;
  assert.deepEqual(await page.ask('set-password', { email, password: 'first password', device_id }), { success: true });
  assert.deepEqual(await page.ask('login', { email, password: 'first password' }), {
    success: true,
    token: getAuthToken(),
  });

  await page.ask('forgot-password', { email });
  // The code is the last six characters of the newest line. A wrong one is tried first and must
  // not use up the right one.
  const reset = { email, otp: lines.at(-1)?.slice(-6) ?? '', newPassword: 'second password' };
  assert.match((await page.ask('reset-password', { ...reset, otp: 'wrong' })).error ?? '', /code/);
  // A reset answers with the server's record as it stands, so success shows in the absence of an
  // error.
  assert.equal((await page.ask('reset-password', reset)).error, undefined);
  assert.ok((await page.ask('login', { email, password: 'first password' })).error);
  assert.ok((await page.ask('login', { email, password: 'second password' })).success);
});

test('every failure is answered with a sentence', async () => {
  // The same 502 page reads differently by channel: login fails on parsing it, while the password
  // requests take it for an empty record and tell the status.
  const cases: [path: string, fault: Fault, error: string | RegExp][] = [
    ['/auth/login', { status: 401, message: 'Wrong password' }, 'Wrong password'],
    ['/auth/login', { status: 500 }, 'Login failed'],
    ['/auth/login', 'html-502', /not answering properly/],
    ['/auth/login', 'drop', /internet connection/],
    ['/auth/forgot-password', { status: 429, message: 'Too many codes' }, 'Too many codes'],
    ['/auth/forgot-password', 'html-502', 'HTTP error: 502'],
  ];
  for (const [path, fault, expected] of cases) {
    sandbox.switches.faults = { [path]: fault };
    const { error = '' } = await (path === '/auth/login' ? page.ask('login', HOST) : page.ask('forgot-password', HOST));
    if (typeof expected === 'string') assert.equal(error, expected);
    else assert.match(error, expected);
  }
  assert.equal(getAuthToken(), null);

  mock.timers.enable({ apis: [DEADLINES] });
  sandbox.switches.faults = { '/auth/login': 'silence' };
  requests.length = 0;
  const waiting = page.ask('login', HOST);
  // The deadline must exist before the clock is moved, so this waits until the request has
  // arrived. The ten seconds below are the limit in sign-in.ts.
  while (requests.length === 0) await new Promise(setImmediate);
  mock.timers.tick(10_000);
  const error = 'Request timed out. Check your connection or server status.';
  assert.deepEqual(await waiting, { error, unanswered: true });
});

test('what the server says is text for the host, or not said', async (context) => {
  let body = '';
  // A body can be read once, so each call builds a new Response from the `body` of that round.
  context.mock.method(globalThis, 'fetch', async () => new Response(body, { status: 400 }));
  // No record, no object, a message that is not text, and an empty one: none of them may reach the
  // host.
  for (body of ['null', '"No"', '{"message":{"code":7}}', '{"message":""}']) {
    assert.deepEqual(await page.ask('login', HOST), { error: 'Login failed' });
    assert.deepEqual(await page.ask('forgot-password', HOST), { error: 'HTTP error: 400' });
  }
});

test('a device id that cannot be one is replaced by the machine, and kept', (context) => {
  context.mock.method(console, 'warn', () => {});
  const machine = getDeviceId();
  const stored = () => row<{ deviceId: unknown }>('SELECT deviceId FROM profiles')?.deviceId;
  // 'NULL' is text here, not SQL's null. For the last three values `getDeviceId` answers the
  // machine's id, and the profile must hold that id afterwards too.
  for (const [value, kept] of [
    ['an older id of this machine', true],
    ['NULL', false],
    ['Undefined', false],
    ['1234567', false],
  ] as const) {
    run('UPDATE profiles SET deviceId = ?', value);
    assert.equal(getDeviceId(), kept ? value : machine);
    assert.equal(stored(), kept ? value : machine);
  }
});

test('whether an account exists is answered even when the server is silent about it', async () => {
  const exists = async (email: string) => {
    const { exists, error } = await page.ask('check-user-exists', email);
    return [exists, error];
  };
  // Spaces around an email do not matter, but an email of nothing but spaces counts as missing.
  assert.deepEqual(await exists(` ${HOST.email} `), [true, null]);
  assert.deepEqual(await exists('nobody@harbour.example'), [false, null]);
  assert.deepEqual(await exists(' '), [false, 'Missing email']);
  sandbox.switches.faults = { '/auth/check-user': { status: 403, message: 'Not for you' } };
  assert.deepEqual(await exists(HOST.email), [false, 'Not for you']);
  await page.ask('login', HOST);
  // The 403 is still switched on, so this yes does not come from the server: signing in has made
  // the email known here.
  assert.deepEqual(await exists(HOST.email), [true, null]);
});
