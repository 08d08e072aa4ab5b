/** All that the host's phone shows of calls, checks and sounds. It travels whole: phones sleep, and come back at any time. */
import type { CardVerdict } from '../game/patterns.ts';

/** The oldest waiting call of one player. */
export interface RemoteCall {
  callId: string;
  /** Empty when there is none. */
  playerName: string;
  /** The card they called on. */
  cardNumber: number;
  issuedCards: readonly number[];
  timeCalled: string;
  /** What a check would say of each of their cards; null when it would refuse, absent while that is being worked out. */
  verdict?: readonly CardVerdict[] | null;
  pending: boolean;
}

/** Paper: a card typed in the console. Digital: the call of a player on a phone. */
export type RemoteCheckKind = 'paper' | 'digital';

export interface RemoteCheck {
  kind: RemoteCheckKind;
  /** It has no verdict yet. */
  busy: boolean;
  /** The window that is to run it has not answered yet. */
  pending: boolean;
  isWin: boolean;
  playerName: string;
  cardNumber: number | null;
  cards: readonly CardVerdict[];
  /** There is no Game Window that would show the card. */
  unseen: boolean;
  /** Why the check failed, which is no verdict on the cards. */
  error: string | null;
}

export interface RemoteSound {
  id: string;
  title: string;
}

export interface RemoteSnapshot {
  /** The oldest first. */
  calls: readonly RemoteCall[];
  /** The one on screen that was reported last. */
  check: RemoteCheck | null;
  sounds: readonly RemoteSound[];
  /** A phone game is running. */
  gameLive: boolean;
  /** Clear & Close has something to take down. */
  clearOffered: boolean;
}
