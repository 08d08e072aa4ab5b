/*
 * Starts real web servers on the loopback address and asks them over HTTP, so that routing, body
 * reading, rate limits and file answers are checked as a client sees them. Most tests hand their
 * responders to one helper and get back a function that asks that server; the file test sends
 * rawer requests and sets up its own. Servers and folders are cleared away by hooks that run after
 * each test, also when an assertion fails.
 */
import assert from 'node:assert/strict';
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { get } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { buffer } from 'node:stream/consumers';
import { mock, type TestContext, test } from 'node:test';
import { gzipSync } from 'node:zlib';
import { readJson } from './body.ts';
import { filesIn } from './files.ts';
import { rateLimit } from './rate-limit.ts';
import { Refusal } from './refusal.ts';
import type { Responder } from './responder.ts';
import { routes } from './routes.ts';
import { createWebServer, listen } from './server.ts';

const serve = async (context: TestContext, ...responders: Responder[]) => {
  const server = createWebServer(...responders);
  // Connections that fetch keeps open for reuse would hold the server up after `close`, so they
  // are cut as well.
  context.after(() => server.close().closeAllConnections());
  // Port 0 lets the system choose a free one, and `listen` resolves to the port that goes into the
  // address.
  const address = `http://127.0.0.1:${await listen(server, 0, '127.0.0.1')}`;
  return async (path: string, options: RequestInit = {}) => {
    const answer = await fetch(address + path, options);
    return { status: answer.status, headers: answer.headers, text: await answer.text() };
  };
};

const post = (body: string, type = 'application/json'): RequestInit => ({
  method: 'POST',
  body,
  headers: { 'Content-Type': type },
});

test('a request finds its route, and what a route refuses is told in its words', async (context) => {
  // Keeps the expected fault out of the test output and collects what was logged for the last
  // assertion.
  const logged = mock.method(console, 'error', () => {});
  // The second set of routes is asked only for what the first does not answer: `/claim` gets
  // there, while `/pass/...` is taken by the first, so "never" must not appear.
  const ask = await serve(
    context,
    routes({
      'GET /pass/:code': ({ route, params, query }) => [route, params.code, query.get('mode')],
      'POST /pass/:code': () => {
        throw new Refusal(409, 'Taken.', { details: { reason: 'taken' } });
      },
      'GET /broken/:code': () => {
        throw new Error('a fault');
      },
    }),
    routes({ 'GET /claim': () => new Response('Not available', { status: 404 }), 'GET /pass/:other': () => 'never' }),
  );
  // `%E0%A4` is a character cut short that cannot be decoded, so the route gets it as it was sent.
  // "Not available" is the route's own 404, "Not found" the one for a request without a route,
  // such as a POST to `/claim`.
  const cases: [path: string, status: number, text: string, options?: RequestInit][] = [
    ['/pass/A%20B?mode=paper', 200, '["GET /pass/:code","A B","paper"]'],
    ['/pass/%E0%A4', 200, '["GET /pass/:code","%E0%A4",null]'],
    ['/pass/A', 409, '{"message":"Taken.","reason":"taken"}', { method: 'POST' }],
    ['/broken/SECRET', 500, '{"message":"Something went wrong"}'],
    ['/claim', 404, 'Not available'],
    ['//claim', 404, 'Not found'],
    ['/claim', 404, 'Not found', { method: 'POST' }],
  ];
  for (const [path, status, text, options] of cases) {
    const answer = await ask(path, options);
    assert.deepEqual([answer.status, answer.text], [status, text], path);
  }
  // The code in a path must stay out of the log, even when its route breaks.
  assert.doesNotMatch(JSON.stringify(logged.mock.calls.map((call) => call.arguments)), /SECRET/);
});

test('a body is read up to its limit, and only when it is sent as JSON', async (context) => {
  const ask = await serve(context, routes({ 'POST /': ({ request }) => readJson(request, 100) }));
  // The limit counts bytes, not characters. `{"a":""}` takes 8, so 92 letters make exactly 100 and
  // pass, while 47 times "é" at two bytes each makes 102 and is refused. The long row of x is not
  // JSON either, but its size is noticed before anything is parsed.
  const cases: [options: RequestInit, status: number, text: RegExp][] = [
    [post('{"name":"Zoë"}'), 200, /^{"name":"Zoë"}$/],
    [post('{"name":"Zoë"}', 'text/plain'), 200, /^{}$/],
    [{ method: 'POST' }, 200, /^{}$/],
    [post('[1]'), 200, /^{}$/],
    [post('{"name"'), 400, /not JSON/],
    [post(`{"a":"${'x'.repeat(92)}"}`), 200, /xx/],
    [post(`{"a":"${'é'.repeat(47)}"}`), 413, /too large/],
    [post('x'.repeat(200_000)), 413, /too large/],
  ];
  for (const [options, status, text] of cases) {
    const answer = await ask('/', options);
    assert.equal(answer.status, status, String(options.body).slice(0, 30));
    assert.match(answer.text, text);
  }
});

