/** A game as the records of its players copy it. */
import { row } from '../database/index.ts';
import type { PlayedGame } from '../participation/index.ts';
import { ensureCurrentGame } from './current-game.ts';
import { currentVenueSnapshot, gameVenueSnapshot } from './venue-snapshot.ts';

/** How many cards a player is taken to have whom nobody counted. */
export const digitalDefaultCards = (): number => {
  const setting = row<{ cards: unknown }>('SELECT digital_game_default_cards AS cards FROM game_settings LIMIT 1');
  const cards = Math.round(Number(setting?.cards));
  return Number.isFinite(cards) && cards > 0 ? cards : 2;
};

/** The game of tonight, for a record that is about to be written; its row is made if nothing needed it before. */
export const tonightsGame = (): PlayedGame => ({
  id: ensureCurrentGame(),
  venue: currentVenueSnapshot(),
  defaultCards: digitalDefaultCards(),
});

/** A game of the history with its own moment and venue, whatever the host plays tonight; null when it is gone. */
export const gameOfHistory = (id: string): PlayedGame | null => {
  const game = row<{ datetime: string }>('SELECT datetime FROM game_history WHERE id = ?', id);
  return game ? { id, ...game, venue: gameVenueSnapshot(id), defaultCards: digitalDefaultCards() } : null;
};
