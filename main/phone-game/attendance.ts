import { planDigitalAttendance } from '../../lib/phone-game/change-cards.ts';
import { playerIdentityEnabled } from '../account/index.ts';
import { row, rows } from '../database/index.ts';
import { currentGameHistoryId, type DigitalGame, tonightsGame } from '../game/index.ts';
import { correctAttendance, paperCardsOf, recordAttendance } from '../participation/index.ts';
import { issuedCardsOf, type Seat } from './seats.ts';

interface Attendance {
  id: string;
  pass_id: string;
  cards_played: number | null;
  voided_at: string | null;
}

/** Over every seat of the Pass: two phones may carry one. */
const phoneCardsOf = (game: DigitalGame, passId: string): number =>
  rows<Seat>(`SELECT * FROM players WHERE gameId = ? AND pass_id = ? AND status = 'accepted'`, game.id, passId).reduce(
    (sum, seat) => sum + issuedCardsOf(seat).length,
    0,
  );

const hasWin = (passId: string, gameHistoryId: string | null): boolean =>
  !!row('SELECT 1 FROM wins WHERE pass_id = ? AND game_history_id = ? AND voided_at IS NULL', passId, gameHistoryId);

/**
 * Brings a Pass's part in tonight's game in line with its hand, down as well as up: the host's correction counts. Called within
 * the transaction that changed the hand.
 */
export const setDigitalAttendance = (game: DigitalGame, passId: string | null) => {
  if (!passId || !playerIdentityEnabled()) return;
  const gameHistoryId = currentGameHistoryId();
  const existing = row<Attendance>(
    'SELECT * FROM attendance WHERE pass_id = ? AND game_history_id = ?',
    passId,
    gameHistoryId,
  );
  const plan = planDigitalAttendance({
    existing,
    digitalCards: phoneCardsOf(game, passId),
    paperCards: paperCardsOf(passId, gameHistoryId).length,
    hasWin: hasWin(passId, gameHistoryId),
  });
  if (plan.action === 'none') return;
  const { action, cards_played: cardsPlayed } = plan;
  if (existing) correctAttendance(existing, { cardsPlayed, voided: action === 'void' });
  else recordAttendance({ passId, game: tonightsGame(), cardsPlayed, playlistName: game.playlistName });
};
