/*
 * Runs scripts in real windows, where they call `coreAPI`, and checks both what reaches the core
 * and what comes back to the page. The handler for `get-file-url` records each call in the shared
 * list `calls` and echoes its first value, so one request tests both directions. `calls.at(-1)`
 * means the latest request only while no other request comes between, which is why the tests must
 * not overlap.
 */
import assert from 'node:assert/strict';
import { once } from 'node:events';
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { test } from 'node:test';
import { inPage, openTestWindow } from '../../../test/support/windows.ts';
import type { PushTarget } from '../channels.ts';
import { desktop, fileUrl, handle, listen, push } from '../index.ts';

const calls: { window: PushTarget; values: unknown[] }[] = [];
// Any request will do; these take whatever comes.
handle('get-file-url', (({ window }: { window: PushTarget }, ...values: unknown[]) => {
  calls.push({ window, values });
  return values[0];
}) as never);
// The two arguments of the page's `login('a', 'b')` arrive here as one record, `{ email: 'a',
// password: 'b' }`. Throwing it back as text shows that shape to the page.
handle('login', ((_: unknown, answer: unknown) => {
  throw new Error(`No entry for ${JSON.stringify(answer)}`);
}) as never);

const window = await openTestWindow();
/**
 * The script has to end in the promise of its request: `inPage` waits for it, so the handler has
 * run before `calls` is read.
 */
const received = async (script: string) => {
  await inPage(window, script);
  return calls.at(-1)?.values;
};

test('values reach the core and come back as they were', async () => {
  // `$: 'undefined'` looks like the packer's own mark for undefined, so the record must travel
  // wrapped as `{ $: 'record', of: … }`. The invalid date nests two marks, a date around a NaN.
  const script = `globalThis.sent = { none: undefined, nan: NaN, least: -Infinity, at: new Date(86400000), no: new Date(NaN),
    bytes: new Uint8Array([0, 255, 7]), list: [undefined, null, 'ß 😀 \\u2028'], $: 'undefined', deep: { $: 1 } };
    coreAPI.system.getFileURL(sent).then((back) => { globalThis.back = back; })`;
  const [value] = (await received(script)) ?? [];
  assert.deepEqual(value, {
    none: undefined,
    nan: Number.NaN,
    least: Number.NEGATIVE_INFINITY,
    at: new Date(86400000),
    no: new Date(Number.NaN),
    bytes: new Uint8Array([0, 255, 7]),
    list: [undefined, null, 'ß 😀 \u2028'],
    $: 'undefined',
    deep: { $: 1 },
  });
  // The way back is compared inside the page, since returning `back` through `inPage` could blur
  // the very differences looked for.
  assert.equal(
    await inPage(
      window,
      `'none' in back && back.none === undefined && back.list.length === 3 && Number.isNaN(back.nan)
        && back.at.getTime() === 86400000 && back.bytes.constructor === Uint8Array && back.bytes[1] === 255
        && back.$ === 'undefined' && back.list[2] === sent.list[2] && back !== sent`,
    ),
    true,
  );
});

// At 12,345,678 bytes the array is far above the 64 KiB sent whole, so it crosses in 24 pieces
// each way: 23 of 524,288 bytes and a last one of 287,054.
test('a large byte array crosses both ways whole, while other calls are answered', async () => {
  const order = await inPage(
    window,
    `(async () => {
      const bytes = Uint8Array.from({ length: 12_345_678 }, (_, index) => index * 31);
      const order = [];
      const large = coreAPI.system.getFileURL(bytes).then((back) => {
        order.push(back.length === bytes.length && back.every((byte, index) => byte === bytes[index]));
      });
      for (const call of [1, 2, 3]) order.push(await coreAPI.system.getFileURL(call));
      await large;
      return order;
    })()`,
  );
  // The small calls come first only because their messages pass between the pieces of the large
  // one.
  assert.deepEqual(order, [1, 2, 3, true]);
});

