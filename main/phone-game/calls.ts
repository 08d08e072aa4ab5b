/** The calls that wait for the host. */
import type { BingoCallRecord } from '../../lib/common/phone-game/answers.ts';
import { row, rows, run } from '../database/index.ts';
import { announce } from '../events.ts';
import { currentDigitalGame, type DigitalGame } from '../game/index.ts';
import { push } from '../shell/index.ts';
import { bingoCallsWindow, digitalCheckOverlay, gameBroadcastWindow } from '../windows/index.ts';
import { liveGame } from './live-game.ts';
import { issuedCardsOf } from './seats.ts';

type CallRow = Omit<BingoCallRecord, 'issuedCards'> & { issuedCards: string | null };

/** Every waiting call of the running game, the oldest first. */
export const waitingCalls = (): BingoCallRecord[] => {
  if (!currentDigitalGame) return [];
  return rows<CallRow>(
    `SELECT call.id AS callId, call.timeCalled, call.playerId, player.name AS playerName, call.cardNumber, player.issuedCards
     FROM bingo_calls AS call JOIN players AS player ON player.id = call.playerId
     WHERE call.gameId = ? ORDER BY call.timeCalled, call.rowid`,
    currentDigitalGame.id,
  ).map((call) => ({ ...call, issuedCards: issuedCardsOf(call) }));
};

/** Clear & Close: nobody's call waits any more, and the alert goes from the room and from every phone. */
export const clearBingoCalls = () => {
  announce('round-changed');
  run('DELETE FROM bingo_calls');
  if (currentDigitalGame) {
    currentDigitalGame.calls.clear();
    currentDigitalGame.alertOnPhones = false;
  }
  push(gameBroadcastWindow(), 'hide-bingo-alert');
  liveGame()?.phones.emit('close-bingo-alert');
  return { success: true } as const;
};

/** The alert lies over every player's card, so it goes with the last call, once its check has ended. */
export const clearUnlessWaiting = () => {
  if (currentDigitalGame?.alertOnPhones && !digitalCheckOverlay() && waitingCalls().length === 0) clearBingoCalls();
};

/** Removes calls that nobody is to answer any more, and the room's alert with the last one. */
export const removeCalls = (game: DigitalGame, calls: readonly { id: string }[]) => {
  if (calls.length === 0) return;
  for (const { id } of calls) {
    run('DELETE FROM bingo_calls WHERE id = ?', id);
    game.calls.delete(id);
    push(bingoCallsWindow(), 'remove-bingo-call', id);
  }
  announce('round-changed');
  if (!row('SELECT 1 FROM bingo_calls LIMIT 1')) push(gameBroadcastWindow(), 'hide-bingo-alert');
  clearUnlessWaiting();
};

export const callsOf = (game: DigitalGame, playerId: string): { id: string; cardNumber: number }[] =>
  rows('SELECT id, cardNumber FROM bingo_calls WHERE gameId = ? AND playerId = ?', game.id, playerId);
