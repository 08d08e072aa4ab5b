import { pathToFileURL } from 'node:url';
import type { Sends } from '../../../lib/common/bridge/define.ts';
import { consoleBridge, legacyBridge } from '../../../lib/common/bridge/index.ts';
import { errorMessage } from '../../../lib/common/error-message.ts';
import { BrowserGone, type Session } from '../browser/connection.ts';
import { answerRequest, type PushTarget, takeMessage } from '../channels.ts';
import { applicationFolder } from '../paths.ts';
import { startBridge } from './page.ts';
import { packValue, unpackValue } from './values.ts';

/** What a page has to know of one member of its `coreAPI`. */
export interface BridgeMember {
  kind: 'request' | 'message' | 'push';
  channel: string;
  sends?: Sends;
  /** Its listeners get the event ahead of the values, and stay for good. */
  withEvent?: true;
}

interface FromPage {
  id?: number;
  channel: string;
  values: unknown[];
}

/** Byte arrays up to this size travel inside their message, larger ones in pieces of their own between other messages. */
const SENT_WHOLE = 64 * 1024;
const PIECE = 512 * 1024;

const OWN_PAGES = `${pathToFileURL(applicationFolder).href}/`;

const legacyMembers = Object.fromEntries(
  Object.entries(legacyBridge).map(([name, member]) => [
    name,
    member.kind === 'push' ? { ...member, withEvent: true } : member,
  ]),
);

const pageSource = (members: object) =>
  `(() => {\n${[packValue, unpackValue, startBridge].join('\n')}\nstartBridge(${JSON.stringify(members)}, ${JSON.stringify(OWN_PAGES)}, ${SENT_WHOLE});\n})();`;

const SOURCES = { console: pageSource(consoleBridge), legacy: pageSource(legacyMembers) };

/** One page's way to the core. It outlives reloads and crashes of the page: each new document finds its `coreAPI` anew. */
export class Bridge {
  #session: Session;
  #window: PushTarget;
  /** The page's own scripts, as opposed to its frames and to scripts of the shell's. */
  #context: number | undefined;
  #address = '';
  #lastBytes = 0;

  /** Everything is sent at once: the page is still held, and would never answer before it is let go. */
  constructor(session: Session, window: PushTarget, kind: keyof typeof SOURCES, inPlace: boolean) {
    this.#session = session;
    if (inPlace) this.#address = OWN_PAGES;
    this.#window = window;
    const mainFrame = session.target?.targetId;
    session.on('Runtime.executionContextCreated', ({ context }) => {
      if (context.auxData?.isDefault && context.auxData.frameId === mainFrame) this.#context = context.id;
    });
    session.on('Runtime.executionContextDestroyed', ({ executionContextId }) => {
      if (executionContextId === this.#context) this.#context = undefined;
    });
    session.on('Runtime.executionContextsCleared', () => {
      this.#context = undefined;
    });
    session.on('Page.frameNavigated', ({ frame }) => {
      if (!frame.parentId) this.#address = frame.url;
    });
    session.on('Runtime.bindingCalled', ({ name, payload, executionContextId }) => {
      const known = executionContextId === this.#context && this.#address.startsWith(OWN_PAGES);
      if (name === 'sendToCore' && known) this.#try(executionContextId, this.#receive(payload, executionContextId));
    });
    session.tell('Runtime.enable');
    session.tell('Runtime.addBinding', { name: 'sendToCore' });
    session.tell('Page.addScriptToEvaluateOnNewDocument', { source: SOURCES[kind], runImmediately: inPlace });
  }

  /** Sends values to the page's listeners; lost when the page has none. */
  push(channel: string, values: readonly unknown[]) {
    if (this.#context !== undefined) this.#try(this.#context, this.#transmit({ channel, values }, this.#context));
  }

  async #receive(payload: string, context: number) {
    const { message, apart } = JSON.parse(payload) as { message: unknown; apart: [number, number][] };
    const fetched = new Map<number, Uint8Array>();
    for (const [number, length] of apart) fetched.set(number, await this.#fetch(number, length, context));
    const { id, channel, values } = unpackValue(message, (from) =>
      typeof from === 'string' ? Uint8Array.fromBase64(from) : (fetched.get(from) ?? new Uint8Array()),
    ) as FromPage;

    const caller = { window: this.#window };
    if (id === undefined) return takeMessage(channel, caller, values);
    try {
      await this.#transmit({ id, value: await answerRequest(channel, caller, values) }, context);
    } catch (error) {
      await this.#transmit({ id, error: errorMessage(error) }, context);
    }
  }

  async #fetch(number: number, length: number, context: number) {
    const bytes = new Uint8Array(length);
    for (let start = 0; start < length; start += PIECE) {
      const end = Math.min(start + PIECE, length);
      bytes.set(Buffer.from(String(await this.#call(context, 'fetch', number, start, end)), 'base64'), start);
    }
    return bytes;
  }

  async #transmit(message: object, context: number) {
    const apart: [number, Uint8Array][] = [];
    const packed = packValue(message, (bytes) => {
      if (bytes.length <= SENT_WHOLE) return bytes.toBase64();
      apart.push([++this.#lastBytes, bytes]);
      return this.#lastBytes;
    });
    const text = JSON.stringify(packed);
    for (const [number, bytes] of apart) {
      for (let start = 0; start < bytes.length; start += PIECE) {
        await this.#call(context, 'store', number, bytes.subarray(start, start + PIECE).toBase64());
      }
    }
    await this.#call(context, 'take', text);
  }

  async #call(context: number, entry: 'take' | 'store' | 'fetch', ...values: (string | number)[]) {
    const { result } = await this.#session.send('Runtime.callFunctionOn', {
      functionDeclaration: `function (...values) { return fromCore.${entry}(...values) }`,
      executionContextId: context,
      arguments: values.map((value) => ({ value })),
      returnByValue: true,
      silent: true,
    });
    return result.value;
  }

  #try(context: number, sending: Promise<void>) {
    sending.catch((error) => {
      // A page that went away while it was spoken to is no fault.
      if (context === this.#context && !(error instanceof BrowserGone)) console.error('Bridge:', errorMessage(error));
    });
  }
}
