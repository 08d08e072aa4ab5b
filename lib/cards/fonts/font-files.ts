import { resolve } from 'node:path';

export const FONTS_DIR = resolve(import.meta.dirname, '..', '..', '..', 'assets', 'fonts');

/**
 * The file behind each font name that a card may ask for. The standard fonts themselves are never embedded and know Western
 * European letters only; these have the same widths, so stored settings keep the standard names.
 */
export const CARD_FONT_FILES = { Helvetica: 'Arimo-Regular.ttf', 'Helvetica-Bold': 'Arimo-Bold.ttf' } as const;
