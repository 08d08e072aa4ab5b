import type { ChildProcess } from 'node:child_process';
import { EventEmitter } from 'node:events';
import type { Readable, Writable } from 'node:stream';
import type Protocol from 'devtools-protocol';
import type { ProtocolMapping } from 'devtools-protocol/types/protocol-mapping.js';

type Commands = ProtocolMapping.Commands;
type Events = ProtocolMapping.Events;

interface Incoming {
  id?: number;
  method?: string;
  params?: unknown;
  result?: unknown;
  error?: { message: string; data?: string };
  sessionId?: string;
}

interface Waiting {
  method: string;
  sessionId: string | undefined;
  resolve(result: never): void;
  reject(error: Error): void;
}

/** The browser, or the page it speaks for, is gone; what was asked of it gets no answer. */
export class BrowserGone extends Error {}

/** How the browser refuses what a page can no longer answer, just before it tells that the page is gone. */
const PAGE_GONE = ['Inspected target navigated or closed', 'Target crashed', 'Session with given id not found.'];

/** One conversation over the pipe: with the browser as a whole, or with one page. */
export class Session extends EventEmitter<Events & { detached: [] }> {
  readonly connection: Connection;
  readonly id: string | undefined;
  readonly target: Protocol.Target.TargetInfo | undefined;

  constructor(connection: Connection, id?: string, target?: Protocol.Target.TargetInfo) {
    super();
    this.setMaxListeners(0);
    this.connection = connection;
    this.id = id;
    this.target = target;
  }

  send<Method extends keyof Commands>(
    method: Method,
    ...parameters: Commands[Method]['paramsType']
  ): Promise<Commands[Method]['returnType']> {
    return this.connection.request(method, parameters[0], this.id);
  }

  /** For steps whose failure only means that the page went away in the meantime. */
  tell<Method extends keyof Commands>(method: Method, ...parameters: Commands[Method]['paramsType']): void {
    this.send(method, ...parameters).catch(() => {});
  }
}

/**
 * The browser's DevTools protocol over its pipe: messages end in a zero byte, file 3 goes to the browser and file 4 comes
 * from it. Pages are attached as sessions of the same pipe.
 */
export class Connection extends EventEmitter<{ page: [session: Session]; gone: [] }> {
  readonly browser = new Session(this);
  #toBrowser: Writable;
  #sessions = new Map<string, Session>();
  #waiting = new Map<number, Waiting>();
  #lastId = 0;
  gone = false;

  constructor(process: ChildProcess) {
    super();
    this.#toBrowser = process.stdio[3] as Writable;
    // A write may meet a pipe that has just closed; the end is told once, below.
    this.#toBrowser.on('error', () => {});
    this.#read(process.stdio[4] as Readable);
    process.on('error', () => this.#end());
  }

  request(method: string, params: unknown, sessionId?: string): Promise<never> {
    return new Promise((resolve, reject) => {
      if (this.gone) return reject(new BrowserGone(`${method}: the browser is gone`));
      const id = ++this.#lastId;
      this.#waiting.set(id, { method, sessionId, resolve, reject });
      this.#toBrowser.write(`${JSON.stringify({ id, method, params, sessionId })}\0`);
    });
  }

  #read(fromBrowser: Readable) {
    let begun: Buffer[] = [];
    fromBrowser.on('data', (chunk: Buffer) => {
      let start = 0;
      for (let end = chunk.indexOf(0); end !== -1; end = chunk.indexOf(0, start)) {
        begun.push(chunk.subarray(start, end));
        const text = (begun.length === 1 ? (begun[0] as Buffer) : Buffer.concat(begun)).toString();
        begun = [];
        start = end + 1;
        this.#take(JSON.parse(text));
      }
      if (start < chunk.length) begun.push(chunk.subarray(start));
    });
    fromBrowser.on('close', () => this.#end());
    fromBrowser.on('error', () => this.#end());
  }

  #take(message: Incoming) {
    if (message.id !== undefined) return this.#settle(message.id, message);
    if (message.method === 'Target.attachedToTarget') this.#attach(message.params as never);
    if (message.method === 'Target.detachedFromTarget') this.#detach(message.params as never);
    const session = message.sessionId ? this.#sessions.get(message.sessionId) : this.browser;
    (session as EventEmitter | undefined)?.emit(message.method ?? '', message.params);
  }

  #settle(id: number, { result, error }: Incoming) {
    const waiting = this.#waiting.get(id);
    if (!waiting) return;
    this.#waiting.delete(id);
    if (!error) return waiting.resolve(result as never);
    const reason = `${waiting.method}: ${[error.message, error.data].filter(Boolean).join(' ')}`;
    waiting.reject(PAGE_GONE.includes(error.message) ? new BrowserGone(reason) : new Error(reason));
  }

  #attach({ sessionId, targetInfo }: Protocol.Target.AttachedToTargetEvent) {
    const session = new Session(this, sessionId, targetInfo);
    this.#sessions.set(sessionId, session);
    this.emit('page', session);
  }

  #detach({ sessionId }: Protocol.Target.DetachedFromTargetEvent) {
    const session = this.#sessions.get(sessionId);
    this.#sessions.delete(sessionId);
    this.#giveUp((waiting) => waiting.sessionId === sessionId, 'the page is gone');
    session?.emit('detached');
  }

  #giveUp(lost: (waiting: Waiting) => boolean, reason: string) {
    for (const [id, waiting] of this.#waiting) {
      if (!lost(waiting)) continue;
      this.#waiting.delete(id);
      waiting.reject(new BrowserGone(`${waiting.method}: ${reason}`));
    }
  }

  #end() {
    if (this.gone) return;
    this.gone = true;
    this.#giveUp(() => true, 'the browser is gone');
    for (const session of this.#sessions.values()) session.emit('detached');
    this.#sessions.clear();
    this.emit('gone');
  }
}
