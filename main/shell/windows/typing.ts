import { setTimeout as delay } from 'node:timers/promises';
import type { AppWindow } from '../types.ts';
import { BrowserWindow } from './window.ts';

/** Longer than between two digits of a card's number, however slowly it is typed. */
const REST_MS = 700;
/** A page that hangs says nothing, and what waits for the host must come up all the same. */
const AT_LATEST_MS = 5000;

interface TypingPage {
  document: { hasFocus(): boolean; querySelector(selector: string): unknown };
  addEventListener(type: 'keydown', listener: () => void, capture: boolean): void;
  removeEventListener(type: 'keydown', listener: () => void, capture: boolean): void;
}

/** Runs in the page. */
const restOfKeys = (restMs: number) => {
  const page = globalThis as unknown as TypingPage;
  return new Promise<void>((done) => {
    const field = page.document.querySelector('input:not([type=checkbox]):focus, textarea:focus');
    if (!field || !page.document.hasFocus()) return done();
    const rest = () => {
      page.removeEventListener('keydown', again, true);
      done();
    };
    let resting = setTimeout(rest, restMs);
    const again = () => {
      clearTimeout(resting);
      resting = setTimeout(rest, restMs);
    };
    page.addEventListener('keydown', again, true);
  });
};

/** Done once the host types nothing in this window: one that opens has the keyboard for a moment, and would swallow it. */
export const typingRests = async (window: AppWindow | null) => {
  if (!(window instanceof BrowserWindow)) return;
  await Promise.race([
    window.callInPage(restOfKeys, REST_MS).catch(() => {}),
    delay(AT_LATEST_MS, null, { ref: false }),
  ]);
};
