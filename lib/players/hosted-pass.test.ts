import assert from 'node:assert/strict';
import { test } from 'node:test';
import { hostedPassUrl } from './hosted-pass.ts';

test('the Pass page lies beside the account server unless it has an address of its own', () => {
  const cases: [serverUrl: string, passUrl: string, expected: string | null][] = [
    ['https://account.example/api/v1', '', 'https://account.example/pass'],
    ['https://account.example/api/v12/', ' ', 'https://account.example/pass'],
    ['https://account.example/api/v1/more', '', 'https://account.example/api/v1/more/pass'],
    ['https://account.example/api/v1', ' https://pass.example/ ', 'https://pass.example'],
    ['', '', null],
  ];
  for (const [serverUrl, passUrl, expected] of cases) assert.equal(hostedPassUrl(serverUrl, passUrl), expected);
});
