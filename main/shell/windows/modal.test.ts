/*
 * Answers the window system's questions from a set of its own, so that a modal window can seem to
 * vanish without another program. The parent must ignore presses while the modal is open and take
 * them again afterwards.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { until } from '../../../test/support/until.ts';
import { inPage, openTestWindow } from '../../../test/support/windows.ts';
import { arrangeWindow } from './arrange.ts';
import type { BrowserWindow } from './window.ts';

const onlyOnLinux = process.platform !== 'linux' && "no other program can take the application's windows away";

test('the parent of a modal window that another program took away takes presses again', {
  skip: onlyOnLinux,
}, async (context) => {
  const { x11 } = await import('./x11.ts');
  const there = new Set<number | bigint>([1]);
  context.mock.method(x11, 'find', () => 1);
  context.mock.method(x11, 'stayAbove', () => {});
  context.mock.method(x11, 'isThere', (window: number) => there.has(window));
  process.env.DISPLAY ??= ':0';

  const parent = (await openTestWindow()) as BrowserWindow;
  const modal = (await openTestWindow({ parent, modal: true })) as BrowserWindow;
  await inPage(parent, `addEventListener('mousedown', () => (globalThis.pressed = true))`);
  const takesPresses = async () => {
    await parent.session.send('Input.dispatchMouseEvent', { type: 'mousePressed', x: 9, y: 9, button: 'left' });
    return inPage(parent, 'globalThis.pressed');
  };
  await arrangeWindow(1, modal, { above: parent, modal: true });
  // The page's listener never ran: the desktop makes the parent ignore input from the moment the
  // modal is adopted.
  assert.equal(await takesPresses(), undefined);
  // From here isThere answers false for window 1. The modal's closing is what lifts the block on
  // its parent.
  there.clear();
  await until(takesPresses, 'a press on the parent');
  assert.equal(modal.closed, true);
});
