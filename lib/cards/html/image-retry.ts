/*
 * Print and retry share one set of remaining pictures: each print's report removes the failed ones
 * from it, and any failure in the first print leads to a second.
 */
import type { ImageKey, PageImages } from '../../vendor/card-page/index.ts';
import { CARD_IMAGE_NAMES } from '../card-pictures.ts';
import type { PrintedPage } from './print-window.ts';

/** Prints, and once more without the pictures that would not decode, each named in a warning. */
export const printWithImageRetry = async (
  images: PageImages,
  print: (images: PageImages) => Promise<PrintedPage>,
): Promise<PrintedPage & { warnings: string[] }> => {
  // A copy, so that the deletions below leave the caller's pictures whole.
  const left = { ...images };
  const failed = new Set<string>();
  const printOnce = async () => {
    const printed = await print(left);
    for (const key of printed.report.failedImages as ImageKey[]) {
      failed.add(`${CARD_IMAGE_NAMES[key]} (could not be read)`);
      delete left[key];
    }
    return printed;
  };
  const first = await printOnce();
  // There is no third print; a picture that fails only now is still named.
  const last = failed.size ? await printOnce() : first;
  return { ...last, warnings: [...failed] };
};
