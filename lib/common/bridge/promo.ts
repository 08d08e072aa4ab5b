import { as, type LaterMessage, type LaterRequest, message, request } from './define.ts';

/** Pre-event promos and playing one on the venue screen. */
export const promo = {
  list: request('get-pre-event-promos', as<LaterRequest>()),
  add: request('add-pre-event-promo', as<LaterRequest>()),
  update: request('update-pre-event-promo', as<LaterRequest>()),
  delete: request('delete-pre-event-promo', as<LaterRequest>()),
  launch: message('launch-promo', as<LaterMessage>()),
};
