/*
 * Passes three channels on the game history straight to their functions; none of them looks at the
 * caller.
 */
import { handle } from '../shell/channels.ts';
import { getGame, listGames, updateGame } from './game-history.ts';

export const registerDatabase = () => {
  handle('get-game-history', () => listGames());
  handle('get-game-history-entry', (_caller, id) => getGame(id));
  handle('update-game-history-entry', (_caller, id, updates) => updateGame(id, updates));
};
