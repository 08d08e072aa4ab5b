/**
 * The fonts of a printed card. They are set by the system, so that an artist and a title still fit inside a square at
 * every grid size: whatever a settings row, a page or an import brings, these values are written over it.
 */
export const FONTS = Object.freeze({
  artist_font: 'Helvetica',
  artist_font_size: 11,
  title_font: 'Helvetica',
  title_font_size: 11,
  header_font: 'Helvetica',
  header_font_size: 11,
});

export type FontKey = keyof typeof FONTS;

const FONT_KEYS = Object.keys(FONTS) as readonly FontKey[];

/** The card settings of a new installation. */
export const SEED_ROW = Object.freeze({
  number_of_cards: 100,
  display_option: 'Artist - Title',
  header_text: '',
  artist_font: FONTS.artist_font,
  artist_font_size: FONTS.artist_font_size,
  artist_font_color: '000000',
  title_font: FONTS.title_font,
  title_font_size: FONTS.title_font_size,
  title_font_color: '000000',
  header_font: FONTS.header_font,
  header_font_size: FONTS.header_font_size,
  header_font_color: '000000',
  logo_image_file: null,
  image_2_file: null,
});

/** The stored values of the font columns that differ from `FONTS`; an empty record when the row is right. */
export const fontDrift = (row: Partial<Record<FontKey, unknown>>): Partial<Record<FontKey, unknown>> => {
  const differs = (key: FontKey) =>
    typeof FONTS[key] === 'number' ? Number(row[key]) !== FONTS[key] : row[key] !== FONTS[key];
  return Object.fromEntries(FONT_KEYS.filter(differs).map((key) => [key, row[key]]));
};
