/** The phones of a game on the relay, offered the way a Socket.IO namespace offers them. */
import { EventEmitter } from 'node:events';
import type { FromRelay, GameMessage, Target } from './messages.ts';

/** What phones may not raise: both belong to the host's own handling of a connection. */
const NOT_FROM_PLAYERS = new Set(['error', 'disconnect']);

const RESERVED_EVENTS = new Set([
  'connect',
  'connect_error',
  'disconnect',
  'disconnecting',
  'newListener',
  'removeListener',
]);

export type SendMessage = (message: GameMessage) => void;

type Listener = (...values: unknown[]) => void;

/** Some phones of the game: all, those of a room, or one. */
class PhoneGroup {
  readonly #send: SendMessage;
  readonly #target: Target;

  constructor(send: SendMessage, target: Target) {
    this.#send = send;
    this.#target = target;
  }

  emit(event: string, ...args: unknown[]): true {
    if (RESERVED_EVENTS.has(event)) throw new Error(`"${event}" is a reserved event name`);
    this.#send(['emit', { target: this.#target, event, args }]);
    return true;
  }

  socketsLeave(room: string) {
    this.#send(['roomLeaveAll', { target: this.#target, room }]);
  }

  disconnectSockets() {
    this.#send(['kick', { target: this.#target }]);
  }
}

/** One connection of a phone. */
export class PlayerSocket {
  readonly id: string;
  /** For the game's own use. */
  readonly data: Record<string, unknown> = {};
  connected = true;
  readonly #send: SendMessage;
  readonly #itself: PhoneGroup;
  readonly #listeners = new EventEmitter();

  constructor(id: string, send: SendMessage) {
    this.id = id;
    this.#send = send;
    this.#itself = new PhoneGroup(send, { sid: id });
  }

  on(event: string, listener: Listener): this {
    this.#listeners.on(event, listener);
    return this;
  }

  emit(event: string, ...args: unknown[]): true {
    return this.#itself.emit(event, ...args);
  }

  join(room: string) {
    this.#send(['join', { sid: this.id, room }]);
  }

  leave(room: string) {
    this.#send(['leave', { sid: this.id, room }]);
  }

  disconnect(): this {
    this.#itself.disconnectSockets();
    return this;
  }

  /** Calls the game's listeners. */
  hear(event: string, ...values: unknown[]) {
    this.#listeners.emit(event, ...values);
  }
}

export class GamePhones {
  /** "/" and the game's code, once it is open. */
  name = '';
  /** By id, as the host knows them now. */
  readonly sockets = new Map<string, PlayerSocket>();
  readonly #send: SendMessage;
  readonly #everybody: PhoneGroup;
  readonly #listeners = new EventEmitter();

  constructor(send: SendMessage) {
    this.#send = send;
    this.#everybody = new PhoneGroup(send, { all: true });
  }

  on(event: 'connection', listener: (phone: PlayerSocket) => void): this {
    this.#listeners.on(event, listener);
    return this;
  }

  emit(event: string, ...args: unknown[]): true {
    return this.#everybody.emit(event, ...args);
  }

  to(room: string) {
    return new PhoneGroup(this.#send, { room });
  }

  in(room: string) {
    return this.to(room);
  }

  disconnectSockets() {
    this.#everybody.disconnectSockets();
  }

  /** @internal The rest is for the connection that these phones come by. */
  arrive(id: string) {
    if (this.sockets.has(id)) return;
    const phone = new PlayerSocket(id, this.#send);
    this.sockets.set(id, phone);
    this.#listeners.emit('connection', phone);
  }

  depart(id: string, reason = 'transport close') {
    const phone = this.sockets.get(id);
    if (!phone) return;
    this.sockets.delete(id);
    phone.connected = false;
    phone.hear('disconnect', reason);
  }

  /** Catches up with who is there, after the host was away. Those who stayed notice nothing. */
  match(ids: readonly string[]) {
    const there = new Set(ids);
    for (const id of [...this.sockets.keys()]) if (!there.has(id)) this.depart(id);
    for (const id of there) this.arrive(id);
  }

  hear({ sid, event, args }: Parameters<FromRelay['event']>[0], answer?: (values: readonly unknown[]) => void) {
    if (typeof event !== 'string' || NOT_FROM_PLAYERS.has(event)) return;
    const values = Array.isArray(args) ? args : [];
    const answering = answer ? [(...answered: unknown[]) => answer(answered)] : [];
    this.sockets.get(sid)?.hear(event, ...values, ...answering);
  }

  close() {
    for (const id of [...this.sockets.keys()]) {
      try {
        this.depart(id, 'server namespace disconnect');
      } catch (error) {
        console.error('A listener to a phone that left failed:', error);
      }
    }
  }
}
