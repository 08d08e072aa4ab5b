/*
 * Runs the installation of the tunnel client against a local server that plays the release site,
 * with small stand-alone archives built here. `install` joins the pieces: its first argument sets
 * how many redirects the server sends before the file, and `digests` decides which program counts
 * as official. The other tests check the choice of archive, the escaping in the tunnel
 * configuration and the script that collects digests. The archives and the server are shared by
 * the whole run, while the installation folder is emptied before each test.
 */
import assert from 'node:assert/strict';
import { execFileSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { once } from 'node:events';
import { existsSync, mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { after, beforeEach, mock, test } from 'node:test';
import { officialDigests } from '../../scripts/frpc-digests.ts';
import { writeArchive } from '../transfer/archive.ts';
import { archiveFor, FRP_VERSION, isOfficialFrpc } from './frpc-release.ts';
import { installedFrpc } from './install-frpc.ts';
import { tunnelConfiguration } from './tunnel-configuration.ts';

// Keeps the expected failures out of the test output, until `mock.restoreAll` further down puts
// the console back.
for (const level of ['log', 'warn', 'error'] as const) mock.method(console, level, () => {});

/**
 * The space in the name is carried into each path below, so a command that splits its arguments at
 * spaces would fail.
 */
const folder = mkdtempSync(join(tmpdir(), 'tavelo bingo frpc-'));
after(() => rmSync(folder, { recursive: true }));
const sha256 = (content: string | Buffer) => createHash('sha256').update(content).digest('hex');

const PROGRAM = '#!/bin/sh\necho official\n';
/**
 * These are digests of the program inside an archive, not of the archive itself.
 */
const DIGESTS = { linux_amd64: sha256(PROGRAM), windows_amd64: sha256('exe') };

/** Archives as the project publishes them, with the list of their digests. */
const releases = join(folder, 'releases');
const inside = (key: string) => `frp_${FRP_VERSION}_${key}`;
mkdirSync(join(releases, inside('linux_amd64')), { recursive: true });
writeFileSync(join(releases, inside('linux_amd64'), 'frpc'), PROGRAM);
const tarball = `${inside('linux_amd64')}.tar.gz`;
// `-C` makes the names in the archive start at the versioned folder instead of holding the full
// temporary path.
execFileSync('tar', ['-czf', join(releases, tarball), '-C', releases, inside('linux_amd64')]);
const zip = `${inside('windows_amd64')}.zip`;
await writeArchive(join(releases, zip), [{ name: `${inside('windows_amd64')}/frpc.exe`, text: ['exe'] }]);
/**
 * Digest, two spaces and file name, as `sha256sum` writes its lines.
 */
const listed = [tarball, zip].map((name) => `${sha256(readFileSync(join(releases, name)))}  ${name}\n`);
writeFileSync(join(releases, 'frp_sha256_checksums.txt'), listed.join(''));

/** Sends a request on as often as its path says, then answers with the file. */
const asked: string[] = [];
const server = createServer((request, response) => {
  // The first number is the redirects still to send: `/2/v0.64.0/name` leads to `/1/v1/name`, then
  // `/0/v1/name`, which answers with the file. Any version matches, so the `v1` is enough.
  const [, redirects, name = ''] = /^\/(\d+)\/v[\d.]+\/(.+)$/.exec(request.url ?? '') ?? [];
  asked.push(name);
  if (Number(redirects)) response.writeHead(302, { Location: `/${Number(redirects) - 1}/v1/${name}` }).end();
  else if (existsSync(join(releases, name))) response.end(readFileSync(join(releases, name)));
  else response.writeHead(404).end();
}).listen(0, '127.0.0.1');
// Port 0 lets the system choose, and the port can be read only once the server listens.
await once(server, 'listening');
after(() => server.close());
const address = (redirects: number) => `http://127.0.0.1:${(server.address() as AddressInfo).port}/${redirects}`;

/**
 * The parent folder does not exist either, so the installation has to create both.
 */
const installation = join(folder, 'user data', 'frpc');
const install = (redirects = 0, digests = DIGESTS, platform = 'linux') =>
  installedFrpc({ folder: installation, platform, arch: 'x64', digests, releases: address(redirects) });

beforeEach(() => {
  rmSync(installation, { recursive: true, force: true });
  // Emptied in place, since the server keeps adding to this same array.
  asked.length = 0;
});

test('only an official program is ever ready to run', async () => {
  // Five redirects are exactly as many as `download` follows.
  const program = await install(5);
  assert.equal(execFileSync(program, { encoding: 'utf8' }), 'official\n');
  // The archive and whatever was unpacked around the program are gone.
  assert.deepEqual(readdirSync(installation), ['frpc']);
  asked.length = 0;
  await install();
  // The program on disk matched its digest, so no request was made.
  assert.deepEqual(asked, []);

  writeFileSync(program, 'something else');
  await install();
  assert.equal(readFileSync(program, 'utf8'), PROGRAM);
  // The installed program no longer matches, so it is removed and fetched again. The fresh copy
  // fails against the same digest and must not stay behind.
  const other = { ...DIGESTS, linux_amd64: sha256('another version') };
  await assert.rejects(install(0, other), { code: 'FRPC_INTEGRITY' });
  assert.equal(existsSync(program), false);

  assert.equal(readFileSync(await install(0, DIGESTS, 'win32'), 'utf8'), 'exe');
});

test('a program that cannot be fetched says why', async () => {
  // One redirect more than the limit.
  await assert.rejects(install(6), { code: 'FRPC_DOWNLOAD', message: /too many redirects/ });
  // A digest of `x` is enough for `archiveFor` to name an archive, but the server has no such file
  // and answers 404.
  await assert.rejects(install(0, { ...DIGESTS, darwin_amd64: 'x' } as typeof DIGESTS, 'darwin'), {
    code: 'FRPC_DOWNLOAD',
    message: 'Failed to download: Status 404',
  });
  const none = { ...DIGESTS, linux_amd64: '' };
  await assert.rejects(install(0, none), /^Error: No secure connection program is published for linux x64$/);
});

test('a download does not leave https', async () => {
  // `download` looks up the global `fetch` when it is called, so the replacement works even though
  // the module is already loaded.
  mock.method(globalThis, 'fetch', async () => new Response(null, { status: 302, headers: { location: 'http://x/' } }));
  const { download } = await import('./download.ts');
  await assert.rejects(download('https://x/', join(folder, 'x')), /not secure/);
  // Puts the real `fetch` back for the tests that follow.
  mock.restoreAll();
});

test('each machine has its archive, and a Mac may hold either', () => {
  const all = { darwin_arm64: 'a', darwin_amd64: 'b', windows_amd64: 'c', linux_amd64: 'd' };
  const name = (platform: string, arch: string) => archiveFor(platform, arch, all)?.fileName;
  assert.equal(name('win32', 'x64'), 'frp_0.64.0_windows_amd64.zip');
  assert.equal(name('darwin', 'arm64'), 'frp_0.64.0_darwin_arm64.tar.gz');
  // Neither `linux_arm64`, `windows_undefined` nor `undefined_amd64` is a key of the digests.
  const none: [platform: string, arch: string][] = [
    ['linux', 'arm64'],
    ['win32', 'ia32'],
    ['freebsd', 'x64'],
  ];
  for (const machine of none) assert.equal(name(...machine), undefined);
  // The x86 digest counts on a Mac, as only the system part of the key is compared; the Linux
  // digest `d` does not.
  assert.equal(isOfficialFrpc('b', 'darwin', all), true);
  assert.equal(isOfficialFrpc('d', 'darwin', all), false);
  assert.equal(isOfficialFrpc('', 'linux', { linux_amd64: '' }), false);
});

test('nothing that the account server sends adds a line to the configuration', () => {
  // The token tries to close its string and open a second proxy. It has to come out as one escaped
  // string, including the control character 7f, which TOML does not allow unescaped.
  const credentials = { serverAddr: 'frp.example', serverPort: 7000, token: 'x"\n[[proxies]]\nlocalPort = 22\x7f' };
  const port = { name: 'bingo-game', code: 'AB12', localPort: 3001, logFile: 'C:\\Users\\Robin "R"\\frpc.log' };
  assert.equal(
    tunnelConfiguration(credentials, port),
    `
  serverAddr = "frp.example"
  serverPort = 7000
  log.level = "info"
  log.to = "C:\\\\Users\\\\Robin \\"R\\"\\\\frpc.log"
  [auth]
  method = "token"
  token = "x\\"\\n[[proxies]]\\nlocalPort = 22\\u007f"
  [transport]
  protocol = "kcp"
  [[proxies]]
  name = "bingo-game-AB12"
  type = "http"
  localIP = "127.0.0.1"
  localPort = 3001
  subdomain = "ab12"
  transport.useEncryption = true
  transport.useCompression = true
`,
  );
  // The cast gets a string past the type, as JSON from a server could; a port is written without
  // quotes, so its line break would start a new setting.
  const bad = '7000\nx = 1' as unknown as number;
  assert.throws(() => tunnelConfiguration({ ...credentials, serverPort: bad }, port), /port that cannot be used/);
  assert.throws(() => tunnelConfiguration(credentials, { ...port, code: 'AB"' }), /code that cannot be used/);
});

test('digests are taken from archives that the project itself lists', async () => {
  assert.deepEqual(await officialDigests(['linux_amd64', 'windows_amd64'], address(0)), DIGESTS);
  // The list now gives another digest for the same archive. It is not put back, so a test that
  // needs the true list has to run before this one.
  writeFileSync(join(releases, 'frp_sha256_checksums.txt'), `${sha256('x')}  ${tarball}\n`);
  await assert.rejects(officialDigests(['linux_amd64'], address(0)), /is not the published one/);
});
