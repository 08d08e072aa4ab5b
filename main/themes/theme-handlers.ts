/*
 * Connects the channels a page can ask on to the functions that read, change and move themes.
 * Synchronous work is wrapped in themed, which turns a throw into a refusal and adds the theme in
 * play to a success; the file dialogs and the check of a phone half answer in their own form.
 * Changes that can alter what phones show compare the theme in play before and after, and so
 * decide whether a running game is told. Export and import each take two calls, with the page
 * redrawing pictures in between.
 */
import { warnings } from '../../lib/themes/phone-warnings.ts';
import { CLASSIC_ID } from '../../lib/vendor/card-theme/index.ts';
import { handle } from '../shell/index.ts';
import { broadcastLook } from './broadcast-look.ts';
import {
  addDesignerThemes,
  duplicate,
  GONE,
  remove,
  saveDigital,
  savePrint,
  setActiveDigital,
  setDefaultPrint,
  stagePrintImage,
} from './change-themes.ts';
import { answerFontList } from './font-families.ts';
import { finishImport } from './held-files.ts';
import { get, list } from './library.ts';
import { installOnlineTheme, listOnlineThemes } from './online-library.ts';
import { exportTheme, importTheme, pickPhonePicture, pickPrintImage } from './theme-dialogs.ts';
import { exportPictures, matchPaper } from './theme-files.ts';
import { type RelayThemes, reachPhonesBy, themed, themedIfInPlayMoved, themeInPlay } from './themed.ts';

/**
 * get answers an unknown id with a null theme, and the throw lets themed make a refusal of it.
 * Called without options, get also drops pictures that were staged and never saved.
 */
const openTheme = (id?: string | null) => {
  const { theme, builtIn, phone } = get(id);
  if (!theme) throw new Error(GONE);
  return { theme, builtIn, phone };
};

/** Phones hear of every save of the theme they show; its pictures go to the relay again only when one of them changed. */
const saveForPhones = (save: Parameters<typeof saveDigital>[0]) => {
  // Has to be read before the save, because a first phone half can itself put a starred theme in
  // play.
  const before = themeInPlay();
  return themed(
    () => saveDigital(save),
    ({ changedPicture }) => {
      const now = themeInPlay();
      // A starred theme without a phone half leaves the built-in one in play; its first save moves
      // that to save.id. The phones have none of its pictures yet, so they are sent whatever
      // changedPicture says.
      if (now !== before) return { picture: true };
      return now === save.id ? { picture: changedPicture } : null;
    },
  );
};

const legibility = (digital: unknown) => {
  try {
    return warnings(digital);
  } catch {
    // A phone half that can't be judged gives no warnings, so an empty list is no proof that it is
    // legible.
    return [];
  }
};

/** `relay` reaches the phones of a running game. */
export const registerThemes = (relay?: RelayThemes) => {
  // Without a relay the default in themed.ts stays: no game is live and telling it does nothing.
  if (relay) reachPhonesBy(relay);
  handle('themes-list', () => themed(list));
  handle('themes-list-fonts', answerFontList);
  handle('themes-get', (_caller, id) => themed(() => openTheme(id)));
  handle('themes-duplicate', (_caller, { id, name } = {}) => themed(() => ({ theme: duplicate(id, name) })));
  // Deleting the theme in play makes the built-in one take its place, so phones may need telling
  // here too.
  handle('themes-delete', (_caller, id) => themedIfInPlayMoved(() => remove(id)));
  handle('themes-add-designer', () => themed(addDesignerThemes));
  handle('themes-set-default', (_caller, id) =>
    themed(() => {
      setDefaultPrint(id);
      return {};
    }),
  );
  handle('themes-set-active', (_caller, id) => themedIfInPlayMoved(() => setActiveDigital(id)));

  handle('themes-save-print', (_caller, save) => themed(() => ({ theme: savePrint(save) })));
  handle('themes-pick-print-image', pickPrintImage);
  // The picture is only staged; it joins the theme when themes-save-print names its slot in
  // pendingImages.
  handle('themes-stage-print-image', (_caller, { themeId, slot, bytes }) =>
    themed(() => {
      stagePrintImage(themeId, slot, bytes);
      return { slot };
    }),
  );
  handle('themes-save-digital', (_caller, save) => saveForPhones(save));
  handle('themes-pick-phone-picture', pickPhonePicture);
  handle('themes-match-paper', (_caller, id) => themed(() => matchPaper(id)));
  handle('themes-check-digital', (_caller, digital) => legibility(digital));

  handle('themes-export-pictures', (_caller, id) => themed(() => ({ pictures: exportPictures(id ?? CLASSIC_ID) })));
  handle('themes-export', exportTheme);
  handle('themes-import', importTheme);
  handle('themes-import-finish', (_caller, finish) => finishImport(finish));
  handle('themes-library-list', listOnlineThemes);
  handle('themes-library-install', (_caller, id) => installOnlineTheme(id));
  handle('broadcast-card-theme', (_caller, options) => broadcastLook(options));
};
