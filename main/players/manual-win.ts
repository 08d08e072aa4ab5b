import { errorMessage } from '../../lib/common/error-message.ts';
import type { ManualWin, ManualWinRecorded } from '../../lib/common/players/wins.ts';
import { row } from '../database/index.ts';
import { ensureCurrentGame } from '../game/index.ts';
import { noteBingoIndicatorWin } from '../play/index.ts';
import { ensureAttendanceForWin, existingWinId, recordWin } from './participation.ts';

/** Who has typed this card's number tonight and still holds it. */
const claimantOf = (gameHistoryId: string | null, cardNumber: number | null): string | null =>
  row<{ pass: string }>(
    `SELECT pass_id AS pass FROM paper_card_claims
     WHERE game_history_id = ? AND card_number = ? AND released_at IS NULL`,
    gameHistoryId,
    cardNumber,
  )?.pass ?? null;

/**
 * Records the win of a printed card that the host has checked, once for its pattern however often it is checked. Without a
 * player it is recorded all the same, for a later check to name one.
 */
export const recordManualWin = ({
  passId,
  cardNumber,
  patternType,
  customPatternId = null,
}: ManualWin): ManualWinRecorded => {
  noteBingoIndicatorWin(cardNumber, patternType, customPatternId, 'paper');
  try {
    const gameHistoryId = ensureCurrentGame();
    const card = Number.isInteger(cardNumber) ? cardNumber : null;
    // The host has the card in hand and knows better than a number somebody typed.
    const player = passId || claimantOf(gameHistoryId, card);
    const win = { gameHistoryId, cardNumber: card, source: 'paper', patternType, customPatternId } as const;
    const existing = existingWinId(win);
    const winId = recordWin({ ...win, passId: player }) ?? existing;
    ensureAttendanceForWin(player, gameHistoryId);
    return { success: true, winId, ...(existing && { alreadyRecorded: true }) };
  } catch (error) {
    console.error('Record manual win error:', errorMessage(error));
    return { success: false, error: errorMessage(error) };
  }
};
