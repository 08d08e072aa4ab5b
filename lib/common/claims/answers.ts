/**
 * What a player's phone asks under `/api/claim` and `/api/pass`, and what the host's computer answers. Anything but a status of
 * 200 comes with a `Refused`.
 */
/** The page that the hosted Pass site sends a phone back to. */
export type ReturnTo = 'claim' | 'round' | 'round-paper' | 'join' | 'digital';

/** `GET /api/claim/context`, whose `return` is a `ReturnTo`. */
export type { ClaimContext } from '../players/claim-context.ts';

/** How a player plays this round. It is theirs to say: half the room may hold paper on a phone night. */
export type ClaimMode = 'paper' | 'digital';

/** `message` is for the player to read. */
export interface Refused {
  message: string;
  /** Why a round could not be claimed. */
  reason?: string;
}

/** `GET /api/claim/game-context`, whose `code` is the player's Pass: the round as it is offered to them. */
export interface ClaimGameContext {
  /** There is a round to claim. */
  live: boolean;
  venueName: string | null;
  playlistName: string | null;
  /** "Round 3" */
  roundLabel: string | null;
  mode: ClaimMode;
  /** A phone game is running. */
  gameLive: boolean;
  gameCode: string | null;
  /** Null when the code names no Pass that this computer knows. */
  displayName: string | null;
  /** How many cards to offer. */
  defaultCards: number;
  /** How many the player may claim at most. */
  maxCards: number;
  alreadyClaimed: boolean;
  /** With how many cards they are counted; null unless they are. */
  claimedCards: number | null;
  /** What the phone game dealt them; null when they hold no seat in it. */
  issuedCards: number | null;
  /** The player types the numbers printed on their cards. */
  needsCardNumbers: boolean;
  /** Those they have typed for this round, ascending. */
  cardNumbers: number[];
}

/** `POST /api/claim/round` */
export interface RoundClaim {
  /** The player's Pass. */
  code: string;
  /** What the page offered. It is never counted: the host's computer knows better. */
  cards: number;
  mode?: ClaimMode | null;
  /** As typed; empty fields may stay in. */
  cardNumbers?: string[];
}

export interface RoundClaimed {
  success: true;
  displayName: string;
  /** With how many cards the player is counted now, which may be more than were claimed. */
  cards: number;
  /** Empty for cards on a phone. */
  cardNumbers: number[];
  roundLabel: string | null;
  venueName: string | null;
  playlistName: string | null;
  /** They were counted before. */
  alreadyClaimed: boolean;
}

/** `POST /api/claim`: a new Pass, or the one whose code is given. */
export interface PassClaim {
  name: string;
  email: string;
  code: string;
  /** Whether the business may write to the player. */
  consent: boolean;
  deviceId: string | null;
}

/** `POST /api/claim/link`: the token that the hosted Pass site gave a signed-in player. */
export interface PassLink {
  token: string;
  deviceId: string | null;
}

/** The player's Pass, after either of them. */
export interface PassClaimed {
  success: true;
  code: string;
  displayName: string;
}

export interface ShownBadge {
  name: string;
  description: string | null;
  icon: string;
  /** Six hex digits without "#". */
  colour: string;
}

/** `GET /api/pass/:code` */
export interface PassView {
  code: string;
  displayName: string;
  gamesPlayed: number;
  cardsPlayed: number;
  wins: number;
  /** Newest first. */
  badges: (ShownBadge & { awarded_at: string })[];
  /** The ranks held right now; `position` counts from 1. */
  standings: (ShownBadge & { position: number })[];
}
