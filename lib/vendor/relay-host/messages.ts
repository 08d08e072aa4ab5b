/** What a host and the game relay say to each other, over one Socket.IO connection. */
import type { KeepFlag, NeedFlag, Picture, PictureSlot } from './pictures.ts';

/** Sent with every attempt to connect. A relay that speaks another version refuses to open a game. */
export const HOST_PROTOCOL = 1;

/** The namespace, at the relay's address, that hosts connect to. */
export const HOST_NAMESPACE = '/host';

/** Good for one attempt to connect; without a ticket the relay refuses it. */
export interface HostAuth {
  ticket?: string;
  protocol: number;
}

/** An event for phones. */
export interface LastEvent {
  readonly event: string;
  readonly args: readonly unknown[];
}

/** The settings of a game on the relay, as its owner has them. */
export interface GameMeta extends Partial<Record<PictureSlot, Picture | null>> {
  /** The claim pages of Player Passes are served for this game. */
  readonly passesEnabled?: boolean;
  /** What phones are told when the relay has to end the game without its host. */
  readonly endEvent?: LastEvent;
}

/** The settings as they travel: a slot with neither its picture nor its flag is to hold none. */
export interface SentMeta extends GameMeta, Partial<Record<KeepFlag, true>> {}

export type OpenAnswer =
  | { code: string; receipt: string; refused?: readonly PictureSlot[]; error?: undefined }
  | { error: string; code?: undefined };

export type ReclaimAnswer =
  | ({ ok: true; sids: readonly string[]; error?: undefined } & Partial<Record<NeedFlag, true>>)
  | { ok?: false; error?: string };

export type MetaAnswer =
  ({ ok: true; refused?: readonly PictureSlot[] } & Partial<Record<NeedFlag, true>>) | { ok?: false; error?: string };

/** Which phones of the game a message is for. */
export type Target = { all: true } | { room: string } | { sid: string };

export interface RelayedRequest {
  method?: string;
  /** Without its query. */
  path?: string;
  query?: Readonly<Record<string, string | readonly string[]>>;
  body?: unknown;
}

export interface RelayedAnswer {
  status: number;
  body: string;
}

/** What a game says and does to its phones. It can wait while the relay is out of reach. */
interface GameMessages {
  emit: { target: Target; event: string; args: readonly unknown[] };
  roomLeaveAll: { target: Target; room: string };
  kick: { target: Target };
  join: { sid: string; room: string };
  leave: { sid: string; room: string };
}

export type GameMessage = {
  [Name in keyof GameMessages]: readonly [name: Name, payload: GameMessages[Name]];
}[keyof GameMessages];

export interface ToRelay {
  open(request: { meta: SentMeta }, answer: (answer: OpenAnswer) => void): void;
  reclaim(request: { code: string; meta: SentMeta }, answer: (answer: ReclaimAnswer) => void): void;
  /** That the host is alive. */
  hb(answer: (heard: unknown) => void): void;
  meta(message: { meta: SentMeta }, answer: (answer: MetaAnswer) => void): void;
  /** A picture follows, which may hold up everything after it for a while. */
  logoComing(): void;
  end(last: { event?: string; args: readonly unknown[] }, answer: (answer: { ok?: boolean }) => void): void;
  emit(message: GameMessages['emit']): void;
  roomLeaveAll(message: GameMessages['roomLeaveAll']): void;
  kick(message: GameMessages['kick']): void;
  join(message: GameMessages['join']): void;
  leave(message: GameMessages['leave']): void;
}

export interface FromRelay {
  connection(phone: { sid: string }): void;
  'player-disconnect'(phone: { sid: string; reason?: string }): void;
  /** `answer` is there when the phone asked for one. */
  event(
    message: { sid: string; event: string; args: readonly unknown[] },
    answer?: (values: readonly unknown[]) => void,
  ): void;
  http(request: RelayedRequest, answer: (answer: RelayedAnswer) => void): void;
  /** Another connection of this machine has taken the game. */
  superseded(): void;
  ended(why: { reason?: string }): void;
}
