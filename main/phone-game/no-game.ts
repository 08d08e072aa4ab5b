/*
 * Registers fixed answers on the channels of the phone game. Questions get empty values, so that
 * pages can show them as usual, stopping and clearing succeed because there is nothing to do, and
 * whatever needs a game is refused with an error.
 */
import { handle } from '../shell/index.ts';
import { qrPicture } from './qr-picture.ts';

const DONE = { success: true } as const;
const NO_GAME = { success: false, error: 'No digital game is running.' } as const;

/** What pages are told while phone games cannot be opened: there is none. */
export const registerPhoneGame = () => {
  handle('start-digital-game', () => ({ error: 'The digital game could not be started.' }));
  handle('reset-digital-state', () => DONE);
  handle('is-digital-active', () => false);
  handle('get-digital-game-code', () => null);
  // Keeps the shape of the common refusal and changes only its words.
  handle('open-requests-window', () => ({ ...NO_GAME, error: 'No active digital game' }));
  handle('approve-player', () => ({ error: NO_GAME.error }));
  handle('get-pending-players', () => []);
  handle('get-player-stats', () => ({ accepted: 0, denied: 0, totalCards: 0 }));
  handle('get-digital-players', () => []);
  handle('change-player-cards', () => NO_GAME);
  handle('remove-digital-player', () => NO_GAME);
  handle('get-bingo-calls', () => []);
  handle('clear-bingo-calls', () => DONE);
  handle('get-bingo-call-verdicts', () => ({}));
  handle('check-bingo', () => ({ error: 'No active digital game' }));
  handle('send-game-over', () => DONE);
  handle('close-digital-broadcast-window', () => DONE);
  handle('toggle-join-qr-overlay', () => ({ ...NO_GAME, error: 'Start the digital game first' }));
  // The one handler that does real work: a picture of a QR code needs no game.
  handle('generate-qr-data-url', (_caller, text, options) => qrPicture(text, options));
};