test('a failing handler and a channel that nothing answers refuse their call by name, and others go on', async () => {
  const refused = (call: string) => inPage(window, `${call}.then(() => 'answered', (error) => error.message)`);
  assert.equal(await refused(`coreAPI.auth.login('a', 'b')`), 'No entry for {"email":"a","password":"b"}');
  assert.equal(await refused('coreAPI.digital.start({})'), 'Nothing answers "start-digital-game" yet');
  // `packValue` throws while the page is still building the message, so the promise rejects there
  // and nothing is sent.
  assert.match(String(await refused('coreAPI.system.getFileURL(() => {})')), /function cannot be sent/);
  assert.equal(await inPage(window, 'coreAPI.system.getFileURL(1)'), 1);
});

test('a push reaches each registration once, until its own remover is called', async () => {
  await inPage(
    window,
    `globalThis.heard = []; const hear = (...values) => heard.push(values);
     globalThis.removers = [coreAPI.digital.onActiveChanged(hear), coreAPI.digital.onActiveChanged(hear)];
     coreAPI.auth.onTokenExpired((...values) => heard.push(values.length))`,
  );
  // Nothing here waits for a push. The test relies on its message entering the pipe ahead of the
  // next `inPage`, which keeps the removal behind both pushes.
  push(window, 'digital-active-changed', true, 'ABCD');
  push(window, 'token-expired');
  // Both registrations hold the same function but are separate entries. Calling the first remover
  // twice must leave the second one listening, hence a single `[false, null]` at the end.
  await inPage(window, 'removers[0](); removers[0]()');
  push(window, 'digital-active-changed', false, null);
  assert.deepEqual(await inPage(window, 'heard'), [[true, 'ABCD'], [true, 'ABCD'], 0, [false, null]]);
});

test('a handler knows which window calls, also after a reload', async () => {
  const other = await openTestWindow({ bridge: 'legacy' });
  assert.equal(await inPage(other, `coreAPI.getFileURL('own', 'dropped')`), 'own');
  assert.deepEqual(calls.at(-1), { window: other, values: ['own'] });
  assert.equal(await inPage(other, `coreAPI.onHideLogo((...values) => { globalThis.got = values.length })`), undefined);
  push(other, 'hide-logo');
  assert.equal(await inPage(other, 'got'), 1, 'the event comes ahead of the values');
  // The timer lets the script's own answer get out before the reload destroys its context, and
  // `once` is already listening by then.
  await Promise.all([once(other, 'loaded'), inPage(other, 'void setTimeout(() => location.reload())')]);
  await inPage(other, `coreAPI.getFileURL('again')`);
  assert.equal(calls.at(-1)?.window, other);
  await other.close();
});

test('one-way messages reach their listener and answer nothing', async () => {
  const heard = Promise.withResolvers<unknown>();
  // The page gets no promise for a message, so its arrival has to be awaited on this side.
  listen('launch-promo', (_caller, promo) => heard.resolve(promo));
  assert.equal(await inPage(window, `typeof coreAPI.promo.launch({ id: '1' })`), 'undefined');
  assert.deepEqual(await heard.promise, { id: '1' });
});

test('frames and pages of others find no way to the core', async () => {
  const before = calls.length;
  const found = await inPage(
    window,
    `(async () => {
      const frame = document.createElement('iframe');
      frame.srcdoc = '<p>Inside</p>';
      const loaded = new Promise((done) => { frame.onload = done; });
      document.body.append(frame);
      frame.contentWindow.sendToCore?.('{"message":{"channel":"get-file-url","values":[]},"apart":[]}');
      await loaded;
      return [typeof frame.contentWindow.coreAPI, typeof frame.contentWindow.sendToCore, typeof sendToCore];
    })()`,
  );
  assert.deepEqual(found, ['undefined', 'undefined', 'undefined']);

  // A folder outside the application's own makes `startBridge` remove `sendToCore` and return
  // before it defines `coreAPI`.
  const folder = mkdtempSync(join(tmpdir(), 'tavelo-bingo-foreign-'));
  writeFileSync(join(folder, 'page.html'), '<title>Foreign</title>');
  const foreign = await desktop.open({ url: fileUrl(join(folder, 'page.html')), bridge: 'console' });
  await once(foreign, 'loaded');
  assert.equal(await inPage(foreign, 'typeof coreAPI + typeof sendToCore'), 'undefinedundefined');
  await foreign.close();
  rmSync(folder, { recursive: true });
  await inPage(window, 'coreAPI.system.getFileURL(0)');
  // The one additional call is the request just above; a message accepted from the frame would
  // have made it two.
  assert.equal(calls.length, before + 1);
});
