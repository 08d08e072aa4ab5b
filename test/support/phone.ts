import { after } from 'node:test';
import { io, type Socket } from 'socket.io-client';
import { until } from './until.ts';

/** A player's phone as the relay sees it, and everything it has heard. */
export interface Phone {
  socket: Socket;
  /** Each event with its values, the relay's own ones included. */
  heard: unknown[][];
  /** The first value of each such event. */
  told(event: string): unknown[];
  /** Waits until there was one. */
  hears(event: string): Promise<void>;
}

export const openPhone = (url: string, code: string): Phone => {
  const socket = io(`${url}/${code}`, { forceNew: true, reconnectionDelay: 50 });
  const heard: unknown[][] = [];
  socket.onAny((...values) => heard.push(values));
  socket.on('connect_error', (error) => heard.push(['connect_error', (error as { data?: unknown }).data]));
  after(() => socket.close());
  const told = (event: string) => heard.filter(([name]) => name === event).map(([, value]) => value);
  const hears = async (event: string) => {
    await until(() => told(event).length, `"${event}" on a phone`);
  };
  return { socket, heard, told, hears };
};
