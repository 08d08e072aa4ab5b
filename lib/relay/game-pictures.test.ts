/*
 * Checks how a picture gets to phones through a relay: whether the relay holds it, whether a logo
 * file may be sent at all, and how a link names its game. A local server stands in for the relay
 * and gives whatever `answer` holds at that moment, noting each question in `asked`. The logo
 * cases use real files in a temporary folder.
 */
import assert from 'node:assert/strict';
import { once } from 'node:events';
import { mkdtempSync, rmSync, symlinkSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { after, test } from 'node:test';
import { pictureVersion } from '../themes/phone-pictures.ts';
import { logoMeta } from './card-logo.ts';
import { withGameCode } from './game-link.ts';
import { holds } from './holds.ts';

test('a relay is believed only when it names the very picture', async () => {
  const picture = { contentType: 'image/webp', data: Buffer.from('a') };
  const version = pictureVersion(picture.data);
  // Replaced before each question; the server reads it when a request arrives.
  let answer: [status: number, headers?: Record<string, string>] = [200];
  const asked: unknown[] = [];
  const server = createServer((request, response) => {
    asked.push([request.url, request.headers['if-none-match']]);
    response.writeHead(...answer).end();
  }).listen(0, '127.0.0.1');
  await once(server, 'listening');
  after(() => server.close());
  const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;

  // Only a 304 or a 200 with the right tag proves the picture is there, and only a 404 that it is
  // not. The rest is null, so a sign-in page answering 200 is not taken for the relay.
  const answers: [typeof answer, boolean | null][] = [
    [[304], true],
    [[200, { ETag: `"${version}"` }], true],
    [[200, { ETag: '"another"' }], null],
    [[200], null],
    [[404], false],
    [[500], null],
    [[302, { Location: '/' }], null],
  ];
  for (const [given, expected] of answers) {
    answer = given;
    // The two slashes at the end must go, or the path asked for would begin with `//`.
    assert.equal(await holds(`${address}//`, 'A B', 'cardBackground', picture), expected, String(given));
  }
  // The version is sent twice, in the address and, in quotes, as the tag to compare.
  const question = [`/card-background?code=A%20B&v=${version}`, `"${version}"`];
  assert.deepEqual(
    asked,
    answers.map(() => question),
  );
  // Nothing is expected to listen on port 1, so `fetch` rejects, and that too is null.
  assert.equal(await holds('http://127.0.0.1:1', 'AB12', 'logo', picture), null);
});

test('a logo goes to phones as it is only when they can show it', () => {
  const folder = mkdtempSync(join(tmpdir(), 'tavelo-bingo-logo-'));
  after(() => rmSync(folder, { recursive: true }));
  const file = (name: string, size = 20, start = '\x89PNG\r\n\x1a\n') => {
    // The start is repeated until the file has its size; `latin1` keeps `\x89` a single byte.
    writeFileSync(join(folder, name), Buffer.alloc(size, start, 'latin1'));
    return join(folder, name);
  };
  const kinds = { png: '\x89PNG\r\n\x1a\n', jpeg: '\xff\xd8\xff', gif: 'GIF89a', webp: 'RIFF1234WEBP' };
  for (const [kind, start] of Object.entries(kinds)) {
    // The type comes from the first bytes, whatever the extension says, and 1,048,576 bytes are
    // exactly the most allowed.
    assert.equal(logoMeta(file('named otherwise.PNG', 1_048_576, start))?.contentType, `image/${kind}`);
  }
  // The name passes as a picture, but `statSync` follows the link and finds a folder.
  symlinkSync(folder, join(folder, 'folder.png'));
  // Here only the content gives the file away: name and size would both pass.
  const secret = file('secret.png', 20, 'password');
  const none = [
    null,
    '',
    secret,
    file('large.png', 1_048_577),
    file('logo.SVG'),
    file('logo'),
    join(folder, 'gone.png'),
  ];
  for (const path of [...none, join(folder, 'folder.png')]) assert.equal(logoMeta(path), null, String(path));
});

test('a link names its game', () => {
  assert.equal(withGameCode('https://x/digital', 'A&B'), 'https://x/digital?code=A%26B');
  // The address already has a query, so the code is joined with `&`.
  assert.equal(withGameCode('https://x/claim?return=digital', 'AB12'), 'https://x/claim?return=digital&code=AB12');
  assert.equal(withGameCode('https://x/claim', null), 'https://x/claim');
});
