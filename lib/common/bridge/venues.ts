import { as, type LaterRequest, request } from './define.ts';

/** Venues, and stamping venues onto past games. */
export const venues = {
  list: request('get-venues', as<LaterRequest>()),
  add: request('add-venue', as<LaterRequest>()),
  update: request('update-venue', as<LaterRequest>()),
  delete: request('delete-venue', as<LaterRequest>()),
  backfillHistory: request('backfill-history-venues', as<LaterRequest>()),
};
