/** Theme files and pictures that the host picks on the disk. Sizes are judged before a file is read or decoded. */
import { readFile, stat, writeFile } from 'node:fs/promises';
import { errorMessage } from '../../lib/common/error-message.ts';
import type {
  ExportedTheme,
  HeldThemeFile,
  PhonePictures,
  PickedPicture,
  Themed,
} from '../../lib/common/themes/answers.ts';
import { plainFileName } from '../../lib/files/plain-file-name.ts';
import { replaceFile } from '../../lib/files/replace-file.ts';
import { mayBeDecoded } from '../../lib/themes/webp-size.ts';
import {
  CLASSIC_ID,
  imageDimensions,
  imageSizeAllowed,
  MAX_THEME_FILE_BYTES,
  sniffImage,
} from '../../lib/vendor/card-theme/index.ts';
import { type Caller, chooseFiles, chooseSaveFile, type OpenChooser } from '../shell/index.ts';
import { holdThemeFile } from './held-files.ts';
import { exportText } from './theme-files.ts';

/**
 * In megabytes, because pickPrintImage also shows the number to the host; isTooLarge turns it into
 * bytes.
 */
const MAX_THEME_SOURCE_MB = 40;
/**
 * Carries no message, so a page can tell a closed dialog from a refusal that has words to show.
 */
const CANCELLED = { success: false, cancelled: true } as const;

/**
 * The thrown error goes whole to the log under its channel, while the page gets only a sentence.
 * Returning instead of throwing means the page receives an ordinary answer.
 */
const fail = (channel: string, words: string, error: unknown) => {
  console.error(`${channel}:`, error);
  return { success: false, message: `${words}: ${errorMessage(error)}` } as const;
};
const refuse = (message: string) => ({ success: false, message }) as const;

/**
 * Only the first chosen path counts. No choice gives undefined, which the callers answer with
 * CANCELLED.
 */
const pickFile = async ({ window }: Caller, chooser: OpenChooser) => (await chooseFiles(window, chooser))?.[0];

export const exportTheme = async (
  { window }: Caller,
  { id, phonePictures }: { id?: string; phonePictures?: PhonePictures<Uint8Array> },
): Promise<ExportedTheme> => {
  try {
    // The text is built before the host is asked for a place, so a theme that can't be packed
    // fails without a dialog. An empty id means the built-in theme, as a missing one does.
    const { name, text, problems } = exportText(id || CLASSIC_ID, phonePictures);
    const path = await chooseSaveFile(window, {
      title: 'Export Card Theme',
      defaultPath: `${plainFileName(name) || 'theme'}.tavelotheme`,
      filters: [{ name: 'Card theme', extensions: ['tavelotheme'] }],
    });
    if (!path) return CANCELLED;
    await replaceFile(path, (unfinished) => writeFile(unfinished, text));
    return { success: true, problems };
  } catch (error) {
    return fail('themes-export', 'The theme could not be exported', error);
  }
};

export const importTheme = async (caller: Caller): Promise<Themed<HeldThemeFile> | typeof CANCELLED> => {
  try {
    const path = await pickFile(caller, {
      title: 'Import Card Theme',
      filters: [{ name: 'Card theme', extensions: ['tavelotheme', 'json'] }],
    });
    if (!path) return CANCELLED;
    if ((await stat(path)).size > MAX_THEME_FILE_BYTES) return refuse('This file is too large to be a card theme.');
    // Nothing joins the library yet: the answer holds a token, and the theme is added once the
    // page sends it back through themes-import-finish.
    return holdThemeFile(await readFile(path, 'utf8'));
  } catch (error) {
    return fail('themes-import', 'The theme could not be imported', error);
  }
};

/**
 * The comparison is strict: 40 * 1024 * 1024 is 41,943,040 bytes, and a file of just that size
 * still passes.
 */
const isTooLarge = async (path: string) => (await stat(path)).size > MAX_THEME_SOURCE_MB * 1024 * 1024;

/**
 * The limits are written out by hand, so a change to what imageSizeAllowed or mayBeDecoded accepts
 * has to be carried over here.
 */
const TOO_MANY_PIXELS =
  'That picture has too many pixels to use (over 40 megapixels, or more than 12,000 on a side). Choose a smaller one.';

export const pickPrintImage = async (caller: Caller): Promise<PickedPicture> => {
  try {
    const path = await pickFile(caller, {
      title: 'Choose Picture',
      filters: [{ name: 'Images', extensions: ['jpg', 'jpeg', 'png'] }],
    });
    if (!path) return CANCELLED;
    if (await isTooLarge(path)) return refuse(`That picture is too large. Choose one under ${MAX_THEME_SOURCE_MB} MB.`);
    const picture = new Uint8Array(await readFile(path));
    // The order picks the message: first the kind of file, then whether its size can be read, and
    // last whether that size is allowed. Otherwise an unreadable picture could be reported as
    // having too many pixels.
    if (!sniffImage(picture)) return refuse('That file could not be used. Choose a JPEG or PNG picture.');
    if (!imageDimensions(picture)) return refuse('That picture could not be read. Choose another JPEG or PNG picture.');
    return imageSizeAllowed(picture) ? { success: true, picture } : refuse(TOO_MANY_PIXELS);
  } catch (error) {
    return fail('themes-pick-print-image', 'The picture could not be read', error);
  }
};

export const pickPhonePicture = async (caller: Caller): Promise<PickedPicture> => {
  try {
    const path = await pickFile(caller, {
      title: 'Choose a picture for phones',
      filters: [{ name: 'Pictures', extensions: ['png', 'jpg', 'jpeg', 'webp'] }],
    });
    if (!path) return CANCELLED;
    if (await isTooLarge(path)) return refuse('That file is too large to be a picture for a phone.');
    const picture = new Uint8Array(await readFile(path));
    const fits = mayBeDecoded(picture);
    // There are three answers: null for a file of no usable kind, false for too many pixels, true
    // for a fit. Testing for null itself keeps the first two apart, as both are falsy.
    if (fits === null) return refuse('That file could not be used. Choose a PNG, JPEG or WebP picture.');
    return fits ? { success: true, picture } : refuse(TOO_MANY_PIXELS);
  } catch (error) {
    return refuse(errorMessage(error));
  }
};
