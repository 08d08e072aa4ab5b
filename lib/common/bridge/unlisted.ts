import type { Promo } from '../account/promos.ts';
import type { Venue } from '../venues/venue.ts';
import { type AnyCall, as, type Member, request } from './define.ts';

/** Requests the core answers that no page's `coreAPI` lists; the same table types their handlers. */
export const unlistedRequests = {
  getPromo: request('get-pre-event-promo', as<(id: string) => Promo | undefined>()),
  getVenue: request('get-venue', as<(id: string) => Venue | undefined>()),
} satisfies Record<string, Member<'request', string, AnyCall, undefined>>;
