import { as, type LaterRequest, request } from './define.ts';

/** Badge art, badges and awarding them. */
export const badges = {
  art: request('get-badge-art', as<LaterRequest>()),
  list: request('get-badges', as<LaterRequest>()),
  add: request('add-badge', as<LaterRequest>()),
  update: request('update-badge', as<LaterRequest>()),
  delete: request('delete-badge', as<LaterRequest>()),
  award: request('award-badges', as<LaterRequest>()),
};
