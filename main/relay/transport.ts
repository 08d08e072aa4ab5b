import { config } from '../configuration/index.ts';

/** How phones reach the next game; hosts have no setting for it. */
export const selectedTransport = (): 'relay' | 'tunnel' =>
  config.TRANSPORT.trim().toLowerCase() === 'tunnel' ? 'tunnel' : 'relay';
