import { selectedTransport } from '../configuration/index.ts';
import { openOnRelay } from './relay-way.ts';
import { openOnTunnel } from './tunnel-way.ts';
import type { OpenWay } from './way.ts';

/** The way that this installation uses for a game that starts now. */
export const openSelectedWay: OpenWay = (codeTaken) =>
  selectedTransport() === 'tunnel' ? openOnTunnel(codeTaken) : openOnRelay(codeTaken);
