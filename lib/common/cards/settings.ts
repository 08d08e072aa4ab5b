/** What a square shows. */
export const DISPLAY_OPTIONS = ['Title Only', 'Artist Only', 'Artist - Title'] as const;

/** The settings that every deck shares; sizes are points, colours six hex digits, pictures full paths. */
export interface CardSettings {
  id: number;
  number_of_cards: number;
  display_option: string;
  header_text: string | null;
  artist_font: string;
  artist_font_size: number;
  artist_font_color: string;
  title_font: string;
  title_font_size: number;
  title_font_color: string;
  header_font: string;
  header_font_size: number;
  header_font_color: string;
  logo_image_file: string | null;
  image_2_file: string | null;
}

export const FEWEST_CARDS = 1;
export const MOST_CARDS = 1000;

export const isCardCount = (count: unknown): count is number =>
  Number.isInteger(count) && Number(count) >= FEWEST_CARDS && Number(count) <= MOST_CARDS;

export const CARD_COUNT_MESSAGE = `The number of cards must be a whole number from ${FEWEST_CARDS} to ${MOST_CARDS}.`;
