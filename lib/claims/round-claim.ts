/** A round played is a point, so it is counted only when its player claims it. The rules of that claim. */
import type { ClaimMode } from '../common/claims/answers.ts';

export interface Round {
  /** Counts from 1. */
  number: number;
  /** How many the night has had so far. */
  total: number;
  /** Without the total: the night goes on. */
  label: string;
}

const round = (number: number, total: number): Round => ({ number, total, label: `Round ${number}` });

interface Game {
  id: string;
  datetime: string;
}

const inOrder = (one: Game, other: Game) =>
  one.datetime === other.datetime ? (one.id < other.id ? -1 : 1) : one.datetime < other.datetime ? -1 : 1;

/** Which of the night's games this one is; null when it is none of them. */
export const roundOf = (games: readonly Game[], gameId: string): Round | null => {
  const position = games.toSorted(inOrder).findIndex(({ id }) => id === gameId);
  return position < 0 ? null : round(position + 1, games.length);
};

/** The round that a game will be which has not been recorded yet. */
export const nextRound = (games: readonly Game[]): Round => round(games.length + 1, games.length + 1);

interface Asked {
  /** A phone game is running. */
  phoneGame: boolean;
  mode: ClaimMode | null;
  /** The player typed the numbers of printed cards. */
  hasNumbers: boolean;
  /** How many cards the phone game dealt this player; null when they hold no seat in it. */
  issued: number | null;
}

/** Whether a player claims printed cards. Asking for that is always granted: it only makes a claim stricter. */
export const isPaperClaim = ({ phoneGame, mode, hasNumbers, issued }: Asked): boolean => {
  if (!phoneGame || mode === 'paper' || hasNumbers) return true;
  return mode !== 'digital' && issued === null;
};

const CLAIM_REFUSALS = {
  'not-identified': 'Sign in first so we know whose game this is.',
  'no-game': 'The host has not set up a game yet. Ask them, or scan again shortly.',
  'bad-card-count': 'Tell us how many cards you have.',
  'no-cards-issued':
    'We cannot see any cards issued to you for this round yet. Join the game and wait for the host to approve you, then claim again.',
} as const;

export type ClaimRefusal = keyof typeof CLAIM_REFUSALS;

export const refusalMessage = (reason: ClaimRefusal): string => CLAIM_REFUSALS[reason];
