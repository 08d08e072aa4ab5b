/**
 * The songs of a phone game and what they decide. With auto-mark on, phones mark the songs themselves; with it off the room
 * plays as on paper: players mark by hand, and a wrong call waits for the next song.
 */

import { CALL_LATE_MESSAGE, CALL_LOCKED_MESSAGE } from '../common/phone-game/messages.ts';

/** What a waiting call was made under. */
export interface CallNote {
  /** How many songs had played. */
  songs: number;
  autoMarkOff: boolean;
  pattern: string;
}

/** The part of a phone game's record that songs and calls write. */
export interface PlayRecord {
  /** Every song in the order of play; one played again is listed again. */
  playedVideos: string[];
  /** Played songs that phones leave to the player to mark. */
  unmarkedVideos: string[];
  /** When phones may first show each song, in milliseconds since the epoch. */
  revealAt: Map<string, number>;
  /** One note for each waiting call, by its id. */
  calls?: Map<string, CallNote>;
  /** Players who may not call before the next song. */
  lockedCallers?: Set<string>;
  /** The protocol that each player's page said it speaks. */
  pageProtocols?: Map<string, number>;
}

/** The protocol from which on a page knows paper rules. */
const PAPER_RULES_PROTOCOL = 2;

export const liftLocks = (game: PlayRecord) => game.lockedCallers?.clear();

/** Notes a song that starts now, and tells whether phones mark it. */
export const recordPlayed = (
  game: PlayRecord,
  videoId: string,
  { autoMarkOn, delaySeconds, now }: { autoMarkOn: boolean; delaySeconds: number; now: number },
): { autoMark: boolean } => {
  liftLocks(game);
  if (autoMarkOn) game.unmarkedVideos = game.unmarkedVideos.filter((id) => id !== videoId);
  // Phones that saw it played under auto-mark have it marked.
  else if (!game.playedVideos.includes(videoId)) game.unmarkedVideos.push(videoId);
  game.playedVideos.push(videoId);
  if (!game.revealAt.has(videoId)) {
    game.revealAt.set(videoId, autoMarkOn ? now + (Number(delaySeconds) || 0) * 1000 : now);
  }
  return { autoMark: !game.unmarkedVideos.includes(videoId) };
};

/** How long phones still hold each song back, in milliseconds; a song whose time has come is left out. */
export const revealInMs = (game: PlayRecord | null, now: number): Record<string, number> =>
  Object.fromEntries([...(game?.revealAt ?? [])].flatMap(([id, time]) => (time > now ? [[id, time - now]] : [])));

export const noteCall = (
  game: PlayRecord,
  callId: string,
  { autoMarkOn, pattern }: { autoMarkOn: boolean; pattern: string },
) => {
  game.calls ??= new Map();
  game.calls.set(callId, { songs: game.playedVideos.length, autoMarkOff: !autoMarkOn, pattern });
};

export const callLocked = (game: PlayRecord, playerId: string): boolean => !!game.lockedCallers?.has(playerId);

/** Locks the calls of a player who called wrongly, unless a song since may have given them a real win. */
export const lockAfterRejectedCall = (
  game: PlayRecord,
  callId: string,
  playerId: string,
  autoMarkOn: boolean,
): boolean => {
  const note = game.calls?.get(callId);
  game.calls?.delete(callId);
  if (autoMarkOn || !note?.autoMarkOff || !playerId || note.songs !== game.playedVideos.length) return false;
  game.lockedCallers ??= new Set();
  game.lockedCallers.add(playerId);
  return true;
};

/** What the caller of a losing call is to be told, or null. */
export const afterRejectedCall = (
  game: PlayRecord,
  callId: string,
  playerId: string,
  autoMarkOn: boolean,
  pattern: string,
): { locked: boolean; message: string } | null => {
  const note = game.calls?.get(callId);
  // They called under a pattern that the host has changed since.
  if (note && note.pattern !== pattern) {
    game.calls?.delete(callId);
    return null;
  }
  const toldAlready = callLocked(game, playerId);
  const locked = lockAfterRejectedCall(game, callId, playerId, autoMarkOn);
  if (toldAlready || autoMarkOn || !note?.autoMarkOff || !playerId) return null;
  return { locked, message: locked ? CALL_LOCKED_MESSAGE : CALL_LATE_MESSAGE };
};

/** One waiting call stands for every card of the player, as long as the host sees it. */
export const secondCallWaits = (autoMarkOn: boolean, callWaits: boolean, hostSeesCalls: boolean): boolean =>
  !autoMarkOn && callWaits && hostSeesCalls;

/** The protocol of a page by what it sent; pages that name none are of the first. */
export const pageProtocol = (data: { protocol?: unknown }): number => {
  const protocol = typeof data.protocol === 'string' ? Number(data.protocol) : data.protocol;
  return typeof protocol === 'number' && Number.isFinite(protocol) && protocol >= 1 ? protocol : 1;
};

export const knowsPaperRules = (protocol: number): boolean => protocol >= PAPER_RULES_PROTOCOL;

/** An old page counts every song as marked, so it cannot play while players mark for themselves. */
export const callFromOldPage = (protocol: number, autoMarkOn: boolean): boolean =>
  !autoMarkOn && !knowsPaperRules(protocol);

/** The played songs, and those of them that the player marks, as this page may read them. */
export const historyFor = (game: PlayRecord, protocol: number): [played: string[], unmarked: string[]] => {
  // Copies: what is on its way to a phone must not grow with the songs that are sent after it.
  if (knowsPaperRules(protocol)) return [[...game.playedVideos], [...game.unmarkedVideos]];
  return [game.playedVideos.filter((id) => !game.unmarkedVideos.includes(id)), []];
};

export const notePageProtocol = (game: PlayRecord, playerId: string, protocol: number) => {
  game.pageProtocols ??= new Map();
  game.pageProtocols.set(playerId, protocol);
};

export const playerPageProtocol = (game: PlayRecord, playerId: string): number =>
  game.pageProtocols?.get(playerId) ?? 1;
