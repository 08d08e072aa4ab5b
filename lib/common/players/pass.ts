import type { Canceled, Failed } from '../answers.ts';

/** A regular player, known to the business across its nights, venues and computers. */
export interface PlayerPass {
  id: string;
  /** What players type, and the name by which the account server knows the Pass. Never changes. */
  code: string;
  display_name: string;
  email: string | null;
  email_verified_at: string | null;
  /** 1 while the address is known elsewhere only: the Pass came from the account server or from another computer. */
  email_redacted: number;
  org_id: string | null;
  server_id: string | null;
  created_at: string;
  updated_at: string;
  /** Removed: hidden, and nothing of it erased. */
  deleted_at: string | null;
}

/** A Pass as the host lists it, with what its player did so far. */
export interface ListedPass extends PlayerPass {
  games_played: number;
  cards_played: number;
  wins: number;
  /** When the player last took part; null before the first time. */
  last_seen: string | null;
}

type Row = Readonly<Record<string, string | number | null>>;

/** All that is kept of one player: devices, the latest games and wins, and which businesses they agreed to hear from. */
export interface PassDetail extends PlayerPass {
  devices: Row[];
  attendance: Row[];
  wins: Row[];
  consents: Row[];
}

export interface PassFields {
  displayName: string;
  email: string;
}

/** Who asked for the Pass: the host, or a player on the claim page. */
export type PassSource = 'host' | 'claim';

export type PassCreated =
  | { success: true; passId: string; code: string; source: PassSource; restored?: undefined }
  /** The address belonged to a removed Pass, which is back. */
  | { success: true; passId: string; restored: true; code?: undefined }
  /** With `passId` when a live Pass holds the address. */
  | (Failed & { passId?: string });

export type PassChanged = { success: true; error?: undefined } | Failed;

export type MailingListExported = { success: true; path: string; count: number; error?: undefined } | Canceled | Failed;
