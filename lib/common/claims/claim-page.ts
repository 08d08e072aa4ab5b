import type { Failed } from '../answers.ts';

/** What comes of opening the page on which players claim their cards. */
export type ClaimPageStarted =
  | { success: true; url: string; error?: undefined; connectorFailure?: undefined }
  /** `connectorFailure` is a failure for which the host can usually do something, given time to read it. */
  | (Failed & { connectorFailure?: boolean });
