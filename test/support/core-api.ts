import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import type { Page } from 'playwright-core';
import type { ConsoleAPI, LegacyAPI } from '../../lib/common/bridge/index.ts';
import { openPage } from './browser.ts';

type Listener = (...values: never[]) => unknown;

/** What the core would answer, by the member that asks. A member left out refuses its call, as a channel without a handler does. */
export type CoreAnswers = {
  [N in keyof ConsoleAPI]?: {
    [M in keyof ConsoleAPI[N]]?: ConsoleAPI[N][M] extends (...values: infer V) => infer A
      ? (...values: V) => Awaited<A> | A
      : never;
  };
} & {
  /** What the Game Window's page asks. */
  legacy?: {
    [M in keyof LegacyAPI]?: LegacyAPI[M] extends (...values: infer V) => infer A
      ? (...values: V) => Awaited<A> | A
      : never;
  };
};

declare global {
  var askCore: (namespace: string, member: string, values: unknown[]) => Promise<unknown>;
  var pushFromCore: (listener: string, values: unknown[]) => void;
}

/** Runs in the page before its first script. */
const installCoreAPI = () => {
  const listeners = new Map<string, Set<Listener>>();
  const memberOf = (namespace: string, member: string) => {
    if (!/^on[A-Z]/.test(member)) return (...values: unknown[]) => globalThis.askCore(namespace, member, values);
    return (listener: Listener) => {
      const name = `${namespace}.${member}`;
      const registered = listeners.get(name) ?? new Set();
      listeners.set(name, registered.add(listener));
      return () => registered.delete(listener);
    };
  };
  globalThis.pushFromCore = (name, values) => {
    for (const listener of listeners.get(name) ?? []) listener(...(values as never[]));
  };
  // A namespace of the console's, or a member of the Game Window's flat object.
  const entry = (name: string) =>
    new Proxy(memberOf('legacy', name), { get: (_, member) => memberOf(name, String(member)) });
  Object.assign(globalThis, { coreAPI: new Proxy({}, { get: (_, name) => entry(String(name)) }) });
};

/** Bytes as the page gets them from the core: a `Buffer` would come to it as a record of numbers. */
const withPlainBytes = (value: unknown): unknown => {
  if (Buffer.isBuffer(value)) return new Uint8Array(value);
  if (Array.isArray(value)) return value.map(withPlainBytes);
  if (Object.getPrototypeOf(value ?? 0) !== Object.prototype) return value;
  return Object.fromEntries(Object.entries(value as object).map(([key, part]) => [key, withPlainBytes(part)]));
};

export interface ConsolePage {
  readonly page: Page;
  /** Sends values to whoever listens: `push('auth.onTokenExpired')`. */
  readonly push: (listener: string, ...values: unknown[]) => Promise<void>;
}

/** Opens a built page of the console bundle with a core that answers as told. */
export const openConsolePage = async (
  answers: CoreAnswers,
  { name = 'index', width = 1280, height = 720 } = {},
): Promise<ConsolePage> => {
  const page = await openPage({ width, height });
  await page.exposeFunction('askCore', async (namespace: string, member: string, values: unknown[]) => {
    const answer = (answers as Record<string, Record<string, (...values: unknown[]) => unknown>>)[namespace]?.[member];
    if (!answer) throw new Error(`Nothing answers ${namespace}.${member}`);
    return withPlainBytes(await answer(...values));
  });
  await page.addInitScript(installCoreAPI);
  await page.goto(pathToFileURL(join(import.meta.dirname, '../../dist', `${name}.html`)).href);
  return {
    page,
    push: (listener, ...values) =>
      page.evaluate(([listener, values]) => globalThis.pushFromCore(listener, values), [listener, values] as const),
  };
};
