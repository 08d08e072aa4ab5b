/** A game on the relay, from its opening to its end, as its host sees it. */
import { EventEmitter } from 'node:events';
import { AwayQueue } from './away-queue.ts';
import { type ConnectionOptions, RelayConnection } from './connection.ts';
import { GamePhones } from './game-phones.ts';
import type { GameMessage, GameMeta, OpenAnswer, RelayedAnswer, RelayedRequest } from './messages.ts';
import { OpenRefusal } from './open-refusal.ts';
import type { PictureSlot } from './pictures.ts';
import { SettingsDelivery } from './settings-delivery.ts';

const RECLAIM_ACK_TIMEOUT_MS = 10_000;
const END_ACK_TIMEOUT_MS = 5000;
/** As much as hundreds of phones are sent that come back at once. */
const MOST_UNCONFIRMED = 5000;
/** Two of the relay's minutes for a picture. */
const META_ACK_TIMEOUT_MS = 120_000;

export interface RelayHostOptions extends ConnectionOptions {
  /** Answers phones' web requests. Without it there is nothing for them here. */
  onHttp?: (request: RelayedRequest) => RelayedAnswer | Promise<RelayedAnswer>;
  /** How often the relay is told that this host is alive. */
  heartbeatMs?: number;
  /** How long it may leave that unanswered before the connection is taken for dead. */
  heartbeatTimeoutMs?: number;
  openTimeoutMs?: number;
  /** How long a game may be out of reach before it is given up. */
  giveUpMs?: number;
  /** How long an end that was not delivered at once goes on trying. */
  endWaitMs?: number;
}

export interface GameGone {
  /** The game's code; null for one that was never opened. */
  code: string | null;
  reason: string | undefined;
}

export interface HostStatusEvents {
  online: [];
  /** The connection broke. Phones are told that the host is on the way back. */
  offline: [];
  /** The game is gone: "gone" (the relay did not give it back), "superseded" or "unreachable". */
  lost: [GameGone];
  /** The relay ended the game itself, such as for "replaced" or "ttl". */
  ended: [GameGone];
  'picture-refused': [{ slot: PictureSlot }];
  'pictures-not-sent': [{ slots: PictureSlot[] }];
}

const DEFAULTS = { heartbeatMs: 5000, openTimeoutMs: 20_000, giveUpMs: 600_000, endWaitMs: 30_000 };

interface Opening {
  resolve(game: { code: string; receipt: string }): void;
  reject(error: Error): void;
  deadline: NodeJS.Timeout;
}

interface Ending {
  last: { event?: string; args: readonly unknown[] };
  /** Tells whoever ended the game; only the first answer counts. */
  answer(delivered: boolean): void;
  deadline?: NodeJS.Timeout;
}

const unavailable = (status: number): RelayedAnswer => ({
  status,
  body: JSON.stringify({ error: 'unavailable', message: 'The host could not answer that. Please try again.' }),
});

export class RelayHost {
  readonly ns: GamePhones;
  readonly #options: RelayHostOptions & typeof DEFAULTS;
  readonly #status = new EventEmitter<HostStatusEvents>();
  readonly #queue = new AwayQueue();
  /**
   * Said since the relay last gave a sign of life. A connection can die long before either side notices, and takes all of it
   * along: after the return it is said again. Phones may hear some of it twice, but nothing never.
   */
  #unconfirmed: GameMessage[] = [];
  readonly #settings: SettingsDelivery;
  #connection: RelayConnection | null = null;
  #code: string | null = null;
  /** Attached to the game. Nothing is handed to the connection before that. */
  #ready = false;
  #closed = false;
  #opening: Opening | null = null;
  #ending: Ending | null = null;
  /** When the game was last within reach; null while it is, or before it was. */
  #offlineSince: number | null = null;
  #heartbeat: NodeJS.Timeout | undefined;

