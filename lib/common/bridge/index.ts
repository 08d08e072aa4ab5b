import { auth } from './auth.ts';
import { badges } from './badges.ts';
import { cards } from './cards.ts';
import { competitions } from './competitions.ts';
import type { AnyCall, Member } from './define.ts';
import { demoNight } from './demo-night.ts';
import { dialogs } from './dialogs.ts';
import { digital } from './digital.ts';
import { game } from './game.ts';
import { help } from './help.ts';
import { history } from './history.ts';
import { legacyBridge } from './legacy-bridge.ts';
import { organisation } from './organisation.ts';
import { ostrelPack } from './ostrel-pack.ts';
import { patterns } from './patterns.ts';
import { players } from './players.ts';
import { playlists } from './playlists.ts';
import { profile } from './profile.ts';
import { promo } from './promo.ts';
import { remote } from './remote.ts';
import { screens } from './screens.ts';
import { settings } from './settings.ts';
import { sounds } from './sounds.ts';
import { system } from './system.ts';
import { themes } from './themes.ts';
import type { unlistedRequests } from './unlisted.ts';
import { updater } from './updater.ts';
import { venues } from './venues.ts';
import { videos } from './videos.ts';

export { legacyBridge };

/** The `coreAPI` of every console page, in the order in which the object lists its namespaces. */
export const consoleBridge = {
  auth,
  profile,
  players,
  competitions,
  badges,
  organisation,
  ostrelPack,
  demoNight,
  videos,
  playlists,
  cards,
  themes,
  patterns,
  sounds,
  venues,
  promo,
  settings,
  game,
  screens,
  history,
  digital,
  remote,
  updater,
  dialogs,
  help,
  system,
};

/** The fields of a record in the order of their names; the last ones can be left out where the record lets them. */
type FieldsOf<Fields, Names> = Fields extends unknown
  ? Names extends readonly [infer Name extends keyof Fields, ...infer Rest]
    ? [...(undefined extends Fields[Name] ? [value?: Fields[Name]] : [value: Fields[Name]]), ...FieldsOf<Fields, Rest>]
    : []
  : never;

/** A member as its page calls it, given what it puts on the channel. */
type PageCall<F extends AnyCall, S> = S extends 'options'
  ? (options?: Parameters<F>[0] | null) => ReturnType<F>
  : S extends 'first'
    ? (value: Parameters<F>[0]) => ReturnType<F>
    : S extends 'nothing'
      ? () => ReturnType<F>
      : S extends readonly string[]
        ? (...values: FieldsOf<Parameters<F>[0], S>) => ReturnType<F>
        : F;

/** Leaves out the members whose channel has no signature yet: it answers `never`. */
type Signed<M> =
  M extends Member<infer _K, string, infer F, infer _S> ? ([ReturnType<F>] extends [never] ? never : M) : never;

type PageMember<M> =
  M extends Member<infer Kind, string, infer F, infer S>
    ? Kind extends 'request'
      ? (...values: Parameters<PageCall<F, S>>) => Promise<Awaited<ReturnType<F>>>
      : Kind extends 'message'
        ? (...values: Parameters<PageCall<F, S>>) => void
        : (listener: (...values: Parameters<F>) => void) => () => void
    : never;

type LegacyMember<M> =
  M extends Member<'push', string, infer F, infer _S>
    ? (listener: (event: unknown, ...values: Parameters<F>) => void) => void
    : PageMember<M>;

/** What a console page finds under `coreAPI`. */
export type ConsoleAPI = {
  readonly [N in keyof typeof consoleBridge]: {
    readonly [M in keyof (typeof consoleBridge)[N]]: PageMember<Signed<(typeof consoleBridge)[N][M]>>;
  };
};

/** What the Game Window's page and the promo page find under `coreAPI`. */
export type LegacyAPI = { readonly [M in keyof typeof legacyBridge]: LegacyMember<(typeof legacyBridge)[M]> };

type MembersOf<T> = { [N in keyof T]: T[N][keyof T[N]] }[keyof T];
type AnyMember =
  | MembersOf<typeof consoleBridge>
  | (typeof legacyBridge)[keyof typeof legacyBridge]
  | (typeof unlistedRequests)[keyof typeof unlistedRequests];

type ChannelOf<Kind> = Extract<Signed<AnyMember>, { kind: Kind }>['channel'];
type CallOf<Channel> =
  Extract<AnyMember, { channel: Channel }> extends Member<infer _K, string, infer F, infer _S> ? F : never;

export type RequestChannel = ChannelOf<'request'>;
export type MessageChannel = ChannelOf<'message'>;
export type PushChannel = ChannelOf<'push'>;

/** The values that travel on a channel, and the answer of a request. */
export type ValuesOf<Channel extends RequestChannel | MessageChannel | PushChannel> = Parameters<CallOf<Channel>>;
export type AnswerOf<Channel extends RequestChannel> = Awaited<ReturnType<CallOf<Channel>>>;
