/** What the host's phone is shown of calls, checks and sounds. */

import type { BingoCallRecord, CallVerdicts } from '../common/phone-game/answers.ts';
import { addCall } from '../common/phone-game/waiting-calls.ts';
import type { RemoteCheckReport } from '../common/remote/check-report.ts';
import type { RemoteCheck, RemoteCheckKind, RemoteSnapshot } from '../common/remote/snapshot.ts';
import { barSounds, type SoundEffect } from '../common/sounds/sounds.ts';

export interface RemoteFigures {
  /** Of every player, the oldest first. */
  calls?: readonly BingoCallRecord[];
  /** A call without one is still being judged. */
  verdicts?: CallVerdicts;
  check?: RemoteCheck | null;
  sounds?: readonly SoundEffect[];
  gameLive?: boolean;
  /** Players' phones still show the alert, or the Bingo Calls window is open. */
  clearOffered?: boolean;
}

/** Phones are sent a snapshot when its text is another, so every field has its place. */
export const buildRemoteSnapshot = ({
  calls = [],
  verdicts = {},
  check = null,
  sounds = [],
  gameLive = false,
  clearOffered = false,
}: RemoteFigures): RemoteSnapshot => ({
  calls: calls.reduce(addCall, []).map(({ callId, playerName, cardNumber, issuedCards, timeCalled }) => ({
    callId,
    playerName,
    cardNumber,
    issuedCards,
    timeCalled,
    verdict: verdicts[callId],
    pending: !Object.hasOwn(verdicts, callId),
  })),
  check,
  sounds: barSounds(sounds).map(({ id, title }) => ({ id, title })),
  gameLive,
  clearOffered: clearOffered || calls.length > 0,
});

/** One check for each window that can hold one: a card on paper may be checked while the verdict on a call is still up. */
export interface RemoteChecks {
  readonly paper: RemoteCheck | null;
  readonly digital: RemoteCheck | null;
  /** Which of them was reported last. */
  readonly last: RemoteCheckKind | null;
}

export const emptyChecks = (): RemoteChecks => ({ paper: null, digital: null, last: null });

/** When the check that was reported last ends, the other one is seen again. */
export const shownCheck = (checks: RemoteChecks): RemoteCheck | null =>
  (checks.last && checks[checks.last]) ?? checks.paper ?? checks.digital;

export const anyCheck = (checks: RemoteChecks): boolean => shownCheck(checks) !== null;

/** What happens to a check: the reports of its window, and what only the core knows. */
export type RemoteCheckEvent =
  | RemoteCheckReport
  /** It was sent to its window. */
  | { state: 'dispatched'; cardNumber?: number; playerName?: string }
  /** The window has not answered in time. */
  | { state: 'expired'; message: string }
  /** The window's page is gone. */
  | { state: 'gone' };

const MAX_TEXT = 300;

export const cleanCheck = (check: Partial<RemoteCheck> & { kind: RemoteCheckKind }): RemoteCheck => ({
  kind: check.kind,
  busy: check.busy ?? false,
  pending: check.pending ?? false,
  isWin: !check.error && (check.isWin ?? false),
  playerName: check.playerName ?? '',
  cardNumber: check.cardNumber ?? null,
  cards: check.cards ?? [],
  unseen: check.unseen ?? false,
  error: check.error?.slice(0, MAX_TEXT) || null,
});

/** The checks after an event, and what the phones are to be told of it. */
export const nextChecks = (
  checks: RemoteChecks,
  kind: RemoteCheckKind,
  event: RemoteCheckEvent,
): { checks: RemoteChecks; notice: string | null } => {
  const held = checks[kind];
  const message = 'message' in event ? event.message.slice(0, MAX_TEXT) : null;
  const show = (check: Partial<RemoteCheck>) => ({
    checks: { ...checks, [kind]: cleanCheck({ ...check, kind }), last: kind },
    notice: null,
  });
  const clear = (when: boolean | undefined, notice = message) => ({
    checks: when ? { ...checks, [kind]: null } : checks,
    notice,
  });

  switch (event.state) {
    case 'dispatched': {
      const { cardNumber, playerName } = event;
      return held ? clear(false) : show({ busy: true, pending: true, cardNumber, playerName });
    }
    case 'busy':
      return show({ busy: true, cardNumber: event.cardNumber, playerName: event.playerName });
    case 'result': {
      const { isWin, cardNumber, playerName, cards, unseen, error } = event;
      return show({ isWin, cardNumber, playerName, cards, unseen, error });
    }
    case 'error':
      return clear(held?.busy);
    // A check that the window really runs, or shows, goes on.
    case 'refused':
      return clear(held?.pending);
    case 'expired':
      return held?.pending ? clear(true) : clear(false, null);
    case 'done':
    case 'gone':
      return clear(true);
  }
};
