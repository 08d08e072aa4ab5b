/// <reference types="vite/client" />
import type { ConsoleAPI } from '../lib/common/bridge/index.ts';

declare global {
  /** The console's way to the core: there before the page's first script. */
  const coreAPI: ConsoleAPI;
}
