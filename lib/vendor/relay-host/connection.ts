/** The one connection from a host to the relay, which comes back whatever breaks it. */
import { io as connect, type ManagerOptions, type Socket, type SocketOptions } from 'socket.io-client';
import {
  type FromRelay,
  type GameMessage,
  HOST_NAMESPACE,
  HOST_PROTOCOL,
  type HostAuth,
  type ToRelay,
} from './messages.ts';

const TICKET_TIMEOUT_MS = 10_000;
const SHORTEST_DELAY_MS = 500;
const LONGEST_DELAY_MS = 5000;

export interface ConnectionOptions {
  /** The relay's address. */
  url: string;
  /** Gives a ticket, which is good for one attempt to connect. */
  getTicket: () => unknown;
  io?: typeof connect;
  transports?: ManagerOptions['transports'];
}

type Question = 'open' | 'reclaim' | 'hb' | 'meta' | 'end';
type Asked<Name extends Question> = Parameters<ToRelay[Name]> extends [...infer Asked, unknown] ? Asked : never;
type Answer<Name extends Question> =
  Parameters<ToRelay[Name]> extends [...unknown[], (answer: infer Given) => void] ? Given : never;

const inTime = async (ticket: unknown): Promise<unknown> => {
  let timer: NodeJS.Timeout | undefined;
  const tooLate = new Promise((_, reject) => {
    timer = setTimeout(() => reject(new Error('the ticket request timed out')), TICKET_TIMEOUT_MS).unref();
  });
  try {
    return await Promise.race([ticket, tooLate]);
  } finally {
    clearTimeout(timer);
  }
};

export class RelayConnection {
  readonly socket: Socket<FromRelay, ToRelay>;
  #failure = '';
  #ticketFailure = '';
  readonly #getTicket: () => unknown;
  /** Attempts of our own since the connection last proved good. */
  #retries = 0;
  #retry: NodeJS.Timeout | undefined;
  #attempts = 0;
  readonly #waiting = new Set<() => void>();

  constructor({ url, getTicket, io = connect, transports }: ConnectionOptions) {
    this.#getTicket = getTicket;
    const options: Partial<ManagerOptions & SocketOptions> = {
      auth: (give) => this.#authenticate(give),
      forceNew: true,
      reconnectionDelay: SHORTEST_DELAY_MS,
      reconnectionDelayMax: LONGEST_DELAY_MS,
      autoUnref: true,
      ...(transports && { transports }),
    };
    this.socket = io(url.replace(/\/+$/, '') + HOST_NAMESPACE, options);
    this.socket.on('connect', () => {
      this.#failure = '';
    });
    this.socket.on('connect_error', ({ message }) => {
      this.#failure = message;
      // It goes on by itself after a failure of the network, but not after a refusal.
      if (!this.socket.active) this.#retryLater();
    });
    this.socket.on('disconnect', (reason) => {
      for (const giveUp of this.#waiting) giveUp();
      if (reason === 'io server disconnect') this.#retryLater();
    });
  }

  /** Why the last attempt failed; empty once one has succeeded. Without a ticket the relay's refusal says nothing new. */
  get lastError() {
    return this.#failure && (this.#ticketFailure || this.#failure);
  }

  /** The answer; undefined when `patience` (in milliseconds) is over or the connection breaks before it comes. */
  ask<Name extends Question>(
    patience: number,
    name: Name,
    ...asked: Asked<Name>
  ): Promise<Answer<Name> | Record<string, never> | undefined> {
    return new Promise((resolve) => {
      const done = (answer?: Answer<Name> | Record<string, never>) => {
        clearTimeout(timer);
        this.#waiting.delete(giveUp);
        resolve(answer);
      };
      const giveUp = () => done();
      const timer = patience === Number.POSITIVE_INFINITY ? undefined : setTimeout(giveUp, patience).unref();
      this.#waiting.add(giveUp);
      this.#emit(name, ...asked, (answer?: Answer<Name>) => done(answer ?? {}));
    });
  }

  /** Sends without waiting for anything. Only for a connection that stands. */
  send([name, ...values]: GameMessage | readonly ['logoComing']) {
    this.#emit(name, ...values);
  }

  /** The connection has proved good: the next one that breaks is tried anew at once. */
  settled() {
    this.#retries = 0;
  }

  /** Gives up a connection that looks open, and makes another without waiting for its end. */
  replace() {
    this.socket.disconnect();
    // A relay that keeps failing is not asked without a pause, each time with a new ticket.
    if (this.#retries > 0) return this.#retryLater();
    this.#retries = 1;
    this.socket.connect();
  }

  /**
   * Forgets what was handed to the client after the connection had broken unnoticed. It would go out with the next one, before
   * the relay knows whose it is.
   */
  dropUnsent() {
    this.socket.sendBuffer.length = 0;
  }

  close() {
    clearTimeout(this.#retry);
    this.#attempts += 1;
    this.socket.disconnect();
  }

  #emit(name: string, ...values: unknown[]) {
    (this.socket as Socket).emit(name, ...values);
  }

  /** The client waits for this without a limit, and would give a late ticket to whatever connection there is by then. */
  async #authenticate(give: (auth: HostAuth) => void) {
    this.#attempts += 1;
    const attempt = this.#attempts;
    const auth: HostAuth = { protocol: HOST_PROTOCOL };
    let failure = '';
    try {
      auth.ticket = (await inTime(this.#getTicket())) as string;
    } catch (error) {
      failure = (error instanceof Error && error.message) || 'no ticket';
    }
    if (attempt !== this.#attempts) return;
    this.#ticketFailure = failure;
    give(auth);
  }

  #retryLater() {
    this.#retry ??= setTimeout(
      () => {
        this.#retry = undefined;
        if (!this.socket.active) this.socket.connect();
      },
      Math.min(SHORTEST_DELAY_MS * 2 ** this.#retries++, LONGEST_DELAY_MS),
    ).unref();
  }
}
