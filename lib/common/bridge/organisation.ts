import { as, type LaterRequest, request } from './define.ts';

/** The organisation and its name. */
export const organisation = {
  get: request('get-organisation', as<LaterRequest>()),
  rename: request('rename-organisation', as<LaterRequest>(), ['name']),
};
