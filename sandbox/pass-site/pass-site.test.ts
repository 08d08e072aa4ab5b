/*
 * Starts the sandbox and walks one player through the sign-in pages with plain fetch calls,
 * following the answers as a browser would. The shared cookie variable stands for the browser, and
 * each ask may replace it, so the order of requests matters. Sign-in codes come from the log,
 * tokens from redirect addresses, and a signed-in host redeems those tokens for the player's code
 * and name.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { TRIAL_ORGANISATION } from '../profiles.ts';
import { startSandbox } from '../server.ts';

test('a player signs in once, and each game gets to know them by a token that is good once', async (context) => {
  const log: string[] = [];
  const sandbox = await startSandbox({ log: (line) => log.push(line) });
  context.after(sandbox.close);
  const { origin } = new URL(sandbox.url);
  const { url: relay } = await sandbox.relay();
  const back = `${relay}/claim/round?mode=paper&code=WXYZ`;

  let cookie = '';
  const ask = async (path: string, form?: Record<string, string>) => {
    // Redirects are not followed, because the tests read the token from the location header.
    const answer = await fetch(origin + path, {
      redirect: 'manual',
      headers: { cookie },
      ...(form && { method: 'POST', body: new URLSearchParams(form) }),
    });
    // An answer that sets no cookie leaves the former one in place, which keeps the player signed
    // in across calls.
    cookie = answer.headers.getSetCookie()[0]?.split(';')[0] ?? cookie;
    return { status: answer.status, to: answer.headers.get('location') ?? '', text: await answer.text() };
  };
  const link = `/pass/link?return=${encodeURIComponent(back)}&g=WXYZ`;
  // Looks at the last log line alone, so it has to run before anything else is logged.
  const sentCode = () => /sign-in code: (\d{6})$/.exec(log.at(-1) ?? '')?.[1] ?? '';
  const attemptIn = (page: string) => /name="attempt" value="([^"]+)"/.exec(page)?.[1] ?? '';

  // The second address has the right host but another path, and the third starts with the relay's
  // address as text, so neither a host check nor a prefix check alone would refuse them all.
  const elsewhere = ['https://evil.example/claim', `${relay}/api/claim/context`, `${relay}.evil.example/claim`, 'x'];
  for (const address of elsewhere) {
    assert.equal((await ask(`/pass/link?probe=1&return=${encodeURIComponent(address)}`)).status, 400, address);
  }
  assert.equal((await ask(`${link}&probe=1`)).to, `${back}&nopass=1`);
  assert.match((await ask(link)).text, /back to game WXYZ/);

  const asked = await ask(link, { email: ' Sam@Example.com ' });
  const attempt = attemptIn(asked.text);
  // A wrong code does not use up the attempt, as the next call succeeds with the same one.
  const wrong = await ask(link, { attempt, code: 'wrong', name: 'Sam' });
  assert.match(wrong.text, /not the code/);
  const signedIn = await ask(link, { attempt, code: sentCode(), name: '<b>Sam</b>' });
  assert.ok(signedIn.to.startsWith(`${back}&pt=`), signedIn.to);
  assert.doesNotMatch(log.join(), /sam@/i);

  const host = sandbox.accounts.add({
    email: 'h@x',
    businessname: '',
    firstname: '',
    lastname: '',
    organisation_id: TRIAL_ORGANISATION.id,
  });
  const { token: authorization } = sandbox.accounts.signIn(host, 'laptop');
  const post = (path: string, body: object) =>
    fetch(sandbox.url + path, {
      method: 'POST',
      headers: { authorization: `Bearer ${authorization}` },
      body: JSON.stringify(body),
    });
  const redeem = async (address: string) => {
    const answer = await post('/pass/link/redeem', { token: new URL(address).searchParams.get('pt') });
    return { status: answer.status, ...((await answer.json()) as { code?: string; displayName?: string }) };
  };
  const pass = await redeem(signedIn.to);
  assert.deepEqual([pass.status, pass.displayName], [200, '<b>Sam</b>']);
  assert.equal((await redeem(signedIn.to)).status, 404);

  const silent = await ask(`${link}&probe=1`);
  assert.deepEqual(await redeem(silent.to), pass, 'the next game finds them signed in');
  assert.match((await ask('/pass')).text, new RegExp(`&lt;b&gt;Sam&lt;/b&gt;.*${pass.code}`, 's'));
  assert.ok((await ask(link, { go: 'on' })).to.includes('&pt='));

  const kim = { id: 'kim', code: 'K1M234', email: 'kim@example.com', display_name: 'Kim' };
  // Kim has never signed in here. The batch route hands her Pass to the sign-in site, which then
  // knows her address.
  await post('/player-sync/batch', { passes: [kim] });
  for (const [email, code] of [
    ['sam@example.com', pass.code],
    ['kim@example.com', kim.code],
  ] as const) {
    // Without the cookie the browser is unknown again, so the Pass has to be found by its address.
    cookie = '';
    const again = await ask('/pass', { email });
    assert.doesNotMatch(again.text, /name="name"/, 'they have told their name');
    assert.equal((await ask('/pass', { attempt: attemptIn(again.text), code: sentCode() })).to, '/pass');
    assert.match((await ask('/pass')).text, new RegExp(String(code)));
  }
});
