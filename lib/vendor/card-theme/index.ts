export { contrastRatio, cssColor, over, parseColor, rgba } from './colours.ts';
export { DEFAULT_DIGITAL, type DigitalHalf, normaliseDigital } from './digital-half.ts';
export { cleanText, safeFontFamily } from './fields.ts';
export { parseForeignJson } from './foreign-json.ts';
export {
  imageDimensions,
  imageSizeAllowed,
  MAX_IMAGE_BYTES,
  MAX_THEME_FILE_BYTES,
  type Size,
  sizeAllowed,
  sniffImage,
} from './pictures.ts';
export { previewCards } from './preview-cards.ts';
export { FIT_MODES, FREE_FALLBACKS, IMAGE_FITS, MAX_FREE_TEXT, type PrintHalf } from './print-half.ts';
export { printContrastWarnings } from './print-warnings.ts';
export { PHONE_RANGES, PRINT_RANGES, type Range } from './ranges.ts';
export { squareParts } from './square-parts.ts';
export * from './theme.ts';
export { packThemeFile, type ThemeImage, type ThemeImages, uniqueThemeName, unpackThemeFile } from './theme-file.ts';
