import type { AnyCall, Member } from './define.ts';

/** Requests the core answers that no page's `coreAPI` lists; the same table types their handlers. */
export const unlistedRequests = {} satisfies Record<string, Member<'request', string, AnyCall, undefined>>;
