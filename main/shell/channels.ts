import type { AnswerOf, MessageChannel, PushChannel, RequestChannel, ValuesOf } from '../../lib/common/bridge/index.ts';

/** A window as a handler sees it: where pushes go. A push to a window that is gone is dropped. */
export interface PushTarget {
  readonly closed: boolean;
  deliver(channel: string, values: readonly unknown[]): void;
}

/** Who asks: the window whose page made the call. */
export interface Caller<Window extends PushTarget = PushTarget> {
  readonly window: Window;
}

type Answer<Channel extends RequestChannel> = AnswerOf<Channel> | Promise<AnswerOf<Channel>>;
type AnyHandler = (caller: Caller, ...values: unknown[]) => unknown;

const requests = new Map<string, AnyHandler>();
const messages = new Map<string, AnyHandler>();

const register = (handlers: Map<string, AnyHandler>, channel: string, handler: AnyHandler) => {
  if (handlers.has(channel)) throw new Error(`"${channel}" has a handler already`);
  handlers.set(channel, handler);
};

/** Answers a request channel. Every subsystem registers its handlers once, while the core loads. */
export const handle = <Channel extends RequestChannel>(
  channel: Channel,
  handler: (caller: Caller, ...values: ValuesOf<Channel>) => Answer<Channel>,
) => register(requests, channel, handler as AnyHandler);

/** Acts on a one-way message; the page learns nothing of what comes of it. */
export const listen = <Channel extends MessageChannel>(
  channel: Channel,
  handler: (caller: Caller, ...values: ValuesOf<Channel>) => void | Promise<void>,
) => register(messages, channel, handler as AnyHandler);

/** Sends values to one window; dropped when there is none or it has closed. */
export const push = <Channel extends PushChannel>(
  window: PushTarget | null | undefined,
  channel: Channel,
  ...values: ValuesOf<Channel>
) => {
  if (window && !window.closed) window.deliver(channel, values);
};

/** Answers a page's request; the one way in, for the bridge and for tests. */
export const answerRequest = async (channel: string, caller: Caller, values: readonly unknown[]): Promise<unknown> => {
  const handler = requests.get(channel);
  if (!handler) throw new Error(`Nothing answers "${channel}" yet`);
  return handler(caller, ...values);
};

/** Hands a page's one-way message to its listener; a failure stays in the core's log. */
export const takeMessage = async (channel: string, caller: Caller, values: readonly unknown[]): Promise<void> => {
  try {
    await messages.get(channel)?.(caller, ...values);
  } catch (error) {
    console.error(`Error in "${channel}":`, error);
  }
};
