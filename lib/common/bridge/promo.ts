import type { Promo } from '../promos/promos.ts';
import { as, message, request } from './define.ts';

/** Pre-event promos and playing one on the venue screen. */
export const promo = {
  list: request('get-pre-event-promos', as<() => Promo[]>()),
  add: request('add-pre-event-promo', as<(promo: Omit<Promo, 'id'>) => void>()),
  update: request('update-pre-event-promo', as<(promo: Promo) => void>()),
  delete: request('delete-pre-event-promo', as<(id: string) => void>()),
  launch: message('launch-promo', as<(promo: Promo) => void>()),
};
