import { forPhones as messageForPhones } from '../../lib/themes/digital-theme-format.ts';
import { PICTURES } from '../../lib/themes/phone-pictures.ts';
import { type CardTheme, CLASSIC_ID, classicCopy } from '../../lib/vendor/card-theme/index.ts';
import { row } from '../database/index.ts';
import { full, light, storedTheme } from './stored-themes.ts';

interface Marks {
  default_print_id: string | null;
  active_digital_id: string | null;
  designer_themes_added: number;
}

export const marks = (): Marks => {
  const found = row<Marks>('SELECT * FROM card_theme_state');
  return found ?? { default_print_id: null, active_digital_id: null, designer_themes_added: 0 };
};

/** The theme new card PDFs print with. */
export const defaultPrintId = (): string => storedTheme(marks().default_print_id)?.id ?? CLASSIC_ID;

/**
 * The theme phones are sent. A theme may be starred for phones before its phone half was ever saved; until then phones
 * are sent none.
 */
export const activeDigitalId = (): string => {
  const theme = storedTheme(marks().active_digital_id);
  return theme?.digital ? theme.id : CLASSIC_ID;
};

/** The theme to print with: the one asked for, or the default when none is; the built-in one where that is gone. */
export const resolvePrintTheme = (themeId?: string | null): CardTheme =>
  storedTheme(themeId || marks().default_print_id) ?? classicCopy();

/** What phones are told of the theme in play; null while it is the built-in one. Asked for every phone that connects. */
export const forPhones = () => {
  const id = activeDigitalId();
  const side = id === CLASSIC_ID ? null : light(id);
  return side && messageForPhones(side.digital, side.versions);
};

/** The phone pictures of the theme in play, as fields of the relay's game record. */
export const picturesForRelay = () => {
  const pictures = full(activeDigitalId())?.pictures;
  return Object.fromEntries(
    PICTURES.flatMap(({ role, metaField }) => {
      const data = pictures?.[role];
      return data ? [[metaField, { contentType: 'image/webp', data }]] : [];
    }),
  );
};
