import { countOfCards } from '../shared/rows.ts';

/** "card 47", "cards 47, 48", or how many they are where cards have no numbers to name. */
export const cardsInWords = (numbers: readonly number[], count: number): string => {
  if (numbers.length === 0) return countOfCards(count);
  return `${numbers.length === 1 ? 'card' : 'cards'} ${numbers.join(', ')}`;
};

/** Where the player is counted in. */
export const placeInWords = (round: string | null | undefined, venue: string | null | undefined): string => {
  if (venue) return round ? `${round} at ${venue}.` : `${venue}.`;
  return round ? `${round} tonight.` : 'tonight.';
};
