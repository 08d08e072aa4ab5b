/*
 * Tests the account store against a fake `coreAPI` put on `globalThis`. The fake records each call
 * in `calls` and keeps the listeners it is given in `pushes`, so a test can check what was asked
 * and in what order, and can push an event in the middle of a request. `startCore` has to run
 * before the store is used; the store itself is reset before each test.
 */
import assert from 'node:assert/strict';
import { beforeEach, describe, test } from 'node:test';
import type { Profile } from '../../../lib/common/account/profile.ts';
import { accountStore, initialize, login, logout, signUp } from './account-store.ts';

/**
 * The same host under two business names, so that a test can tell whether the asked or the pushed
 * profile won.
 */
const asked = { id: 'host', businessName: 'The Fox' } as Profile;
const pushed = { id: 'host', businessName: 'The Fox & Fiddle' } as Profile;

/**
 * Each entry is the path of the member followed by its arguments, in the order of the calls.
 */
const calls: [string, ...unknown[]][] = [];
const pushes: Record<string, (...values: never[]) => void> = {};

/** A core that lets the host in; `answers` change what single members answer. */
const startCore = (answers: Record<string, (...values: never[]) => unknown> = {}) => {
  // Emptied in place, since the tests hold on to this one array.
  calls.length = 0;
  const usual: typeof answers = {
    'auth.login': () => ({ success: true, token: 'token' }),
    'auth.signup': () => ({ success: true, id: 'host', device_id: 'device' }),
    'auth.setPassword': () => ({ success: true }),
    'auth.getToken': () => 'token',
    'profile.get': () => asked,
  };
  // A Proxy answers for any member name, so the store may call members that no test lists.
  const namespace = (name: string) =>
    new Proxy(
      {},
      {
        get: (_, member) => {
          const path = `${name}.${String(member)}`;
          // Members such as `onTokenExpired` only register a listener. They are not recorded as
          // calls, and they return at once rather than through a promise.
          if (/^on[A-Z]/.test(String(member))) return (listener: () => void) => (pushes[path] = listener);
          // Being async, it turns an answer that throws into a rejected promise, as a failing core
          // would give.
          return async (...values: never[]) => {
            calls.push([path, ...values]);
            // A test's own answer goes before the usual one. A member with neither, such as
            // `profile.update`, resolves to undefined.
            return (answers[path] ?? usual[path])?.(...values);
          };
        },
      },
    );
  Object.assign(globalThis, { coreAPI: { auth: namespace('auth'), profile: namespace('profile') } });
};

// `true` replaces the whole state instead of merging, so no field survives from the test before.
beforeEach(() => accountStore.setState(accountStore.getInitialState(), true));

describe('the first read of the session', () => {
  test('what is pushed meanwhile is newer than what was asked', async () => {
    startCore({
      'auth.getToken': () => {
        // Both events arrive while the token is still being asked for. The "token" returned
        // afterwards is older than the expiry and must not bring the session back.
        pushes['auth.onTokenExpired']?.();
        pushes['profile.onUpdateFooter']?.(pushed as never);
        return 'token';
      },
    });
    await initialize();
    const { hasToken, profile, initialized } = accountStore.getState();
    assert.deepEqual({ hasToken, profile, initialized }, { hasToken: false, profile: pushed, initialized: true });
  });

  test('a session that cannot be read leads to the sign-in screen, not to an empty window', async () => {
    // The token can be read but the profile cannot. `initialized` must still become true, while
    // `hasToken` stays false despite the token.
    startCore({
      'profile.get': () => {
        throw new Error('database is locked');
      },
    });
    await initialize();
    assert.equal(accountStore.getState().initialized, true);
    assert.equal(accountStore.getState().hasToken, false);
  });
});

describe('signing in', () => {
  // The name of the case, the answers it changes, and the error expected; null stands for a
  // successful sign-in.
  const cases: [string, Parameters<typeof startCore>[0], string | null][] = [
    ['accepted', {}, null],
    ['refused with a reason', { 'auth.login': () => ({ error: 'Wrong password' }) }, 'Wrong password'],
    ['refused without one', { 'auth.login': () => ({}) }, 'Login failed'],
    [
      'a session refused while the profile is synced',
      { 'auth.getToken': () => null },
      'Your session ended while signing in. Please try again.',
    ],
    [
      'a core that fails',
      {
        'auth.login': () => {
          throw new Error('Nothing answers login');
        },
      },
      'Nothing answers login',
    ],
  ];
  for (const [name, answers, error] of cases) {
    test(name, async () => {
      startCore(answers);
      assert.equal(await login('nina@fox.example', 'secret'), error === null);
      const { loginError, isLoading, hasToken } = accountStore.getState();
      // `isLoading` must be false in the failing cases too, or the form would stay busy.
      assert.deepEqual({ loginError, isLoading, hasToken }, { loginError: error, isLoading: false, hasToken: !error });
    });
  }
});

