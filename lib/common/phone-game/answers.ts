/** What the host's windows and the core tell each other about a phone game. */
import type { Failed } from '../answers.ts';
import type { CardVerdict } from '../game/patterns.ts';

export type StartAnswer =
  | {
      success: true;
      code: string;
      /** The game was open before this press. */
      alreadyRunning?: true;
      /** Another press opened it while this one waited. */
      duplicate?: true;
      error?: undefined;
      connectorFailure?: undefined;
    }
  | {
      success?: undefined;
      error: string;
      /** The tunnel client failed, which the host can usually mend: say it where it stays until it is read. */
      connectorFailure?: true;
    };

/** What the join screen shows the room. */
export interface JoinScreenGame {
  url: string;
  code: string;
  joinUrl: string;
  playlistName: string;
  passesEnabled: boolean;
}

/** A request to join that waits for the host. */
export interface PendingPlayer {
  playerId: string;
  name: string;
  /** How many cards they ask for. */
  cards: number;
}

export interface PlayerStats {
  accepted: number;
  denied: number;
  /** Cards held by the accepted players. */
  totalCards: number;
}

export interface AcceptedPlayer {
  playerId: string;
  name: string;
  /** The numbers of their cards, in the order in which they got them. */
  cards: number[];
  hasPass: boolean;
  hasBingoCall: boolean;
  hasWin: boolean;
}

/** The one refusal that only says that the work is done: the request goes from the list without a word. */
export const REQUEST_ANSWERED_MESSAGE = 'That request has already been answered.';

export type JoinAnswer =
  | { success: true; sendFailed?: undefined; error?: undefined }
  /** The cards are the player's, but did not reach the phone. */
  | { success: true; sendFailed: true; warning: string; error?: undefined }
  | { success?: undefined; error: string };

export interface CardChange {
  playerId: string;
  /** Card numbers to take back. */
  remove?: number[];
  /** How many cards to deal on top. */
  add?: number;
}

export type CardChangeAnswer =
  { success: true; cards: number[]; added: number[]; released: number[]; error?: undefined } | Failed;

/** A call that waits for the host. */
export interface BingoCallRecord {
  callId: string;
  timeCalled: string;
  playerId: string;
  playerName: string;
  /** The card the player called on; the check looks at all of them. */
  cardNumber: number;
  issuedCards: number[];
}

/** Every waiting call by its id, with the player's cards judged. Null is a call that no check would confirm or refuse now. */
export type CallVerdicts = Record<string, CardVerdict[] | null>;

export type CallCheckAnswer =
  | {
      success: true;
      isWin: boolean;
      /** The card the room sees; none when the playlist has no such card any more. */
      cardNumber: number | null;
      cards: CardVerdict[];
      resultAudioFile: string | null;
      /** There is no Game Window that would show the card. */
      unseen: boolean;
      error?: undefined;
    }
  | { success?: undefined; error: string };
