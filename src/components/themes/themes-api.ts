/** What takes two calls of the core with a picture drawn on the page between them; all else is asked of `coreAPI.themes`. */
import { errorMessage } from '../../../lib/common/error-message.ts';
import type { HeldThemeFile, PhonePictures, Refused, Themed } from '../../../lib/common/themes/answers.ts';
import type { PrintImageSlot } from '../../../lib/vendor/card-theme/index.ts';
import { makePhonePicture, PHONE_PICTURE_ROLE } from './pictures/phone-picture.ts';
import { makePrintPicture } from './pictures/print-picture.ts';

/** Makes every picture it can; the core names what is missing. */
const makeEach = async <Name extends string>(
  pictures: { [Each in Name]?: Uint8Array },
  make: (bytes: Uint8Array, name: Name) => Promise<Uint8Array>,
) => {
  const made: { [Each in Name]?: Uint8Array } = {};
  for (const name of Object.keys(pictures) as Name[]) {
    const bytes = pictures[name];
    const drawn = bytes && (await make(bytes, name).catch(() => undefined));
    if (drawn) made[name] = drawn;
  }
  return made;
};

/** Finishes the import of a file that was chosen or downloaded. Any other answer is given back as it came. */
export const finishThemeImport = async <Answer extends { success: boolean }>(
  held: Answer | Extract<Themed<HeldThemeFile>, { success: true }>,
) => {
  if (!('token' in held)) return held;
  return coreAPI.themes.importFinish({
    token: held.token,
    pictures: await makeEach<PrintImageSlot>(held.pictures, (bytes) => makePrintPicture(bytes)),
    phonePictures: await makeEach<keyof PhonePictures<unknown>>(held.phonePictures, (bytes, role) =>
      makePhonePicture(bytes, PHONE_PICTURE_ROLE[role]),
    ),
  });
};

export const importTheme = async () => finishThemeImport(await coreAPI.themes.importFile());

/** A theme file carries PNG or JPEG pictures only, and keeps see-through ones as they are. */
export const exportTheme = async (id: string) => {
  const stored = await coreAPI.themes.exportPictures(id);
  const pictures = stored.success ? stored.pictures : {};
  const phonePictures = await makeEach<keyof PhonePictures<unknown>>(pictures, (bytes) =>
    makePrintPicture(bytes, true),
  );
  return coreAPI.themes.exportFile({ id, phonePictures });
};

/** Lets the host pick a paper picture, which waits for the theme's next save. */
export const selectThemeImage = async (themeId: string, slot: PrintImageSlot) => {
  const picked = await coreAPI.themes.pickPrintImage();
  if (!picked.success) return picked;
  try {
    const bytes = await makePrintPicture(picked.picture);
    return await coreAPI.themes.stagePrintImage({ themeId, slot, bytes });
  } catch (error) {
    const refusal: Refused = { success: false, message: errorMessage(error) || 'That picture could not be used.' };
    return refusal;
  }
};
