/*
 * Ties the chapter's grid sizes to the dealing rule and its table of settings to the seed row for
 * new cards; the card numbers and sheets of the stories are examples. A header text that is empty
 * reads "Empty", while the images read "None" only when null or undefined.
 */
import { SEED_ROW } from '../../../lib/cards/card-settings-defaults.ts';
import { songsNeeded } from '../../../lib/cards/deal.ts';
import { MOST_CARDS } from '../../../lib/common/cards/settings.ts';
import { example, says, type Tie } from '../ties.ts';

export const figures: readonly Tie[] = [
  says`3×3 | ${songsNeeded(3, false)}`,
  says`4×4 | ${songsNeeded(4, false)}`,
  says`5×5 | ${songsNeeded(5, false)}`,
  says`5×5 with free centre ★ | ${songsNeeded(5, true)}`,
  says`Number of cards | ${SEED_ROW.number_of_cards}`,
  says`Generate makes, up to ${MOST_CARDS}`,
  says`Cell display | ${SEED_ROW.display_option}`,
  says`Header text | ${SEED_ROW.header_text || 'Empty'}`,
  says`Logo image | ${SEED_ROW.logo_image_file ?? 'None'}`,
  says`Second image | ${SEED_ROW.image_2_file ?? 'None'}`,
  example`card 117`,
  example`100 cards take 50 sheets`,
  example`gets card 1`,
  example`With 40 players and 2 cards each, phones may take cards 1 to 80`,
  example`start the paper at card 101`,
  example`from page 51 on`,
  example`on page 59`,
];
