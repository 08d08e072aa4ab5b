/** A press on the host's phone, as it travels from the phone to the window that carries it out. */
import type { BingoCallRecord } from '../phone-game/answers.ts';

/** Carried out by the Play Game screen. */
export type RemotePress =
  | { action: 'playpause' | 'pause' | 'next' | 'fadetonext' | 'checkbingo' | 'stop-sound' }
  | { action: 'check-card'; cardNumber: number }
  | { action: 'end-check'; fullHouse: boolean }
  | { action: 'play-sound'; soundId: string };

/** Carried out by the Bingo Calls window, which may not have drawn its list yet when the call to check arrives. */
export type RemoteCallsCommand =
  | { action: 'check-call'; callId: string; playerId: string; call: BingoCallRecord }
  | { action: 'end-check'; fullHouse: boolean }
  | { action: 'clear-calls' };

/** As the phone sends it. */
export type RemoteCommand = RemotePress | { action: 'check-call'; callId: string } | { action: 'clear-calls' };
