/*
 * Lets a focused page write to the clipboard; without focus the browser would reject the write.
 */
import { test } from 'node:test';
import { inPage, openTestWindow } from '../../../test/support/windows.ts';

test('a page may put text on the clipboard', async () => {
  const window = await openTestWindow();
  await window.focus();
  await inPage(window, `navigator.clipboard.writeText('support')`);
});
