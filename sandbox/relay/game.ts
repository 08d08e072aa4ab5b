import type { Namespace, Socket } from 'socket.io';
import type {
  FromRelay,
  GameMeta,
  LastEvent,
  SentMeta,
  Target,
  ToRelay,
} from '../../lib/vendor/relay-host/messages.ts';
import type { Clocks } from './clocks.ts';
import type { HeldPictures } from './held-pictures.ts';

/** Who a ticket was made out to. */
export interface Holder {
  account: string;
  machine: string;
}

export type HostSocket = Socket<ToRelay, FromRelay, Record<string, never>, { holder: Holder; game?: Game }>;

/** One game, from its opening until the relay has told its phones that it is over. */
export class Game {
  readonly code: string;
  readonly holder: Holder;
  readonly pictures: HeldPictures = new Map();
  meta: Pick<GameMeta, 'passesEnabled' | 'endEvent'> = {};
  /** None while the host is away. */
  host: HostSocket | null = null;
  ended = false;
  readonly #phones: () => Namespace;
  readonly #clocks: Clocks;
  #patience: NodeJS.Timeout | undefined;
  readonly #longest: NodeJS.Timeout;

  constructor(code: string, holder: Holder, phones: () => Namespace, clocks: Clocks) {
    this.code = code;
    this.holder = holder;
    this.#phones = phones;
    this.#clocks = clocks;
    this.#longest = setTimeout(() => this.endWithoutHost('ttl'), clocks.longestGame).unref();
  }

  get phones() {
    return this.#phones();
  }

  phonesOf(target: Target): ReturnType<Namespace['in']> {
    if ('all' in target) return this.phones.in([]);
    return this.phones.in('room' in target ? target.room : target.sid);
  }

  settle({ passesEnabled, endEvent }: SentMeta) {
    this.meta = { passesEnabled, endEvent };
  }

  /** Gives the game to this connection of its host. */
  attach(host: HostSocket) {
    const returns = !this.host && this.phones.sockets.size > 0;
    this.host = host;
    host.data.game = this;
    this.heard(this.#clocks.hostSilence);
    if (returns) this.phones.emit('relay:host-status', { online: true });
  }

  /** The host has given a sign of life, and may be silent for as long from now on. */
  heard(patience = this.#clocks.hostSilence) {
    clearTimeout(this.#patience);
    this.#patience = setTimeout(() => this.host?.disconnect(true), patience).unref();
  }

  /** The host's connection is gone: its phones are asked for patience. */
  suspend() {
    this.host = null;
    clearTimeout(this.#patience);
    this.#patience = setTimeout(() => this.endWithoutHost('gone'), this.#clocks.hold).unref();
    this.phones.emit('relay:host-status', { online: false });
  }

  endWithoutHost(reason: string) {
    const { host } = this;
    this.end(this.meta.endEvent);
    host?.emit('ended', { reason });
  }

  end(last: Partial<LastEvent> | undefined) {
    if (this.ended) return;
    this.ended = true;
    clearTimeout(this.#patience);
    clearTimeout(this.#longest);
    if (this.host) this.host.data.game = undefined;
    this.host = null;
    if (last?.event) this.phones.emit(last.event, ...(last.args ?? []));
    this.phones.disconnectSockets();
  }
}
