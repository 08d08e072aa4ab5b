/** What the game relay itself says to phones, beside the host's events that it passes on. */

/** Why the relay turns a phone away: `data.code` of the failed connection. */
export type RelayRefusal =
  /** Too many connections just now: the phone tries again. */
  | 'rate-limited'
  | 'full'
  /** Waiting cannot help: the game is over, or there is none with this code. */
  | 'ended'
  | 'no-game';

export interface RelayToPhone {
  /** First on every connection: the business whose game this is. */
  'relay:game': (game: { owner: string }) => void;
  'relay:host-status': (status: { online: boolean }) => void;
}

export interface PhoneToRelay {
  /** Asks whether the connection still carries anything. */
  'relay:ping': (answer: () => void) => void;
}

/** Why a phone connects, which it says in its handshake. The relay keeps a tally of it; nothing rests on it. */
export interface PhoneHandshake {
  why: 'first' | 'refresh' | 'back' | 'drop';
  phone: string;
  tab?: 'same' | 'new';
  page?: 'same' | 'new';
  lock?: 'held' | 'none' | 'unsupported';
}
