/**
 * What the host and the page on players' phones say to each other: one Socket.IO namespace a game, "/" and its code.
 * The two are released at different times, so both sides read what they are sent with care.
 */
import type { CardGrid } from '../cards/grid.ts';
import type { PatternMask } from '../game/patterns.ts';
import type { PhoneThemeMessage } from '../themes/phone-theme.ts';

/** The newest version of this contract. A page without one speaks version 1, which knows songs under auto-mark only. */
export const PLAYER_PROTOCOL = 2;

/** The rooms of a game: one for every seat, and one for the pages that know songs played with auto-mark off. */
export const PAPER_ROOM = 'paper-rules';
export const seatRoom = (playerId: string) => `player:${playerId}`;

export interface PhoneSettings {
  autoMarkEnabled: boolean;
  /** How long phones hold a song back under auto-mark. */
  delaySeconds: number;
  maxCardsPerPlayer: number;
  defaultCards: number;
  /** Phones frame the squares that are one song short of a win. Games on the relay only, like the next two. */
  showNextRequired?: boolean;
  /** The hosted Player Pass page, while Passes are on. */
  passUrl?: string | null;
  theme?: PhoneThemeMessage;
  patternType: string;
  /** Rows of squares that must be played; only with the pattern "custom". */
  customMask: PatternMask | null;
  customId: string | null;
  reviewLink: string | null;
  protocol: number;
  passesEnabled: boolean;
}

export type SettingsAnswer = PhoneSettings | { error: 'No active game' | 'Settings unavailable' };

export interface PhoneCard {
  number: number;
  grid: CardGrid;
}

/** The whole hand, in the order in which the cards were dealt. */
export interface CardsMessage {
  cards: PhoneCard[];
  playlistName: string;
  patternType: string;
  customPatternMask: PatternMask | null;
  reviewLink: string | null;
}

export interface PatternMessage {
  patternType: string;
  /** Only with the pattern "custom"; null when the pattern is gone. */
  mask?: PatternMask | null;
  customId?: string;
}

export interface JoinRequest {
  name: string;
  cards: number;
  code: string;
  deviceId: string;
  passCode: string | null;
  protocol: number;
}

export interface ResumeRequest {
  playerId: string;
  gameCode: string;
  passCode: string | null;
  protocol: number;
}

export interface CallRequest {
  playerId: string;
  cardNumber: number;
  protocol: number;
}

export type RequestResponse =
  | { status: 'accepted' | 'denied'; playerId: string; playerName: string }
  | { status: 'invalid_code' | 'no_game'; message: string };

export type CallAnswer =
  /** A duplicate is a call that the host has already; one that waits covers every card of the player. */
  | { success: true; duplicate?: true; waiting?: true; message?: string }
  | {
      success: false;
      error: string;
      /** The player's calls wait for the next song. */
      locked?: true;
      /** The page is too old to play on. */
      refresh?: true;
    };

export interface CallRefused {
  locked: boolean;
  message: string;
}

/** What phones send. */
export interface PhoneEvents {
  'join-request': (request: JoinRequest) => void;
  'resume-session': (request: ResumeRequest) => void;
  'call-bingo': (request: CallRequest, answer: (answer: CallAnswer) => void) => void;
  'get-settings': (answer: (answer: SettingsAnswer) => void) => void;
}

/** What the host sends. */
export interface HostEvents {
  settings: (settings: PhoneSettings) => void;
  'request-pending': (seat: { playerId: string }) => void;
  'request-response': (response: RequestResponse) => void;
  'resume-failed': (reason: { message: string }) => void;
  cards: (message: CardsMessage) => void;
  /** The songs in play order, the milliseconds each of them is still held back, and those that phones do not mark. */
  'played-history': (played: string[], revealInMs: Record<string, number>, unmarked: string[]) => void;
  'removed-by-host': (seat: { playerId: string }) => void;
  'song-played': (songId: string, how: { autoMark: boolean }) => void;
  'update-pattern': (pattern: PatternMessage) => void;
  'bingo-called': (message: { message: string }) => void;
  'call-refused': (refusal: CallRefused) => void;
  'close-bingo-alert': () => void;
  'game-over': (message: { message: string }) => void;
}