test('a host who signs out is not told that the session ended', async () => {
  // Clearing the token sets off the same event as an expired session. The store must not take it
  // for one while the host is signing out.
  startCore({ 'auth.clearToken': () => pushes['auth.onTokenExpired']?.() });
  await initialize();
  await logout();
  const { hasToken, loginError } = accountStore.getState();
  assert.deepEqual({ hasToken, loginError }, { hasToken: false, loginError: null });
});

describe('creating an account', () => {
  const account = {
    businessName: 'The Fox',
    firstName: 'Nina',
    lastName: 'Okafor',
    email: 'n@fox.example',
    password: 'secret',
  };

  test('secures it with the device it was made on, names it locally and signs in', async () => {
    startCore();
    assert.equal(await signUp(account), true);
    // Only the first five calls are compared, as signing in makes more of its own. The order is
    // part of the test: the password is set with the device id from the sign-up, and the login
    // comes last. The sign-up takes lower-case field names, the profile camel-case ones.
    assert.deepEqual(calls.slice(0, 5), [
      ['auth.signup', { email: 'n@fox.example', businessname: 'The Fox', firstname: 'Nina', lastname: 'Okafor' }],
      ['profile.get'],
      ['auth.setPassword', { email: 'n@fox.example', password: 'secret', device_id: 'device' }],
      [
        'profile.update',
        { id: 'host', businessName: 'The Fox', email: 'n@fox.example', firstName: 'Nina', lastName: 'Okafor' },
      ],
      ['auth.login', 'n@fox.example', 'secret'],
    ]);
  });

  test('a password that was not set is no success', async () => {
    startCore({ 'auth.setPassword': () => ({ error: 'Too short' }) });
    assert.equal(await signUp(account), false);
    assert.equal(accountStore.getState().loginError, 'Too short');
    // Signing in with a password that was never set could not work, so it must not even be tried.
    assert.ok(!calls.some(([path]) => path === 'auth.login'));
  });

  test('goes on where the line broke, before or after the server had done its part', async () => {
    // Gives six breaking points, "before 1" to "after 3": the line fails ahead of, or just behind,
    // each of the three requests.
    const breaks = [1, 2, 3].flatMap((request) => [`before ${request}`, `after ${request}`]);
    for (const breakingPoint of breaks) {
      let requests = 0;
      const done = new Set<string>();
      /** A server that does nothing twice, behind a line that breaks once. */
      const once = (step: string, answer: object) => () => {
        // Counted across all steps and both attempts, so each number comes up once and the line
        // breaks a single time.
        requests += 1;
        const lost = { error: 'No connection', unanswered: true };
        // Lost on the way there: the step is not marked as done, and a repeat can still do it.
        if (breakingPoint === `before ${requests}`) return lost;
        // A repeated step is refused as a real server would refuse it. The second `signUp` has to
        // get past this when its own first attempt did the work.
        if (done.has(step)) return { error: 'Taken' };
        done.add(step);
        // Lost on the way back: with "after 1" the account exists, but the host is told "No
        // connection".
        return breakingPoint === `after ${requests}` ? lost : answer;
      };
      const signIn = once('', { success: true, token: 'token' });
      startCore({
        'auth.signup': once('account', { success: true, device_id: 'device' }),
        'auth.setPassword': once('password', { success: true }),
        'auth.login': () => {
          // Signing in may be repeated, unlike the other steps. Its mark is taken away before each
          // login, so it is never answered with "Taken".
          done.delete('');
          return signIn();
        },
      });
      // The store is not reset between the turns of this loop. An address of its own keeps the
      // progress of one breaking point from counting for the next.
      const email = `${breakingPoint}@fox.example`;
      assert.equal(await signUp({ ...account, email }), false, breakingPoint);
      assert.equal(accountStore.getState().loginError, 'No connection');
      assert.equal(await signUp({ ...account, email }), true, breakingPoint);
    }
  });

  test('an address that somebody else has is refused at every press', async () => {
    startCore({ 'auth.signup': () => ({ error: 'Taken' }) });
    // Here "Taken" follows no lost answer, so the second press must not be mistaken for the
    // continuation of a broken sign-up, and no password may be set for somebody else's account.
    for (const _ of [1, 2]) assert.equal(await signUp({ ...account, email: 'other@fox.example' }), false);
    assert.ok(!calls.some(([path]) => path === 'auth.setPassword'));
  });
});
