import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { chromium } from 'playwright-core';
import { findBrowser } from '../../main/shell/browser/find.ts';

/** A song of 25 frames a second with picture and sound, as the browser records it. Takes as long as the song. */
export const recordSong = async (seconds: number): Promise<Buffer> => {
  const browser = await chromium.launch({
    executablePath: findBrowser(),
    args: ['--autoplay-policy=no-user-gesture-required', ...(process.getuid?.() === 0 ? ['--no-sandbox'] : [])],
  });
  try {
    const page = await browser.newPage();
    await page.goto(pathToFileURL(join(import.meta.dirname, 'recorded-song.html')).href);
    return Buffer.from(await page.evaluate<string>(`record(${seconds})`), 'base64');
  } finally {
    await browser.close();
  }
};