test('a route answers so many requests in a window, whatever its path names', async (context) => {
  // Only the date stands still; real timers go on, since the requests travel over real
  // connections.
  mock.timers.enable({ apis: ['Date'], now: 1_000_000 });
  context.after(() => mock.timers.reset());
  const limit = rateLimit({ max: 2, windowMs: 10_000, message: 'Wait a minute.' });
  // Both routes share this one limiter, which has to count them apart.
  const limited = (call: Parameters<typeof limit>[0]) => {
    limit(call);
    return 'yes';
  };
  const ask = await serve(context, routes({ 'GET /pass/:code': limited, 'GET /round': limited }));
  const statuses = async (...paths: string[]) => {
    const answers = [];
    // One after the other, because the expected statuses depend on the order in which requests are
    // counted.
    for (const path of paths) answers.push((await ask(path)).status);
    return answers;
  };
  // Three different codes use up the one allowance of their route, so the third is refused, while
  // `/round` still has its own.
  assert.deepEqual(await statuses('/pass/A', '/pass/B', '/pass/C', '/round'), [200, 200, 429, 200]);
  // 200 ms of the 10,000 are left, which the header tells as 1, in whole seconds rounded up. The
  // next tick completes the window and two requests pass again.
  mock.timers.tick(9_800);
  const refused = await ask('/pass/A');
  assert.deepEqual([refused.headers.get('retry-after'), refused.text], ['1', '{"message":"Wait a minute."}']);
  mock.timers.tick(200);
  assert.deepEqual(await statuses('/pass/A', '/pass/A', '/pass/A'), [200, 200, 429]);
});

test('files go out packed, in parts, and only when the phone has not got them yet', async (context) => {
  const folder = mkdtempSync(join(tmpdir(), 'tavelo-bingo-files-'));
  context.after(() => rmSync(folder, { recursive: true }));
  mkdirSync(join(folder, 'pages/claim'), { recursive: true });
  // Lies beside the served folder, so that a path leading out of it would really find something.
  writeFileSync(join(folder, 'secret.html'), 'outside');
  writeFileSync(join(folder, 'pages/claim/round.html'), 'the round');
  // Its text differs from the plain page, which shows which of the two was sent.
  writeFileSync(join(folder, 'pages/claim/round.html.gz'), gzipSync('the packed round'));
  writeFileSync(join(folder, 'pages/win.mp3'), '0123456789');
  writeFileSync(join(folder, 'pages/.hidden'), 'hidden');
  const server = createWebServer(filesIn(join(folder, 'pages')));
  context.after(() => server.close().closeAllConnections());
  const port = await listen(server, 0, '127.0.0.1');
  /** Not by fetch, which tidies paths and asks for packed files by itself. */
  const ask = async (path: string, headers: Record<string, string> = {}) => {
    const answer = await new Promise<import('node:http').IncomingMessage>((resolve) =>
      get({ host: '127.0.0.1', port, path, headers }, resolve),
    );
    return { status: answer.statusCode, headers: answer.headers, content: await buffer(answer) };
  };

  // The query plays no part in finding the file, and `.html` is added because no file is called
  // just `round`.
  const plain = await ask('/claim/round?code=AB');
  assert.deepEqual([plain.status, String(plain.content)], [200, 'the round']);
  assert.equal(plain.headers['content-type'], 'text/html; charset=utf-8');
  assert.equal(plain.headers['cache-control'], 'no-cache');
  const again = await ask('/claim/round', { 'If-None-Match': String(plain.headers.etag) });
  assert.deepEqual([again.status, again.content.length], [304, 0]);
  // The browser takes br too, and that is tried first, but there is no `.br` copy, so gzip is
  // sent.
  const packed = await ask('/claim/round', { 'Accept-Encoding': 'gzip, deflate, br' });
  assert.equal(packed.headers['content-encoding'], 'gzip');
  assert.deepEqual(packed.content, gzipSync('the packed round'));
  assert.match(String((await ask('/win.mp3?v=1')).headers['cache-control']), /immutable/);

  // Both ends of a range are included, and an end beyond the file is drawn in: of 10 bytes, `5-99`
  // gives 5 to 9.
  const ranges = { 'bytes=0-1': '01', 'bytes=8-': '89', 'bytes=5-99': '56789' };
  for (const [Range, content] of Object.entries(ranges)) {
    const part = await ask('/win.mp3', { Range });
    assert.deepEqual([part.status, String(part.content)], [206, content]);
    assert.match(String(part.headers['content-range']), /^bytes \d-\d\/10$/);
  }
  // `.hidden` exists and is still not served, as no name may begin with a dot. `/claim` is a
  // folder, not a file, and has no `claim.html` beside it; an empty name between or after slashes
  // is refused too.
  for (const path of [
    '/../secret',
    '/%2e%2e/secret',
    '/..%2fsecret.html',
    '/.hidden',
    '/claim',
    '/claim/',
    '//win.mp3',
  ]) {
    assert.equal((await ask(path)).status, 404, path);
  }
});
