import type { Failed } from '../answers.ts';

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

/** Who asked for the Pass: the host, or a player on the claim page. */
export type PassSource = 'host' | 'claim';

export type PassCreated =
  | { success: true; passId: string; code: string; source: PassSource; restored?: undefined }
  /** The address belonged to a removed Pass, which is back. */
  | { success: true; passId: string; restored: true; code?: undefined }
  /** With `passId` when a live Pass holds the address. */
  | (Failed & { passId?: string });
