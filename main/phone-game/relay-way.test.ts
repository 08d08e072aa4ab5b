/*
 * Opens games on a sandbox relay and counts how often the account's code is given back. The first
 * game is stopped by the host, the second is ended by the relay before the host stops it.
 */
import assert from 'node:assert/strict';
import { mock, test } from 'node:test';
import { HOST, paths, requests, sandbox } from '../../test/support/account.ts';
import { until } from '../../test/support/until.ts';

/**
 * Imported only here, so that the account support above has been set up before these modules load.
 */
const { openTestDatabase } = await import('../../test/support/database.ts');
const { host } = await import('../../test/support/phone-night.ts');
const { registerAccount } = await import('../account/index.ts');
const { registerRelay } = await import('../relay/index.ts');
const { openOnRelay } = await import('./relay-way.ts');

registerAccount();
registerRelay({ themePictures: () => ({}), openClaimServer: async () => {} });
for (const level of ['log', 'error'] as const) mock.method(console, level, () => {});

test("the account's code is given back only after a game that was still ours", async () => {
  openTestDatabase();
  await host.ask('login', HOST);
  const relay = await sandbox.relay();
  const given = () => paths().filter((path) => path === 'DELETE /game-codes/current').length;

  const stopped = await openOnRelay(() => {});
  await stopped.sendGameOver();
  await stopped.close();
  assert.equal(given(), 1);

  const replaced = await openOnRelay(() => {});
  // Forgets the first game's requests, so that the count starts from zero.
  requests.length = 0;
  relay.games.get(replaced.code)?.endWithoutHost('replaced');
  // Closing before the host has heard of the end would test a game that still seems its own.
  await until(async () => (await host.ask('get-relay-host-status')).ended, 'the end');
  await replaced.sendGameOver();
  await replaced.close();
  assert.equal(given(), 0, "it is another computer's by now");
});
