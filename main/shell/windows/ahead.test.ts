import assert from 'node:assert/strict';
import { join } from 'node:path';
import { test } from 'node:test';
import { until } from '../../../test/support/application.ts';
import { inPage, openTestWindow } from '../../../test/support/windows.ts';
import { launchAhead } from '../browser/window-browser.ts';
import { applicationFolder, desktop, fileUrl } from '../index.ts';

test('a page loaded ahead that missed its way to the core gets it all the same', async () => {
  const url = fileUrl(join(applicationFolder, 'test', 'support', 'without-bridge.html'));
  launchAhead(url, []);
  const { browser } = (await desktop.start()).connection;
  const pages = async () => (await browser.send('Target.getTargets')).targetInfos;
  await until(async () => (await pages()).find(({ title }) => title === 'Loaded ahead'), 'the page');
  const window = await openTestWindow({ url });
  assert.equal(await inPage(window, 'typeof coreAPI'), 'object');
});
