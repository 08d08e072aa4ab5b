/*
 * Runs the handler from proxyTo against a real HTTP server on a free port of this machine. The
 * server notes each request as one line in a shared list, so the tests see what went out as well
 * as what came back. The first test expects that list to be empty and empties it again when done,
 * and the second compares the whole of it, so their order matters.
 */
import assert from 'node:assert/strict';
import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { text } from 'node:stream/consumers';
import { after, test } from 'node:test';
import { proxyTo } from './proxy.ts';

const asked: string[] = [];
const server = createServer(async (request, response) => {
  const type = request.headers['content-type'] ?? '';
  // Trimming drops the gaps left by a missing content type and body, so a bare GET is noted as
  // method and address alone.
  asked.push([request.method, request.url, type, await text(request)].join(' ').trimEnd());
  const size = Number(new URL(request.url ?? '', 'http://server').searchParams.get('size'));
  if (request.url === '/api/elsewhere') response.writeHead(302, { Location: '/private' }).end('moved');
  else if (size) response.end('x'.repeat(size));
  else response.writeHead(429, { 'X-Secret': 'no' }).end('{"error":"slow"}');
}).listen(0, '127.0.0.1');
await once(server, 'listening');
after(() => server.close());

const ask = proxyTo(`http://127.0.0.1:${(server.address() as AddressInfo).port}`);

test('only what is below /api/ of our own server is reached', async () => {
  const outside = [
    '/private',
    'api/x',
    '',
    '/api',
    '//other.example/api/x',
    '/api//x',
    '/api/../private',
    '/api/x/..',
    '/api/./x',
    '/api/%2e%2E/private',
    '/api%2Fx',
    '/api/%5cx',
    '/api/\\x',
    '/api/x?y=1',
    '/api/x#y',
    '/api/a b',
    '/api/\n/x',
    '@other.example/api/x',
    'http://other.example/api/x',
  ];
  for (const path of outside) {
    const answer = await ask({ path });
    assert.deepEqual([answer.status, JSON.parse(answer.body).message], [404, 'Not found.'], path);
  }
  assert.equal((await ask({ method: 'PUT', path: '/api/x' })).status, 405);
  assert.deepEqual(asked, []);
  assert.equal((await ask({ path: '/api/elsewhere' })).status, 302);
  // A single entry shows that the redirect was handed back: following it would have added GET
  // /private.
  assert.deepEqual(asked.splice(0), ['GET /api/elsewhere']);
});

test('a request and its answer keep what belongs to them', async () => {
  // A list becomes one parameter for each string in it; the 7 is no string and is left out.
  const query = { return: 'digital', many: ['1', '2'], odd: 7 as unknown as string };
  assert.deepEqual(await ask({ path: '/api/claim/context', query }), { status: 429, body: '{"error":"slow"}' });
  await ask({ method: 'post', path: '/api/claim', body: { code: 'é' } });
  await ask({ method: 'POST', path: '/api/claim', body: null });
  assert.deepEqual(asked, [
    'GET /api/claim/context?return=digital&many=1&many=2',
    'POST /api/claim application/json {"code":"é"}',
    'POST /api/claim',
  ]);
  // 262,144 is 256 * 1024, the longest answer let through; one character more gives 502.
  const sized = async (size: number) => (await ask({ path: '/api/x', query: { size: String(size) } })).status;
  assert.deepEqual([await sized(262_144), await sized(262_145)], [200, 502]);
});
