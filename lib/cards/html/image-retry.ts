import type { ImageKey, PageImages } from '../../vendor/card-page/index.ts';
import { CARD_IMAGE_NAMES, MissingPicture } from '../card-pictures.ts';
import type { PrintedPage } from './print-window.ts';

/** Pictures that the host chose for every card: without one of them nothing is printed. */
const NEEDED: Partial<Record<ImageKey, string>> = {
  logo: 'The logo image could not be read. Pick it again in Settings, or in the card theme if the theme has its own.',
  image2: 'Second image could not be drawn. Re-select the file in Card Settings.',
};

/** Prints, and once more without the theme's pictures that would not decode, each named in a warning. */
export const printWithImageRetry = async (
  images: PageImages,
  print: (images: PageImages) => Promise<PrintedPage>,
): Promise<PrintedPage & { warnings: string[] }> => {
  const left = { ...images };
  const failed = new Set<string>();
  const printOnce = async () => {
    const printed = await print(left);
    for (const key of printed.report.failedImages as ImageKey[]) {
      const needed = NEEDED[key];
      if (needed) throw new MissingPicture(needed);
      failed.add(`${CARD_IMAGE_NAMES[key]} (could not be read)`);
      delete left[key];
    }
    return printed;
  };
  const first = await printOnce();
  const last = failed.size ? await printOnce() : first;
  return { ...last, warnings: [...failed] };
};
