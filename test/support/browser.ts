/*
 * Starts one headless Chromium on import, shares it among all pages a test file opens, and closes
 * it after the tests.
 */
import { after } from 'node:test';
import { type BrowserContextOptions, chromium } from 'playwright-core';
import { findBrowser } from '../../main/shell/browser/find.ts';

/**
 * Chromium refuses to run as root with its sandbox on.
 */
const browser = await chromium.launch({
  executablePath: findBrowser(),
  args: ['--allow-file-access-from-files', ...(process.getuid?.() === 0 ? ['--no-sandbox'] : [])],
});
after(() => browser.close());

/** A page without the application around it. */
export const openPage = ({
  width = 1280,
  height = 720,
  ...options
}: BrowserContextOptions & { width?: number; height?: number } = {}) =>
  browser.newPage({ viewport: { width, height }, ...options });
