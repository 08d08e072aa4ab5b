/**
 * How a game talks to its phones, whichever way they come. A Socket.IO namespace and the relay's connection both have all of
 * it, and a game uses nothing else of them.
 */
import { GAME_OVER_MESSAGE } from '../phone-game/messages.ts';

// biome-ignore lint/suspicious/noExplicitAny: stands for the values of every event; each event names its own
type PhoneEvent = (...values: any[]) => void;

type PhoneEvents<Listed> = Record<keyof Listed, PhoneEvent>;

/** Some phones of a game: all of them, those in a room, or one. `ToPhones` lists the events they are sent, by name. */
export interface PhoneTarget<ToPhones extends PhoneEvents<ToPhones>> {
  emit<Name extends keyof ToPhones & string>(event: Name, ...values: Parameters<ToPhones[Name]>): unknown;
}

/** One connection of a phone: the same object for as long as it lasts. A phone that comes back has a new one. */
export interface PhoneConnection<ToPhones extends PhoneEvents<ToPhones> = Record<string, PhoneEvent>>
  extends PhoneTarget<ToPhones> {
  readonly id: string;
  readonly connected: boolean;
  /**
   * Any values may come, whatever our own page sends. The last one is a function when the phone asked for an answer: it takes
   * the values to answer with. "disconnect" comes once, when the phone has gone.
   */
  on(event: string, listener: (...values: unknown[]) => void): unknown;
  join(room: string): unknown;
}

/** The phones of one game. */
export interface PhoneNamespace<ToPhones extends PhoneEvents<ToPhones> = Record<string, PhoneEvent>>
  extends PhoneTarget<ToPhones> {
  /** Called once for each connection. A phone's first event comes when the listener has returned. */
  on(event: 'connection', listener: (phone: PhoneConnection<ToPhones>) => void): unknown;
  to(room: string): PhoneTarget<ToPhones>;
  /** `socketsLeave` takes every phone of the room out of the room that it names. */
  in(room: string): PhoneTarget<ToPhones> & { socketsLeave(room: string): unknown };
}

/** The last event of a game. On the relay the relay delivers it, also for a host that has vanished. */
export const GAME_OVER_EVENT = { event: 'game-over', args: [{ message: GAME_OVER_MESSAGE }] } as const;
