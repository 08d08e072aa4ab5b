/*
 * Closes the page that a freshly started browser brings along, before any window is opened on it,
 * and waits for the desktop's all-closed event.
 */
import { once } from 'node:events';
import { test } from 'node:test';
import '../../../test/support/windows.ts';
import { desktop } from './desktop.ts';

test('a host who closes the first window before the application has use for it has closed the last one', async () => {
  const { browser } = (await desktop.start()).connection;
  const [page] = (await browser.send('Target.getTargets')).targetInfos;
  browser.tell('Target.closeTarget', { targetId: page?.targetId ?? '' });
  await once(desktop, 'all-closed');
});
