/** A game as the records of its players copy it. */
import { errorMessage } from '../../lib/common/error-message.ts';
import { row, transaction, updateRow } from '../database/index.ts';
import { moveGameRecords, type PlayedGame } from '../participation/index.ts';
import { currentGameHistoryId, ensureCurrentGame } from './current-game.ts';
import { currentVenueSnapshot, gameVenueSnapshot } from './venue-snapshot.ts';

/** How many cards a player is taken to have whom nobody counted. */
export const digitalDefaultCards = (): number => {
  const setting = row<{ cards: unknown }>('SELECT digital_game_default_cards AS cards FROM game_settings LIMIT 1');
  const cards = Math.round(Number(setting?.cards));
  return Number.isFinite(cards) && cards > 0 ? cards : 2;
};

const startOf = (id: string | null) => row<{ datetime: string }>('SELECT datetime FROM game_history WHERE id = ?', id);

/** The game of tonight, for a record that is about to be written; its row is made if nothing needed it before. */
export const tonightsGame = (): PlayedGame => {
  const id = ensureCurrentGame();
  return {
    id,
    ...startOf(id),
    isRunning: true,
    venue: currentVenueSnapshot(),
    defaultCards: digitalDefaultCards(),
  };
};

/** A game of the history with its own moment and venue, whatever the host plays tonight; null when it is gone. */
export const gameOfHistory = (id: string): PlayedGame | null => {
  const game = startOf(id);
  return game ? { id, ...game, venue: gameVenueSnapshot(id), defaultCards: digitalDefaultCards() } : null;
};

/** Moves tonight's game and everything recorded in it to the venue chosen now, which the host has just corrected. */
export const restampCurrentGameVenue = () => {
  try {
    const id = currentGameHistoryId();
    if (!id) return;
    const game = tonightsGame();
    transaction(() => {
      updateRow('game_history', id, { venue_id: game.venue.id, venue_name: game.venue.name });
      moveGameRecords(game);
    });
  } catch (error) {
    console.error('Re-stamp venue error:', errorMessage(error));
  }
};
