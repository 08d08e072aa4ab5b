import { errorMessage } from '../../lib/common/error-message.ts';
import type { ManualWin, ManualWinRecorded } from '../../lib/common/players/wins.ts';
import { tonightsGame } from '../game/index.ts';
import { ensureAttendanceForWin, existingWinId, paperCardHolder, recordWin } from '../participation/index.ts';
import { noteBingoIndicatorWin } from '../play/index.ts';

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
    const game = tonightsGame();
    const card = Number.isInteger(cardNumber) ? cardNumber : null;
    // The host has the card in hand and knows better than a number somebody typed.
    const player = passId || paperCardHolder(game.id, card);
    const bingo = { cardNumber: card, source: 'paper', patternType, customPatternId } as const;
    const existing = existingWinId({ ...bingo, gameHistoryId: game.id });
    const winId = recordWin({ ...bingo, passId: player, game }) ?? existing;
    ensureAttendanceForWin(player, game);
    return { success: true, winId, ...(existing && { alreadyRecorded: true }) };
  } catch (error) {
    console.error('Record manual win error:', errorMessage(error));
    return { success: false, error: errorMessage(error) };
  }
};
