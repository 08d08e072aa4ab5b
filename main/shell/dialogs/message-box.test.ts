/*
 * Draws message boxes in a real window and answers them with input sent through the browser's
 * debugging session, which the page sees as the host's own. The tests share one window and run in
 * order; the last one closes it.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { inPage, openTestWindow } from '../../../test/support/windows.ts';
import type { BrowserWindow } from '../windows/window.ts';
import { showMessageBox } from './message-box.ts';

const window = (await openTestWindow()) as BrowserWindow;
// The focused input is what the keyboard must return to once a box has gone.
await inPage(window, `document.body.innerHTML = '<input>'; document.querySelector('input').focus()`);

const press = async (key: string, code: number, text = '') => {
  const pressed = { key, code: key, windowsVirtualKeyCode: code, text };
  await window.session.send('Input.dispatchKeyEvent', { type: 'keyDown', ...pressed });
  await window.session.send('Input.dispatchKeyEvent', { type: 'keyUp', ...pressed });
};

/**
 * Waits until the box is open, since a key sent earlier would reach the page. The promise is
 * wrapped in an object because an async function that returned it bare would wait for the answer
 * itself.
 */
const ask = async () => {
  const answer = showMessageBox(window, { message: 'Delete it?', buttons: ['Delete', 'Keep', 'Later'], cancelId: 1 });
  await inPage(
    window,
    `new Promise((done) => {
      const look = () => document.querySelector('dialog[open]') ? done() : setTimeout(look, 20);
      look();
    })`,
  );
  return { answer };
};

test("a box takes the host's own press alone, and gives the keyboard back", async () => {
  for (const [key, code, text, index] of [
    ['Enter', 13, '\r', 0],
    ['Escape', 27, '', 1],
  ] as const) {
    const { answer } = await ask();
    // A click made by script is not trusted. If it counted, the answer would be 2 instead of the 0
    // of the focused default button or the 1 of cancelId.
    await inPage(window, `document.querySelectorAll('dialog button')[2].click()`);
    await press(key, code, text);
    assert.equal(await answer, index);
    assert.equal(await inPage(window, 'document.activeElement.localName'), 'input');
  }
});

test('a box over a dialog that keeps presses from the page is answered with the mouse', async () => {
  await inPage(window, `document.body.style.pointerEvents = 'none'`);
  const { answer } = await ask();
  const { x, y } = (await inPage(
    window,
    `(() => { const { x, y } = document.querySelectorAll('dialog button')[2].getBoundingClientRect(); return { x, y }; })()`,
  )) as { x: number; y: number };
  // Nine pixels in from the corner lands on the third button. Were the press lost, the Escape
  // below would answer 1, so the test fails rather than hangs.
  for (const type of ['mousePressed', 'mouseReleased'] as const) {
    await window.session.send('Input.dispatchMouseEvent', { type, x: x + 9, y: y + 9, button: 'left', clickCount: 1 });
  }
  // Reached only when the press was taken for nothing.
  await press('Escape', 27);
  assert.equal(await answer, 2);
});

test('a window that closes under its box answers like a box that is closed', async () => {
  const { answer } = await ask();
  // The call into the page fails with the window, and showMessageBox turns that into cancelId,
  // here 1.
  await window.close();
  assert.equal(await answer, 1);
});
