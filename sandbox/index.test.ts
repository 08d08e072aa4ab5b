/*
 * Runs the sandbox twice as a separate process over one data folder, to prove what survives a
 * restart. The first run prints the trial account, which signs in; the second must accept the
 * refresh token of the first and stay silent about the password. At the end the files in the
 * folder are searched for the secrets in clear text.
 */
import assert from 'node:assert/strict';
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, readdirSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createInterface } from 'node:readline';
import { test } from 'node:test';

test('the account for trying is shown once, outlives the run and signs in', async (context) => {
  const folder = mkdtempSync(join(tmpdir(), 'tavelo-bingo-sandbox-'));
  context.after(() => rmSync(folder, { recursive: true }));

  const start = async () => {
    const process_ = spawn(process.execPath, [join(import.meta.dirname, 'index.ts'), '--data', folder]);
    context.after(() => process_.kill());
    // One iterator serves the whole run, so each call of next takes the following line and the
    // order of the reads must match the order in which the sandbox prints: its address, the relay,
    // then the account if there is one.
    const lines = createInterface(process_.stdout)[Symbol.asyncIterator]();
    // Once the output has ended there is no value, and the empty string stands for "nothing more
    // was printed".
    const next = async (): Promise<string> => (await lines.next()).value ?? '';
    const url = /^listening on (http:\/\/127\.0\.0\.1:\d+\/api\/v1)$/.exec(await next())?.[1];
    assert.match(await next(), /^game relay on http:\/\/localhost:\d+$/);
    const send = async (path: string, body: object, token?: string) => {
      const answer = await fetch(`${url}${path}`, {
        method: 'POST',
        headers: token ? { Authorization: `Bearer ${token}` } : {},
        body: JSON.stringify(body),
      });
      return { status: answer.status, ...((await answer.json()) as { token: string; refreshToken: string }) };
    };
    // Closing the input is what makes the sandbox exit. The line returned is the first one that
    // the test has not read yet.
    const stop = async () => {
      process_.stdin.end();
      await once(process_, 'exit');
      return next();
    };
    return { next, send, stop };
  };

  const first = await start();
  const [, email, password = ''] = /: (\S+), password (\w+)/.exec(await first.next()) ?? [];
  const signedIn = await first.send('/auth/login', { email, password, device_id: 'this machine' });
  assert.equal(signedIn.status, 200);
  // The exit is awaited before the second start, so two processes do not share the folder.
  await first.stop();

  const second = await start();
  const { refreshToken } = signedIn;
  const renewed = await second.send('/auth/refresh', { refreshToken });
  assert.equal(renewed.status, 200);
  assert.equal(
    (await second.send('/auth/refresh', { refreshToken })).status,
    401,
    'a refresh token is good for one use',
  );
  assert.equal((await second.send('/milestones', { milestones: [] }, renewed.token)).status, 200);
  assert.equal(await second.stop(), '', 'the password is not shown again');

  const kept = readdirSync(folder).map((file) => readFileSync(join(folder, file), 'utf8'));
  for (const secret of [password, refreshToken, renewed.refreshToken]) {
    assert.ok(!kept.some((contents) => contents.includes(secret)));
  }
});
