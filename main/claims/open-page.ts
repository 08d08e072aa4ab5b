import type { selectedTransport } from '../configuration/index.ts';

export type Transport = ReturnType<typeof selectedTransport>;

/** The claim page of a night played on paper, within reach of phones. */
export interface OpenPage {
  readonly code: string;
  /** Where players go, without a "/" at the end. */
  readonly url: string;
  readonly transport: Transport;
  /** `replaced` leaves the code to a phone game that begins in its place. Never fails. */
  close(how: { replaced: boolean }): Promise<unknown>;
}

export let claimPage: OpenPage | null = null;

export const setClaimPage = (page: OpenPage | null) => {
  claimPage = page;
};
