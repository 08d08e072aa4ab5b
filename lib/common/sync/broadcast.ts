/** A notification to the players of the business. The account server sends it, and knows whom it may reach. */

export const LONGEST_MESSAGE = 140;

export interface Broadcast {
  /** Only asks whom it would reach. */
  preview?: boolean;
  /** None for all venues. */
  venueId?: string | null;
  body?: string;
  /** By which the server knows the same notification again, so that it never goes out twice. */
  requestId?: string;
}

/** What the server says of a notification that went out, or would. */
export interface BroadcastReach {
  recipients: number;
  remainingToday?: number;
  limit?: number;
  resetsAt?: string | null;
  /** The name it is sent under; a fallback while the business has none. */
  title?: string;
  titleIsFallback?: boolean;
  /** It had gone out before. */
  duplicate?: boolean;
}

export interface BroadcastRefused {
  success: false;
  error: string;
  code?: string | null;
  resetsAt?: string | null;
  /** It may have gone out or not. */
  uncertain?: true;
}

export type BroadcastAnswer = ({ success: true } & BroadcastReach) | BroadcastRefused;
