/** What became of one sending of player records. */
export type DrainSummary =
  /** Nothing was read or written. */
  | { skipped: 'already-running' | 'disabled' | 'signed-out'; error?: undefined }
  /** `discarded` records were damaged and could not even be tried; the counts are missing when nothing was. */
  | { skipped?: undefined; error?: undefined; sent: number; retried?: number; failed?: number; discarded?: number }
  | { skipped?: undefined; error: string };

/** How far this computer's player records have come. */
export type OutboxStatus =
  | { enabled: false }
  | {
      enabled: true;
      /** Due now or later. */
      pending: number;
      /** Given up until the next start or the host's press. */
      failed: number;
      lastSynced: string | null;
      draining: boolean;
    };

/** The players of the business over all its computers. */
export type OrgPlayersAnswer =
  | { enabled: false; error?: undefined; players?: undefined }
  | { enabled: true; error: string; players?: undefined }
  | { enabled: true; error?: undefined; players: readonly unknown[]; soloOperator?: true };
