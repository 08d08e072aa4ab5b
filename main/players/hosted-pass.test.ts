/*
 * Moves a mocked clock past the one-minute limit and counts the requests that the sandbox
 * receives.
 */
import assert from 'node:assert/strict';
import { mock, test } from 'node:test';
import { paths, requests, sandbox } from '../../test/support/account.ts';

const { hostedProbe, refreshHostedReachable } = await import('./hosted-pass.ts');

test('the Pass page counts as reachable until a look fails, and is looked for once a minute at most', async () => {
  mock.timers.enable({ apis: ['Date'], now: Date.now() });
  // The second call finds the first still in flight and returns, so only one request is made.
  await Promise.all([refreshHostedReachable(), refreshHostedReachable()]);
  assert.equal(hostedProbe.reachable, true, 'an answer of 404 is an answer');
  mock.timers.tick(59_000);
  await refreshHostedReachable();
  assert.deepEqual(paths(), ['GET /']);

  // Together with the 59 seconds this makes exactly 60,000 ms, which is no longer below the limit.
  mock.timers.tick(1000);
  sandbox.switches.faults['/'] = 'drop';
  await refreshHostedReachable();
  assert.equal(hostedProbe.reachable, false);

  mock.timers.tick(60_000);
  sandbox.switches.faults = {};
  await refreshHostedReachable();
  assert.equal(hostedProbe.reachable, true);
  assert.equal(requests.length, 3);
});
