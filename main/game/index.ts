export {
  beginGame,
  clearCurrentGame,
  currentGameHistoryId,
  ensureCurrentGame,
  finaliseCurrentGame,
  restampCurrentGameVenue,
  storedGameId,
} from './current-game.ts';
export { type CallNote, currentDigitalGame, type DigitalGame, setCurrentDigitalGame } from './digital-game.ts';
export { registerGame } from './handlers.ts';
export { currentVenueSnapshot, gameVenueSnapshot, type VenueSnapshot } from './venue-snapshot.ts';
