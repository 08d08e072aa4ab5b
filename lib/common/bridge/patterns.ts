import { as, type LaterRequest, request } from './define.ts';

/** Custom winning patterns. */
export const patterns = {
  list: request('get-custom-patterns', as<LaterRequest>()),
  get: request('get-custom-pattern', as<LaterRequest>()),
  save: request('save-custom-pattern', as<LaterRequest>()),
  delete: request('delete-custom-pattern', as<LaterRequest>()),
};
