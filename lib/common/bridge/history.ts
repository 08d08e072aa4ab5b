import { as, type LaterRequest, request } from './define.ts';

/** Game history: listing, reading, editing, deleting and exporting games. */
export const history = {
  list: request('get-game-history', as<LaterRequest>()),
  get: request('get-game-history-entry', as<LaterRequest>()),
  updateEntry: request('update-game-history-entry', as<LaterRequest>()),
  deleteEntries: request('delete-game-history-entries', as<LaterRequest>()),
  export: request('export-game-history', as<LaterRequest>()),
};