  constructor(options: RelayHostOptions) {
    this.#options = { ...DEFAULTS, ...options };
    this.ns = new GamePhones((message) => this.#send(message));
    this.#settings = new SettingsDelivery({
      attached: () => this.#ready,
      announcePicture: () => this.#connection?.send(['logoComing']),
      ask: async (meta) => this.#connection?.ask(META_ACK_TIMEOUT_MS, 'meta', { meta }),
      refused: (slot) => this.#status.emit('picture-refused', { slot }),
      notSent: (slots) => this.#status.emit('pictures-not-sent', { slots }),
    });
  }

  get code(): string | null {
    return this.#code;
  }

  get online(): boolean {
    return this.#ready;
  }

  on<Event extends keyof HostStatusEvents>(event: Event, listener: (...values: HostStatusEvents[Event]) => void): this {
    this.#status.on(event, listener as never);
    return this;
  }

  once<Event extends keyof HostStatusEvents>(
    event: Event,
    listener: (...values: HostStatusEvents[Event]) => void,
  ): this {
    this.#status.once(event, listener as never);
    return this;
  }

  async open(meta: GameMeta = {}): Promise<{ code: string; receipt: string }> {
    if (this.#closed) throw new Error('This relay host has finished; create a new one');
    if (this.#connection) throw new Error('This relay host is already open');
    this.#settings.meta = meta;
    const { openTimeoutMs, heartbeatMs } = this.#options;
    const opened = new Promise<{ code: string; receipt: string }>((resolve, reject) => {
      const deadline = setTimeout(() => this.#abandonOpen(), openTimeoutMs);
      this.#opening = { resolve, reject, deadline };
    });
    this.#connection = new RelayConnection(this.#options);
    this.#listen(this.#connection);
    this.#heartbeat = setInterval(() => this.#beat(), heartbeatMs).unref();
    return opened;
  }

  /** Replaces the whole record of settings. */
  setMeta(meta: GameMeta = {}) {
    this.#settings.meta = meta;
    if (this.#closed || this.#ending) return;
    if (this.#ready) this.#settings.send();
    else this.#queue.hold(['meta'], this.#settings.size);
  }

  /**
   * Ends the game after a last event for every phone. True once the relay has done it; false at once when it cannot just now,
   * and the end is then tried on in the background.
   */
  async end(event?: string, ...args: unknown[]): Promise<boolean> {
    if (this.#ending) return false;
    if (this.#closed || !this.#code) {
      this.close();
      return false;
    }
    return new Promise((answer) => {
      this.#ending = { last: event === undefined ? { args } : { event, args }, answer };
      if (this.#ready) this.#deliverEnd(this.#ending);
      else this.#endLater(this.#ending);
    });
  }

  /** Finishes here, and leaves the game to the relay. */
  close() {
    if (this.#closed || this.#ending) return;
    this.#closed = true;
    this.#ready = false;
    clearInterval(this.#heartbeat);
    this.#settings.close();
    this.#queue.clear();
    this.#unconfirmed = [];
    this.#takeOpening()?.reject(new Error('The relay host was closed before the game opened'));
    this.ns.close();
    this.#connection?.close();
  }

  #listen({ socket }: RelayConnection) {
    socket.on('connect', () => {
      if (this.#code) this.#reclaim(this.#code);
      else if (this.#opening) this.#open();
    });
    socket.on('disconnect', () => {
      if (!this.#closed) this.#detach();
    });
    socket.on('connection', ({ sid }) => this.ns.arrive(sid));
    socket.on('player-disconnect', ({ sid, reason }) => this.ns.depart(sid, reason));
    socket.on('event', (message, answer) => this.ns.hear(message, answer));
    socket.on('http', async (request, answer) => answer?.(await this.#answerHttp(request)));
    socket.on('superseded', () => this.#lose('superseded'));
    socket.on('ended', (why) => {
      if (this.#ending) this.#finishEnd(this.#ending, true);
      else this.#finish('ended', why?.reason);
    });
  }

  async #answerHttp(request: RelayedRequest): Promise<RelayedAnswer> {
    const { onHttp } = this.#options;
    if (!onHttp) return unavailable(404);
    try {
      return await onHttp(request);
    } catch {
      return unavailable(502);
    }
  }

  /** The opening, for the one who brings it to its end. */
  #takeOpening(): Opening | null {
    const opening = this.#opening;
    this.#opening = null;
    clearTimeout(opening?.deadline);
    return opening;
  }

  #abandonOpen() {
    const opening = this.#takeOpening();
    const why = this.#connection?.lastError;
    this.close();
    opening?.reject(new Error(`Could not reach the game relay${why ? ` (${why})` : ''}`));
  }

  async #open() {
    const meta = this.#settings.opening();
    const answer: Partial<OpenAnswer> | undefined = await this.#connection?.ask(Number.POSITIVE_INFINITY, 'open', {
      meta,
    });
    // Without an answer the connection broke, and the next one asks again.
    const opening = answer && this.#takeOpening();
    if (!opening) return;
    if (!answer.code) {
      this.close();
      return opening.reject(new OpenRefusal(answer.error));
    }
    this.#code = answer.code;
    this.ns.name = `/${answer.code}`;
    this.#settings.opened(meta, answer.refused);
    opening.resolve({ code: answer.code, receipt: answer.receipt ?? '' });
    this.#attach();
    this.#settings.catchUp();
  }

  async #reclaim(code: string) {
    const connection = this.#connection;
    const answer = await connection?.ask(RECLAIM_ACK_TIMEOUT_MS, 'reclaim', {
      code,
      meta: this.#settings.reclaiming(),
    });
    if (this.#closed || !connection?.socket.connected) return;
    if (!answer || answer.error === 'failed') return connection.replace();
    if (!answer.ok) return this.#lose('gone');
    this.ns.match(answer.sids);
    this.#attach();
    this.#settings.catchUp(answer);
  }

  #attach() {
    this.#connection?.settled();
    this.#offlineSince = null;
    this.#ready = true;
    for (const message of this.#unconfirmed.splice(0)) this.#say(message);
    for (const message of this.#queue.take()) {
      if (message[0] === 'meta') this.#settings.send();
      else this.#say(message);
    }
    if (this.#ending) this.#deliverEnd(this.#ending);
    else this.#status.emit('online');
  }

  #detach() {
    this.#settings.dropped();
    this.#connection?.dropUnsent();
    if (!this.#ready) return;
    this.#ready = false;
    this.#offlineSince = Date.now();
    if (!this.#ending) this.#status.emit('offline');
  }

  async #beat() {
    const { heartbeatMs, giveUpMs, heartbeatTimeoutMs = Math.max(2 * heartbeatMs, 4000) } = this.#options;
    if (this.#ready) {
      const last = this.#unconfirmed.at(-1);
      const heard = await this.#connection?.ask(heartbeatTimeoutMs, 'hb');
      // The relay takes everything in the order in which it is sent.
      if (heard && last) this.#unconfirmed.splice(0, this.#unconfirmed.indexOf(last) + 1);
      if (!heard && this.#ready && Date.now() >= this.#settings.pictureUntil) this.#connection?.replace();
    } else if (this.#offlineSince !== null && Date.now() - this.#offlineSince > giveUpMs) this.#lose('unreachable');
  }

  #send(message: GameMessage) {
    if (this.#closed || this.#ending) return;
    if (this.#ready) this.#say(message);
    else this.#queue.hold(message);
  }

  #say(message: GameMessage) {
    this.#connection?.send(message);
    this.#unconfirmed.push(message);
    if (this.#unconfirmed.length > MOST_UNCONFIRMED) this.#unconfirmed.shift();
  }

  async #deliverEnd(ending: Ending) {
    const answer = await this.#connection?.ask(END_ACK_TIMEOUT_MS, 'end', ending.last);
    if (this.#ending !== ending) return;
    if (answer?.ok) return this.#finishEnd(ending, true);
    this.#endLater(ending);
    if (this.#connection?.socket.connected) this.#connection.replace();
  }

  #endLater(ending: Ending) {
    ending.answer(false);
    ending.deadline ??= setTimeout(() => this.#finishEnd(ending, false), this.#options.endWaitMs).unref();
  }

  #finishEnd(ending: Ending, delivered: boolean) {
    clearTimeout(ending.deadline);
    this.#code = null;
    this.#ending = null;
    this.close();
    ending.answer(delivered);
  }

  #lose(reason: string) {
    if (this.#ending) this.#finishEnd(this.#ending, false);
    else this.#finish('lost', reason);
  }

  #finish(how: 'lost' | 'ended', reason: string | undefined) {
    const code = this.#code;
    this.#code = null;
    this.close();
    this.#status.emit(how, { code, reason });
  }
}

export const createRelayHost = (options: RelayHostOptions) => new RelayHost(options);
