import { as, type LaterRequest, request } from './define.ts';

/** Sound effects. */
export const sounds = {
  list: request('get-sound-effects', as<LaterRequest>()),
  get: request('get-sound-effect', as<LaterRequest>()),
  add: request('add-sound-effect', as<LaterRequest>()),
  update: request('update-sound-effect', as<LaterRequest>()),
  delete: request('delete-sound-effect', as<LaterRequest>()),
};
