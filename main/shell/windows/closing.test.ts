/*
 * Closes windows at awkward moments and checks how the shared desktop copes: while screens are
 * asked for, while a hidden window is being opened, and while the page objects to leaving.
 */
import assert from 'node:assert/strict';
import { once } from 'node:events';
import { test } from 'node:test';
import { setImmediate as nextTurn } from 'node:timers/promises';
import { inPage, openTestWindow } from '../../../test/support/windows.ts';
import { desktop } from './desktop.ts';
import type { BrowserWindow } from './window.ts';

test('the screens are known while the window that the host worked in last closes', async () => {
  await openTestWindow();
  const closing = await openTestWindow();
  await closing.focus();
  const answers: Promise<unknown[]>[] = [];
  // Not awaited, so the loop asks for the displays on every turn until the window has detached.
  closing.close();
  while (!closing.closed) {
    answers.push(desktop.displays());
    await nextTurn();
  }
  for (const displays of await Promise.all(answers)) assert.equal(displays.length, 2);
});

test('a hidden window that is gone before it is handed over was never opened', async () => {
  const front = await openTestWindow();
  await front.focus();
  const { browser } = (await desktop.start()).connection;
  const known = (await browser.send('Target.getTargets')).targetInfos.map(({ targetId }) => targetId);
  // Opening a hidden window calls this after adopting it and before checking whether it closed, so
  // the replacement closes it exactly in between.
  front.focus = async () => {
    const { targetInfos } = await browser.send('Target.getTargets');
    const hidden = targetInfos.find(({ targetId }) => !known.includes(targetId));
    await desktop.windowAt(hidden?.targetId)?.close();
  };
  await assert.rejects(desktop.open({ url: 'about:blank', bridge: 'none', hidden: true }), /closed/);
});

test('a page that would lose something stays when the host closes its window, and not when the application does', async () => {
  const window = (await openTestWindow()) as BrowserWindow;
  await inPage(window, `addEventListener('beforeunload', (event) => event.preventDefault())`);
  const refused = once(window.session, 'Page.javascriptDialogClosed');
  // Sent past window.close(), which would mark the closing as the application's and overrule the
  // page's objection.
  window.session.tell('Page.close');
  await refused;
  assert.equal(await inPage(window, '1 + 1'), 2, 'the host stays');
  await window.close();
  assert.equal(window.closed, true);
});
