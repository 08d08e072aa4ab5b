export { finaliseCurrentGame } from '../database/index.ts';
export {
  beginGame,
  clearCurrentGame,
  currentGameHistoryId,
  ensureCurrentGame,
  seeWhetherPlaying,
  storedGameId,
} from './current-game.ts';
export { deleteGameHistory } from './delete-games.ts';
export {
  beginDigitalGame,
  currentDigitalGame,
  type DigitalGame,
  forgetDigitalGame,
  phoneGameRefusal,
} from './digital-game.ts';
export { updateGame } from './game-history.ts';
export { registerGame } from './handlers.ts';
export { backfillMilestones, demoLoaded } from './milestones.ts';
export { digitalDefaultCards, gameOfHistory, restampCurrentGameVenue, tonightsGame } from './played-game.ts';
export { roundRefusal } from './round-refusal.ts';
export { gameSettings } from './settings.ts';
export { gameSetupError } from './setup-error.ts';
export { currentVenueSnapshot, gameVenueSnapshot } from './venue-snapshot.ts';
