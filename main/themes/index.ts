export { warnings } from '../../lib/themes/phone-warnings.ts';
export { CLASSIC_ID, classicCopy } from '../../lib/vendor/card-theme/index.ts';
export { get, list } from './library.ts';
export { mergeConfiguration } from './merge-configuration.ts';
export {
  full,
  light,
  pendingSlot,
  phoneVersions,
  pickedSlots,
  themeFromRow,
  themeImage,
  themeImages,
} from './stored-themes.ts';
export { registerThemes } from './theme-handlers.ts';
export { activeDigitalId, defaultPrintId, forPhones, picturesForRelay, resolvePrintTheme } from './theme-marks.ts';
