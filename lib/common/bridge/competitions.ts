import { as, type LaterRequest, request } from './define.ts';

/** Competitions between players, their scoring and standings. */
export const competitions = {
  list: request('get-competitions', as<LaterRequest>()),
  get: request('get-competition', as<LaterRequest>()),
  add: request('add-competition', as<LaterRequest>()),
  update: request('update-competition', as<LaterRequest>()),
  delete: request('delete-competition', as<LaterRequest>()),
  setRule: request('set-competition-rule', as<LaterRequest>(), 'first'),
  addMultiplier: request('add-competition-multiplier', as<LaterRequest>(), 'first'),
  deleteMultiplier: request('delete-competition-multiplier', as<LaterRequest>()),
  standings: request('get-competition-standings', as<LaterRequest>()),
  orgStandings: request('get-org-competition-standings', as<LaterRequest>()),
  exportStandings: request('export-competition-standings', as<LaterRequest>()),
};
