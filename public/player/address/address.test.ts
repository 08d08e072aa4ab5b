/*
 * Checks how addresses are read and which of them are accepted, using tables of an input and its
 * expected result. Each row's input doubles as the assertion's message, so a failure names the row
 * it came from. No browser is needed: a URL object has the search and hostname that the code
 * reader takes from a location.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { reviewUrl, webAddress } from '../../shared/address/web-address.ts';
import { codeFromAddress } from './game-code.ts';

// An empty code in the query falls through to the host name. The IPv4 row has four labels and its
// first, 192, would pass as a tunnel's, so only the address pattern rules it out. The last rows
// miss the label's form by length, two and nine characters against three to eight, or by a hyphen.
test("a page's address names its game in the query or as the first of three labels", () => {
  const cases: Record<string, string | null> = {
    'https://play.example/digital?code=ab12': 'AB12',
    'https://wxyz9.games.example/digital?code=ab12': 'AB12',
    'https://wxyz9.games.example/digital?code=': 'WXYZ9',
    'https://play.example/digital': null,
    'http://localhost:3001/digital': null,
    'http://192.168.1.20:3001/digital': null,
    'https://www.games.example/digital': null,
    'https://ab.games.example/digital': null,
    'https://abcdefghi.games.example/digital': null,
    'https://ab-cd.games.example/digital': null,
  };
  for (const [address, code] of Object.entries(cases)) assert.equal(codeFromAddress(new URL(address)), code, address);
});

test('the page follows no address of the host that could be anything but a web page', () => {
  // Plain http passes for this machine's own names and not for another host. A refusal is an empty
  // string here, but null from reviewUrl below.
  const followed: [address: unknown, as: string][] = [
    ['https://pass.example/pass', 'https://pass.example/pass'],
    ['http://localhost:4000/pass', 'http://localhost:4000/pass'],
    ['http://127.0.0.1/pass', 'http://127.0.0.1/pass'],
    ['http://pass.example/pass', ''],
    ['javascript:alert(1)', ''],
    ['//pass.example', ''],
    [null, ''],
  ];
  for (const [address, as] of followed) assert.equal(webAddress(address), as, String(address));

  // A typed address without a scheme gets https, and one that has http or https stays as typed.
  // The port rows matter because a URL parser takes "example.com:" for a scheme.
  const reviews: [typed: unknown, opened: string | null][] = [
    [' example.com/review ', 'https://example.com/review'],
    ['HTTPS://Example.com', 'HTTPS://Example.com'],
    ['http://example.com', 'http://example.com'],
    ['example.com:8080', 'https://example.com:8080'],
    ['example.com:8080/review', 'https://example.com:8080/review'],
    ['javascript:alert(1)', null],
    ['mailto:me@example.com', null],
    ['ftp://example.com', null],
    ['  ', null],
    [null, null],
  ];
  for (const [typed, opened] of reviews) assert.equal(reviewUrl(typed), opened, String(typed));
});
