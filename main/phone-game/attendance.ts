import { planDigitalAttendance } from '../../lib/phone-game/change-cards.ts';
import { playerIdentityEnabled } from '../account/index.ts';
import { row, rows, updateRow } from '../database/index.ts';
import { currentGameHistoryId, type DigitalGame, ensureCurrentGame } from '../game/index.ts';
import { recordAttendance } from '../players/index.ts';
import { queueSync, withPassCode } from '../sync/index.ts';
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

const countOf = (question: string, passId: string, gameHistoryId: string | null): number =>
  row<{ count: number }>(`SELECT count(*) AS count FROM ${question}`, passId, gameHistoryId)?.count ?? 0;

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
    paperCards: countOf(
      'paper_card_claims WHERE pass_id = ? AND game_history_id = ? AND released_at IS NULL',
      passId,
      gameHistoryId,
    ),
    hasWin: countOf('wins WHERE pass_id = ? AND game_history_id = ? AND voided_at IS NULL', passId, gameHistoryId) > 0,
  });
  if (plan.action === 'none') return;
  if (plan.action === 'insert') {
    recordAttendance({
      passId,
      gameHistoryId: ensureCurrentGame(),
      cardsPlayed: plan.cards_played,
      source: 'digital',
      playlistName: game.playlistName,
    });
  } else if (existing) {
    const voided_at = plan.action === 'void' ? new Date().toISOString() : null;
    updateRow('attendance', existing.id, { cards_played: plan.cards_played, voided_at });
    queueSync('attendance', existing.id, withPassCode({ ...existing, cards_played: plan.cards_played, voided_at }));
  }
};
