import type { CardVerdict } from '../game/patterns.ts';

/** What a window that checks cards shows, for the host's phone. Which kind of check it is, the core knows by the window. */
export type RemoteCheckReport =
  | { state: 'busy'; cardNumber: number; playerName?: undefined }
  | { state: 'busy'; playerName: string; cardNumber?: undefined }
  | {
      state: 'result';
      isWin: boolean;
      cardNumber: number;
      cards: readonly CardVerdict[];
      playerName?: string;
      /** There is no Game Window that would show the card. */
      unseen?: boolean;
      /** The check itself failed, and its verdict is therefore no win. */
      error?: string;
    }
  | { state: 'error'; message: string }
  /** A press on the phone was turned down; a check that is running carries on. */
  | { state: 'refused'; message: string }
  | { state: 'done' };
