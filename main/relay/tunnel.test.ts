/*
 * Opens tunnels with a small shell script in place of the real client, and checks what is left on
 * disk and among the running processes. The script writes a chosen line to the log, which is all
 * that `openTunnel` goes by. Files of an earlier run are planted first, to show that they neither
 * mislead a new tunnel nor outlast it.
 */
import assert from 'node:assert/strict';
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { existsSync, statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { beforeEach, mock, test } from 'node:test';
import { HOST, sandbox } from '../../test/support/account.ts';
import { testFolder } from '../../test/support/user-data.ts';

const { openTestDatabase } = await import('../../test/support/database.ts');
const { openConsole } = await import('../../test/support/console.ts');
const { registerAccount } = await import('../account/index.ts');
const { openTunnel, removeTunnelConfigurations, TunnelError } = await import('./tunnel.ts');

registerAccount();
const page = await openConsole();
for (const level of ['log', 'warn', 'error'] as const) mock.method(console, level, () => {});

const configuration = join(testFolder, 'frpc.toml');
const log = join(testFolder, 'frpc.log');

/** A client that says this in its log, and stays until it is ended. */
const client = (says: string) => {
  const program = join(testFolder, 'client');
  // `$2` is the configuration's path, after `-c`. The line is logged only if the code AB12 was
  // written there in lower case. `exec` puts the sleep in the shell's own process, so that `kill`
  // ends it.
  const script = `#!/bin/sh\ngrep -q 'subdomain = "ab12"' "$2" && echo '${says}' >> '${log}'\nexec sleep 60\n`;
  writeFileSync(program, script, { mode: 0o755 });
  return program;
};
const open = (says: string, platform = 'linux') =>
  openTunnel({ profile: 'game', code: 'AB12', localPort: 3001 }, { program: async () => client(says), platform });

beforeEach(async () => {
  openTestDatabase();
  sandbox.switches.faults = {};
  await page.ask('login', HOST);
});

test('a tunnel is up once its client says so, and leaves no secret behind', async () => {
  // If this log stayed, its "error" would fail the tunnel in the first round. The configuration is
  // planted as 0o644 because writing to an existing file keeps its permissions; only a new one
  // gets 0o600.
  writeFileSync(log, 'last night: error');
  writeFileSync(configuration, '', { mode: 0o644 });
  const tunnel = await open('Start Proxy Success');
  assert.match(tunnel.url, /^https:\/\/ab12\./);
  assert.equal(statSync(configuration).mode & 0o777, 0o600);
  await tunnel.close();
  assert.equal(existsSync(configuration), false);
  await tunnel.close();
});

test('a tunnel that does not come up leaves nothing behind, and says in which step it failed', async () => {
  // An old success must not pass for that of the new client, whose login fails.
  writeFileSync(log, 'start proxy success');
  const failed = async (step: string, message: RegExp, opening: Promise<unknown>) => {
    await assert.rejects(
      opening,
      (error) => error instanceof TunnelError && error.step === step && message.test(error.message),
    );
    assert.deepEqual([existsSync(configuration), existsSync(log)], [false, false]);
  };
  await failed('connection', /^Error detected in logs$/, open('login failed'));
  // Spawning a path that does not exist emits 'error' instead of 'spawn', which rejects the wait
  // in `launch`.
  const noProgram = { program: async () => join(testFolder, 'none') };
  await failed('client', /ENOENT/, openTunnel({ profile: 'game', code: 'AB12', localPort: 1 }, noProgram));
  sandbox.switches.faults = { '/tunnel-credentials': { status: 503, message: 'No tunnel is free.' } };
  await failed('credentials', /^No tunnel is free\.$/, open(''));

  writeFileSync(configuration, 'left by a crash');
  await removeTunnelConfigurations();
  assert.equal(existsSync(configuration), false);
});

test("on a Mac a client left by an earlier run ends too, and nobody else's does", async (context) => {
  const leave = (file: string) => {
    const left = spawn(process.execPath, ['-e', 'setTimeout(() => {}, 60_000)', '--', '-c', file]);
    context.after(() => left.kill());
    return left;
  };
  // Both command lines contain `-c` and a path to a frpc.toml, but only the first has the full
  // path of our configuration. The second lies one folder deeper.
  const ours = leave(configuration);
  const others = leave(join(testFolder, 'frpc', 'frpc.toml'));
  // Listened for before the tunnel opens, so that the exit cannot come unheard. On darwin it is
  // `close` that ends the leftovers.
  const gone = once(ours, 'exit');
  await (await open('start proxy success', 'darwin')).close();
  await gone;
  assert.equal(others.signalCode, null);
});
