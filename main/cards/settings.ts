import { FONTS } from '../../lib/cards/card-settings-defaults.ts';
import { CARD_COUNT_MESSAGE, type CardSettings, isCardCount } from '../../lib/common/cards/settings.ts';
import { row, run, updateRow } from '../database/index.ts';

export const storedCardSettings = () => row<CardSettings>('SELECT * FROM card_generation_settings LIMIT 1');

/** The one row of card settings; made of the columns' defaults when there is none. */
export const cardSettings = (): CardSettings => {
  const stored = storedCardSettings();
  if (stored) return stored;
  run('INSERT INTO card_generation_settings DEFAULT VALUES');
  return storedCardSettings() as CardSettings;
};

/** Saves the host's choices. The fonts are the system's, whatever the page sends. */
export const saveCardSettings = (settings: CardSettings) => {
  if (!isCardCount(settings.number_of_cards)) throw new Error(CARD_COUNT_MESSAGE);
  const saved = {
    number_of_cards: settings.number_of_cards,
    display_option: settings.display_option,
    header_text: settings.header_text,
    logo_image_file: settings.logo_image_file,
    image_2_file: settings.image_2_file,
    artist_font_color: settings.artist_font_color,
    title_font_color: settings.title_font_color,
    header_font_color: settings.header_font_color,
    ...FONTS,
  };
  updateRow('card_generation_settings', cardSettings().id, saved);
};
