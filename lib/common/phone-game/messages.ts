/** What the host tells players through the page on their phones. */

export const OLD_PAGE_MESSAGE = 'This page is out of date. Please refresh it to keep playing.';
/**
 * Also the payload of `GAME_OVER_EVENT` in `relay/phones.ts`, which the relay delivers even for a
 * host that has vanished, so the text has to stand without details of the game.
 */
export const GAME_OVER_MESSAGE = 'Thank you for playing';
export const BINGO_CALLED_MESSAGE = 'Bingo has been called. Hold tight while we check';

export const INVALID_CODE_MESSAGE = 'Invalid game code';
export const NO_GAME_MESSAGE = 'No active game found';
export const JOIN_FAILED_MESSAGE = 'Could not join. Please try again.';

export const GAME_NOT_ACTIVE_MESSAGE = 'Game not active or invalid code';
/** Answers a resume as well as a call. */
export const PLAYER_NOT_FOUND_MESSAGE = 'Player not found';

export const PLAYER_NOT_ACCEPTED_MESSAGE = 'Player not accepted';
export const INVALID_CARD_MESSAGE = 'Invalid card number';
export const CALL_LOCKED_MESSAGE = "Your last call wasn't a bingo. You can call again after the next song.";
/**
 * Unlike `CALL_LOCKED_MESSAGE`, this promises no further call after the next song, so the two
 * cannot stand in for each other.
 */
export const CALL_LATE_MESSAGE = "Your last call wasn't a bingo.";
export const CALL_REFRESH_MESSAGE = 'Please refresh this page to keep playing.';
export const CALL_WAITING_MESSAGE = 'Your call is waiting for the host to check it.';
export const CALL_FAILED_MESSAGE = 'Your call could not be sent. Please try again.';
