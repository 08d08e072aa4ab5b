/*
 * Checks printing without a browser: fake windows show that printHtmlToPdf returns the joined
 * bytes or the right error and closes its window in either case, and a scripted print function
 * shows what the picture retry asks for and returns.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { PageImages } from '../../vendor/card-page/index.ts';
import { printWithImageRetry } from './image-retry.ts';
import { type PrintWindow, printHtmlToPdf } from './print-window.ts';

const never = new Promise<never>(() => {});

/** A window whose page reports `report`; `closed` settles once it is gone. */
const fakeWindow = (changes: Partial<PrintWindow>) => {
  // Printing does not wait for the window to close, so tests await this promise; it would stay
  // pending if close were not called.
  const { promise: closed, resolve } = Promise.withResolvers<void>();
  const window: PrintWindow = {
    load: async () => {},
    call: async () => ({ failedImages: [] }),
    pdf: async function* () {
      // Two pieces, so that joining them in order is tested too.
      yield Buffer.from('%PDF');
      yield Buffer.from('-1.4');
    },
    close: async () => resolve(),
    ...changes,
  };
  return { window, closed };
};

test('a print answers the bytes and the report, and leaves no window', async () => {
  const { window, closed } = fakeWindow({});
  const { bytes, report } = await printHtmlToPdf(['<p>'], async () => window);
  assert.equal(Buffer.from(bytes).toString(), '%PDF-1.4');
  assert.deepEqual(report, { failedImages: [] });
  await closed;
});

/**
 * An undefined deadline means the default. The 1 ms one rounds to 0 minutes, hence the odd wording
 * expected.
 */
const failures: [string, Partial<PrintWindow>, number | undefined, RegExp][] = [
  ['a page whose script never ran', { call: async () => undefined }, undefined, /did not finish laying out/],
  ['a window that ends', { load: () => Promise.reject(new Error('gone')) }, undefined, /^gone$/],
  ['a print past its deadline', { load: () => never }, 1, /did not finish within 0 minutes/],
];
for (const [name, changes, deadline, message] of failures) {
  test(`${name} fails the print and leaves no window`, async () => {
    const { window, closed } = fakeWindow(changes);
    await assert.rejects(
      printHtmlToPdf(['<p>'], async () => window, deadline),
      ({ message: told }: Error) => message.test(told),
    );
    await closed;
  });
}

// The window is still opening when the print fails, so closing it must wait until it has arrived.
test('a window that opens after the deadline is closed', async () => {
  const { window, closed } = fakeWindow({});
  const { promise: opening, resolve } = Promise.withResolvers<PrintWindow>();
  await assert.rejects(printHtmlToPdf(['<p>'], () => opening, 1));
  resolve(window);
  await closed;
});

/** Prints that report the given pictures as failed, one list a print. */
const printing = (...failedImages: string[][]) => {
  const given: PageImages[] = [];
  const print = async (images: PageImages) => {
    // Copied because the retry deletes from the same object between prints; otherwise the first
    // record would lose its logo as well.
    given.push({ ...images });
    const report = { failedImages: failedImages.shift() ?? [] } as never;
    // The single byte is the number of the print, so a result of 2 shows that the second one was
    // returned.
    return { bytes: new Uint8Array([given.length]), report };
  };
  return { given, print };
};
const images: PageImages = { logo: 'data:1', freeSpace: 'data:2', cardBg: 'data:3' };

test('pictures that do not decode are left out of one more print and named', async () => {
  // The third list stays unused: a second failure is named but starts no further print.
  const { given, print } = printing(['logo'], ['freeSpace'], ['cardBg']);
  const { bytes, warnings } = await printWithImageRetry(images, print);
  assert.deepEqual(given, [images, { freeSpace: 'data:2', cardBg: 'data:3' }]);
  assert.deepEqual(warnings, ['Logo image (could not be read)', 'Free space image (could not be read)']);
  assert.deepEqual([...bytes], [2]);
});
