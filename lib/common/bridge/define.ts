/**
 * The three kinds of channel between a page and the core, and how a page's member is bound to one.
 * A member is data: the same table gives the pages their `coreAPI` and the core its handlers' types.
 */

// biome-ignore lint/suspicious/noExplicitAny: stands for every signature; each channel names its own
export type AnyCall = (...values: any[]) => any;

/**
 * What a member puts on its channel when that differs from the arguments the page gave:
 * a list of names makes one record of them, 'first' passes the first argument alone, 'options' the first argument or an
 * empty record, 'nothing' no argument at all.
 */
export type Sends = readonly string[] | 'first' | 'options' | 'nothing';

export interface Member<Kind extends 'request' | 'message' | 'push', Channel extends string, Call extends AnyCall, S> {
  readonly kind: Kind;
  readonly channel: Channel;
  readonly sends?: S;
  /** Never set: carries the channel's signature for the compiler. */
  readonly call?: Call;
}

/** Names a channel's signature; there is no value behind it. */
export const as = <Call extends AnyCall>(): Call | undefined => undefined;

/** A question with an answer. */
export const request = <C extends string, F extends AnyCall, const S extends Sends | undefined = undefined>(
  channel: C,
  _call: F | undefined,
  sends?: S,
): Member<'request', C, F, S> => ({ kind: 'request', channel, ...(sends && { sends }) });

/** A message without an answer. */
export const message = <C extends string, F extends AnyCall, const S extends Sends | undefined = undefined>(
  channel: C,
  _call: F | undefined,
  sends?: S,
): Member<'message', C, F, S> => ({ kind: 'message', channel, ...(sends && { sends }) });

/** Values the core sends to a page that has registered for them. */
export const push = <C extends string, F extends AnyCall>(
  channel: C,
  _call: F | undefined,
): Member<'push', C, F, undefined> => ({ kind: 'push', channel });
