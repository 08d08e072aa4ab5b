import type { BridgeMember } from './bridge.ts';
import { packValue, unpackValue } from './values.ts';

/** The few things of a page's global scope that the bridge touches. */
interface PageScope {
  /** The raw way to the core, taken away from the page before its first script runs. */
  sendToCore?: (text: string) => void;
  readonly top: unknown;
  readonly location: { readonly href: string };
  reportError(error: unknown): void;
  dispatchEvent(event: Event): void;
}

interface Question {
  resolve(value: unknown): void;
  reject(error: Error): void;
}

/**
 * Puts `coreAPI` into a page, before the page's first script. Runs there from its source text, together with the functions
 * of `values.ts`. Frames inside the page, and pages that are not the application's own, get nothing.
 */
export function startBridge(
  members: Record<string, BridgeMember | Record<string, BridgeMember>>,
  ownPages: string,
  sentWhole: number,
): void {
  const page = globalThis as unknown as PageScope;
  const send = page.sendToCore;
  delete page.sendToCore;
  if (!send || page.top !== page || !page.location.href.startsWith(ownPages)) return;

  const questions = new Map<number, Question>();
  const listeners = new Map<string, Set<{ call(...values: unknown[]): void }>>();
  const leaving = new Map<number, Uint8Array>();
  const arriving = new Map<number, Uint8Array[]>();
  let lastQuestion = 0;
  let lastBytes = 0;

  const transmit = (message: { id?: number; channel: string; values: unknown[] }) => {
    const apart: [number, number][] = [];
    const packed = packValue(message, (bytes) => {
      if (bytes.length <= sentWhole) return bytes.toBase64();
      leaving.set(++lastBytes, bytes.slice());
      apart.push([lastBytes, bytes.length]);
      return lastBytes;
    });
    send(JSON.stringify({ message: packed, apart }));
  };

  const joined = (number: number) => {
    const parts = arriving.get(number) ?? [];
    arriving.delete(number);
    const bytes = new Uint8Array(parts.reduce((length, part) => length + part.length, 0));
    let at = 0;
    for (const part of parts) {
      bytes.set(part, at);
      at += part.length;
    }
    return bytes;
  };

  const sent = (sends: BridgeMember['sends'], values: unknown[]): unknown[] => {
    if (sends === undefined) return values;
    if (sends === 'nothing') return [];
    if (sends === 'first') return values.slice(0, 1);
    if (sends === 'options') return [values[0] ?? {}];
    return [Object.fromEntries(sends.map((name, index) => [name, values[index]]))];
  };

  const listen = (channel: string, call: (...values: unknown[]) => void) => {
    const registration = { call };
    const registered = listeners.get(channel) ?? new Set();
    listeners.set(channel, registered.add(registration));
    return () => {
      registered.delete(registration);
    };
  };

  const bound = ({ kind, channel, sends, withEvent }: BridgeMember) => {
    if (kind === 'request') {
      return (...values: unknown[]) =>
        new Promise((resolve, reject) => {
          const id = ++lastQuestion;
          transmit({ id, channel, values: sent(sends, values) });
          questions.set(id, { resolve, reject });
        });
    }
    if (kind === 'message') return (...values: unknown[]) => transmit({ channel, values: sent(sends, values) });
    if (!withEvent) return (listener: (...values: unknown[]) => void) => listen(channel, listener);
    return (listener: (...values: unknown[]) => void) => {
      listen(channel, (...values) => listener({ channel }, ...values));
    };
  };

  const built = Object.fromEntries(
    Object.entries(members).map(([name, member]) => [
      name,
      typeof member.channel === 'string'
        ? bound(member as BridgeMember)
        : Object.freeze(
            Object.fromEntries(
              Object.entries(member as Record<string, BridgeMember>).map(([key, inner]) => [key, bound(inner)]),
            ),
          ),
    ]),
  );
  Object.defineProperty(page, 'coreAPI', { value: Object.freeze(built), enumerable: true });

  const fromCore = {
    take(text: string) {
      const { id, value, error, channel, values } = unpackValue(JSON.parse(text), (from) =>
        typeof from === 'string' ? Uint8Array.fromBase64(from) : joined(from),
      ) as { id?: number; value?: unknown; error?: string; channel: string; values: unknown[] };
      if (id !== undefined) {
        const question = questions.get(id);
        questions.delete(id);
        if (error === undefined) question?.resolve(value);
        else question?.reject(new Error(error));
        return;
      }
      for (const listener of [...(listeners.get(channel) ?? [])]) {
        try {
          listener.call(...values);
        } catch (failure) {
          page.reportError(failure);
        }
      }
    },
    /** A large byte array comes in pieces, ahead of the message that holds it. */
    store(number: number, piece: string) {
      const parts = arriving.get(number) ?? [];
      arriving.set(number, parts);
      parts.push(Uint8Array.fromBase64(piece));
    },
    /** And leaves in pieces, fetched by the core once it has the message. */
    fetch(number: number, start: number, end: number) {
      const bytes = leaving.get(number);
      if (bytes && end >= bytes.length) leaving.delete(number);
      return bytes?.subarray(start, end).toBase64() ?? '';
    },
  };
  Object.defineProperty(page, 'fromCore', { value: Object.freeze(fromCore) });
  // For the one page that was there before the core.
  page.dispatchEvent(new Event('core-ready'));
}
