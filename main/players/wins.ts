import { errorMessage } from '../../lib/common/error-message.ts';
import type { PassChanged } from '../../lib/common/players/pass.ts';
import type { ManualWin, ManualWinRecorded } from '../../lib/common/players/wins.ts';
import { playerIdentityEnabled } from '../account/index.ts';
import { row } from '../database/index.ts';
import { gameOfHistory, tonightsGame } from '../game/index.ts';
import {
  creditWin,
  ensureAttendanceForWin,
  existingWinId,
  paperCardHolder,
  recordWin,
} from '../participation/index.ts';
import { noteBingoIndicatorWin } from '../play/index.ts';
import { SWITCHED_OFF } from './passes.ts';

/** Gives the credit for a win to a player, or takes it back. The player took part in the game that was won, whenever that was. */
export const attributeWin = ({ winId, passId = null }: { winId: string; passId?: string | null }): PassChanged => {
  if (!playerIdentityEnabled()) return SWITCHED_OFF;
  const win = row<{ game: string | null }>('SELECT game_history_id AS game FROM wins WHERE id = ?', winId);
  const game = win?.game ? gameOfHistory(win.game) : null;
  return creditWin(winId, passId, game) ? { success: true } : { success: false, error: 'That win no longer exists' };
};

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
