export {
  clearCurrentGame,
  currentGameHistoryId,
  ensureCurrentGame,
  finaliseCurrentGame,
  restampCurrentGameVenue,
  setStoredGameId,
  storedGameId,
} from './current-game.ts';
export { registerGame } from './handlers.ts';
export { currentVenueSnapshot, gameVenueSnapshot, type VenueSnapshot } from './venue-snapshot.ts';
