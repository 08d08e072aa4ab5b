import { as, type LaterRequest, request } from './define.ts';

/** The content pack and its downloads. */
export const ostrelPack = {
  catalogue: request('ostrel-pack-catalogue', as<LaterRequest>()),
  me: request('ostrel-pack-me', as<LaterRequest>()),
  select: request('ostrel-pack-select', as<LaterRequest>()),
  download: request('ostrel-pack-download', as<LaterRequest>()),
};
