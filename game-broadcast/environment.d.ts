import type { LegacyAPI } from '../lib/common/bridge/index.ts';

declare global {
  /** The page's way to the core: there before its first script. */
  const coreAPI: LegacyAPI;
}
