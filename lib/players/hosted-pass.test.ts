/*
 * Pins both address builders to literal results: where the Pass page lies for a given server
 * address, and what the sign-in link looks like once its parts are escaped.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { hostedPassLinkUrl, hostedPassUrl } from './hosted-pass.ts';

test('the Pass page lies beside the account server unless it has an address of its own', () => {
  // The version part is cut only from the very end, so `/api/v12/` goes while `/api/v1/more` stays
  // whole. A `passUrl` of one space trims to nothing and counts as unset.
  const cases: [serverUrl: string, passUrl: string, expected: string | null][] = [
    ['https://account.example/api/v1', '', 'https://account.example/pass'],
    ['https://account.example/api/v12/', ' ', 'https://account.example/pass'],
    ['https://account.example/api/v1/more', '', 'https://account.example/api/v1/more/pass'],
    ['https://account.example/api/v1', ' https://pass.example/ ', 'https://pass.example'],
    ['', '', null],
  ];
  for (const [serverUrl, passUrl, expected] of cases) assert.equal(hostedPassUrl(serverUrl, passUrl), expected);
});

test('a player signs in at the root of the site, and the way back keeps its query', () => {
  const link = hostedPassLinkUrl('https://short.example/me', 'https://relay.example/claim?mode=paper&code=AB', 'AB');
  const back = 'https%3A%2F%2Frelay.example%2Fclaim%3Fmode%3Dpaper%26code%3DAB';
  assert.equal(link, `https://short.example/pass/link?return=${back}&g=AB`);
  // `pass` has no scheme, so `URL.parse` gives null instead of throwing, and no link is made.
  assert.equal(hostedPassLinkUrl('pass', 'https://relay.example/claim', 'AB'), null);
});
