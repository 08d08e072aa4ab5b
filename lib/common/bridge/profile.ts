import { as, type LaterPush, type LaterRequest, push, request } from './define.ts';

/** The host's profile: the local row and its update, its copy on the account server, the sync between the two, and the push of a fresh profile. */
export const profile = {
  get: request('get-profile', as<LaterRequest>()),
  update: request('update-profile', as<LaterRequest>()),
  updateServer: request('update-server-profile', as<LaterRequest>(), ['updates']),
  sync: request('sync-local-profile', as<LaterRequest>()),
  onUpdateFooter: push('update-footer', as<LaterPush>()),
};
