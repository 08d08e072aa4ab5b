/*
 * Opens the tunnel way against a sandboxed account service and a shell script that plays the
 * tunnel client. The script's log line decides whether the tunnel counts as open, and the local
 * port is read back from the configuration written for the client. Requests go straight to that
 * local port, so no real tunnel is needed. The recorded account requests show whether a code that
 * was taken is also given back, after a normal close and after each kind of failure.
 */
import assert from 'node:assert/strict';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';
import { beforeEach, mock, test } from 'node:test';
import { routes } from '../../lib/http/routes.ts';
import { HOST, paths, requests, sandbox } from '../../test/support/account.ts';

/**
 * Loaded with await so that test/support/account.ts, a static import, has run completely before
 * any of these modules does.
 */
const { openTestDatabase } = await import('../../test/support/database.ts');
const { host } = await import('../../test/support/phone-night.ts');
const { openPhone } = await import('../../test/support/phone.ts');
const { testFolder } = await import('../../test/support/user-data.ts');
const { registerAccount } = await import('../account/index.ts');
const { run } = await import('../database/index.ts');
const { applicationFolder } = await import('../shell/index.ts');
const { openOnTunnel } = await import('./tunnel-way.ts');

registerAccount();
for (const level of ['log', 'error'] as const) mock.method(console, level, () => {});

const configuration = join(testFolder, 'frpc.toml');

/** A tunnel client that says this in its log, and stays until it is ended. */
const clientSaying = (line: string) => async () => {
  const program = join(testFolder, 'client');
  // The line is appended to the log that the outcome is read from. exec replaces the shell with
  // sleep, so ending the started process leaves no child behind.
  const script = `#!/bin/sh\necho '${line}' >> '${join(testFolder, 'frpc.log')}'\nexec sleep 60\n`;
  // The script needs the executable bit to be started as a program. Later calls overwrite the same
  // file with another line.
  writeFileSync(program, script, { mode: 0o755 });
  return program;
};

beforeEach(async () => {
  openTestDatabase();
  // Cleared before the login, which a fault left by the last test could otherwise break.
  sandbox.switches.faults = {};
  await host.ask('login', HOST);
  // Emptied after the login, so that paths() lists only what the test itself causes. The array is
  // shared with the sandbox and must be emptied in place.
  requests.length = 0;
});

test('a phone plays through the tunnel, and closing it gives everything back', async () => {
  // As an imported configuration may name it.
  run(`UPDATE card_generation_settings SET logo_image_file = ?`, configuration);
  const codeTaken = mock.fn();
  const way = await openOnTunnel(codeTaken, {
    port: 0,
    program: clientSaying('start proxy success'),
    routes: [routes({ 'GET /claim.html': () => 'of another room' })],
  });
  // Port 0 lets the system choose a free port, and the configuration is where the test learns
  // which one it got.
  const port = /localPort = (\d+)/.exec(readFileSync(configuration, 'utf8'))?.[1];
  assert.equal(way.url, `https://${way.code.toLowerCase()}.play.tavelo.example`);
  assert.equal(codeTaken.mock.callCount(), 1);

  const address = `http://localhost:${port}`;
  // Without the manual redirect fetch would follow it, and the location header could not be read.
  const joined = await fetch(`${address}/join?code=${way.code}`, { redirect: 'manual' });
  assert.equal(joined.headers.get('location'), `/digital?code=${way.code}`);
  assert.equal(await (await fetch(`${address}/claim.html`)).json(), 'of another room');
  // The logo setting names the tunnel configuration, which exists at this moment, yet /logo must
  // answer 404 rather than send it.
  for (const path of ['/logo', '/../package.json', '/%2e%2e/package.json']) {
    assert.equal((await fetch(`${address}${path}`)).status, 404, path);
  }
  way.phones.on('connection', (phone) => phone.emit('close-bingo-alert'));
  const phone = openPhone(address, way.code);
  await phone.hears('close-bingo-alert');
  await way.close();
  assert.deepEqual(phone.told('game-over'), [{ message: 'Thank you for playing' }]);
  assert.equal(existsSync(configuration), false);
  await assert.rejects(fetch(address));
  // The whole exchange in order: a code is taken, credentials are fetched for it, and closing
  // gives the code back.
  assert.deepEqual(paths(), ['POST /game-codes', 'POST /tunnel-credentials', 'DELETE /game-codes/current']);
});

test('phones get the logo through the tunnel as well', async () => {
  const logo = join(applicationFolder, 'assets', 'logo.png');
  run(`UPDATE card_generation_settings SET logo_image_file = ?`, logo);
  const way = await openOnTunnel(() => {}, { port: 0, program: clientSaying('start proxy success') });
  const port = /localPort = (\d+)/.exec(readFileSync(configuration, 'utf8'))?.[1];
  const shown = await fetch(`http://localhost:${port}/logo`);
  assert.equal(shown.headers.get('content-type'), 'image/png');
  assert.deepEqual(Buffer.from(await shown.arrayBuffer()), readFileSync(logo));
  await way.close();
});

test('a way that does not open leaves nothing behind', async (context) => {
  // Occupies a port for the whole test, so that the first case finds it in use.
  const held = createServer().listen(0);
  context.after(() => held.close());
  const { port } = held.address() as AddressInfo;
  // The client reports a failed login unless a case brings its own program. The options come last
  // and so override these defaults.
  const open = (options: object = {}) =>
    openOnTunnel(() => {}, { port: 0, program: clientSaying('login failed'), ...options });
  // connectorFailure is true where the tunnel client failed and false where the local port did.
  const cases: [way: () => Promise<unknown>, message: RegExp, connectorFailure: boolean][] = [
    [() => open({ port }), /^Another program on this computer uses port/, false],
    [() => open(), /^Failed to establish secure connection: Error detected in logs$/, true],
    [
      () => open({ program: () => Promise.reject(new Error('Blocked')) }),
      /^Failed to start FRPC connector: Blocked$/,
      true,
    ],
  ];
  for (const [way, message, connectorFailure] of cases) {
    // Emptied for each case, so that the last request checked below belongs to this case and not
    // to the one before.
    requests.length = 0;
    await assert.rejects(way(), { message, connectorFailure });
    assert.equal(paths().at(-1), 'DELETE /game-codes/current');
    assert.equal(existsSync(configuration), false);
  }

  // The code has already been taken when the credentials are refused, so it has to be given back
  // here as well.
  sandbox.switches.faults = { '/tunnel-credentials': { status: 503, message: 'Too busy.' } };
  await assert.rejects(open(), { message: 'Failed to obtain tunnel credentials: Too busy.' });
  assert.equal(paths().at(-1), 'DELETE /game-codes/current');
  requests.length = 0;
  // Here no code is obtained at all. The reply is HTML without a message to quote, so the error
  // names the status, HTTP 502.
  sandbox.switches.faults = { '/game-codes': 'html-502' };
  await assert.rejects(open(), { message: 'Failed to generate unique code (main backend): HTTP 502' });
  await host.ask('clear-token');
  await assert.rejects(open(), { message: /^Your session is locked or expired/ });
  // Counts from the last emptying, so it covers the refused code and the missing session: with no
  // code taken, none may be given back.
  assert.equal(paths().filter((path) => path.startsWith('DELETE')).length, 0);
});
