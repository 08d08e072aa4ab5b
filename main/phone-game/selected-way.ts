import type { Responder } from '../../lib/http/responder.ts';
import { selectedTransport } from '../configuration/index.ts';
import { openOnRelay } from './relay-way.ts';
import { openOnTunnel } from './tunnel-way.ts';
import type { PhoneWay } from './way.ts';

/** The way that this installation uses for a game that starts now. `routes` is what other rooms answer beside it. */
export const openSelectedWay = (codeTaken: () => void, routes: readonly Responder[]): Promise<PhoneWay> =>
  selectedTransport() === 'tunnel' ? openOnTunnel(codeTaken, { routes }) : openOnRelay(codeTaken);
