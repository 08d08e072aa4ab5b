import { errorMessage } from '../../lib/common/error-message.ts';
import type { ThemeListAnswer } from '../../lib/common/themes/list.ts';
import { handle } from '../shell/index.ts';
import { answerFontList } from './font-families.ts';
import { list } from './library.ts';

export { warnings } from '../../lib/themes/phone-warnings.ts';
export { CLASSIC_ID, classicCopy } from '../../lib/vendor/card-theme/index.ts';
export { get, list } from './library.ts';
export { full, light, pendingSlot, phoneVersions, pickedSlots, themeFromRow, themeImages } from './stored-themes.ts';
export { activeDigitalId, defaultPrintId, forPhones, picturesForRelay, resolvePrintTheme } from './theme-marks.ts';

const answerList = (): ThemeListAnswer => {
  try {
    return { success: true, ...list() };
  } catch (error) {
    console.error('card themes:', error);
    return { success: false, message: errorMessage(error) };
  }
};

export const registerThemes = () => {
  handle('themes-list', answerList);
  handle('themes-list-fonts', answerFontList);
};
