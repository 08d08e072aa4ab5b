/** What a phone may ask for, and what becomes of it. A phone is not trusted with more than that, its PIN notwithstanding. */
import type { RemoteCommand } from '../common/remote/commands.ts';
import type { RemoteCheck, RemoteCheckKind } from '../common/remote/snapshot.ts';

export const MAX_ID = 64;
export const MAX_CARD = 999_999;
/** How long a Check waits for a Bingo Calls window that opens. */
export const HELD_MAX_AGE_MS = 15_000;

export const NOTICE = {
  checkShowing: 'End the check on screen first.',
  checkRunning: 'Wait for the check to finish first.',
  playGame: 'Open Play Game on the laptop first.',
  heldWaiting: 'A check is already on its way to the laptop.',
} as const;

const id = (value: unknown): string | null => {
  const text = typeof value === 'string' ? value.trim() : '';
  return text.length <= MAX_ID && /^[\w-]+$/.test(text) ? text : null;
};

const cardNumber = (value: unknown): number | null => {
  const number = typeof value === 'string' && /^\d+$/.test(value.trim()) ? Number(value) : value;
  return typeof number === 'number' && Number.isInteger(number) && number >= 1 && number <= MAX_CARD ? number : null;
};

/** Builds the command anew from what it may say; null for everything else. */
export const parseRemoteCommand = (data: unknown): RemoteCommand | null => {
  const sent = Object(data) as Record<string, unknown>;
  switch (sent.action) {
    case 'playpause':
    case 'pause':
    case 'next':
    case 'fadetonext':
    case 'checkbingo':
    case 'clear-calls':
    case 'stop-sound':
      return { action: sent.action };
    case 'check-call': {
      const callId = id(sent.callId);
      return callId ? { action: sent.action, callId } : null;
    }
    case 'play-sound': {
      const soundId = id(sent.soundId);
      return soundId ? { action: sent.action, soundId } : null;
    }
    case 'check-card': {
      const number = cardNumber(sent.cardNumber);
      return number ? { action: sent.action, cardNumber: number } : null;
    }
    case 'end-check':
      return { action: sent.action, fullHouse: sent.fullHouse === true };
    default:
      return null;
  }
};

export interface RemoteFacts {
  /** The check that the phone shows. */
  shown: RemoteCheck | null;
  /** A window holds a check: it waits for it, runs it or shows its verdict. */
  anyCheck: boolean;
  /** The Bingo Calls window is ready once it has its list. */
  callsWindow: 'none' | 'loading' | 'ready';
  /** The Play Game screen is there for presses. */
  playGame: boolean;
  /** A Check waits for the Bingo Calls window to open. */
  heldWaiting: boolean;
  /** A phone call is being checked. */
  digitalBusy: boolean;
}

export type RemotePlan =
  /** To the Play Game screen, or to the Bingo Calls window. */
  | { do: 'send'; to: 'main' | 'calls' }
  /** Until the Bingo Calls window has its list; `open`: there is none yet. */
  | { do: 'hold'; open: boolean }
  /** In the core, as there is no Bingo Calls window that could. */
  | { do: 'clear-calls' }
  /** The window that showed this check is gone. */
  | { do: 'clear-check'; kind: RemoteCheckKind }
  | { do: 'notice'; message: string }
  /** Nothing to do but to show the phones how things are. */
  | { do: 'resync' };

const planCheckOfCall = ({ callsWindow }: RemoteFacts): RemotePlan =>
  callsWindow === 'ready' ? { do: 'send', to: 'calls' } : { do: 'hold', open: callsWindow === 'none' };

const planClear = ({ digitalBusy, callsWindow }: RemoteFacts): RemotePlan => {
  // It would close the window under the check, and nobody would see the verdict.
  if (digitalBusy) return { do: 'notice', message: NOTICE.checkRunning };
  return callsWindow === 'ready' ? { do: 'send', to: 'calls' } : { do: 'clear-calls' };
};

const planEnd = ({ shown, callsWindow, playGame }: RemoteFacts): RemotePlan => {
  if (!shown || shown.busy) return { do: 'resync' };
  if (shown.kind === 'digital' && callsWindow === 'ready') return { do: 'send', to: 'calls' };
  if (shown.kind === 'paper' && playGame) return { do: 'send', to: 'main' };
  return { do: 'clear-check', kind: shown.kind };
};

/** What the core does with a press, by how things are at that moment. */
export const planRemoteCommand = ({ action }: RemoteCommand, facts: RemoteFacts): RemotePlan => {
  if (action === 'check-call' || action === 'check-card' || action === 'checkbingo') {
    if (facts.anyCheck) return { do: 'notice', message: NOTICE.checkShowing };
    if (facts.heldWaiting) return { do: 'notice', message: NOTICE.heldWaiting };
  }
  if (action === 'check-call') return planCheckOfCall(facts);
  if (action === 'clear-calls') return planClear(facts);
  if (action === 'end-check') return planEnd(facts);
  return facts.playGame ? { do: 'send', to: 'main' } : { do: 'notice', message: NOTICE.playGame };
};
