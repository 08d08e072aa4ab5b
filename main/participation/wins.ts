import { randomUUID } from 'node:crypto';
import type { ConfirmedWin } from '../../lib/common/players/wins.ts';
import { playerIdentityEnabled } from '../account/index.ts';
import { insertRow, inTransaction, row, run } from '../database/index.ts';
import { announce } from '../events.ts';
import { ensureAttendanceForWin } from './attendance.ts';
import { type PlayedGame, stampOf } from './played-game.ts';
import { participationWritten } from './records.ts';

/** The same card on the same pattern in the same game is the same win, however often it is checked. */
export const existingWinId = ({
  gameHistoryId,
  cardNumber,
  source,
  patternType,
  customPatternId,
}: ConfirmedWin & { gameHistoryId: string | null }) =>
  row<{ id: string }>(
    `SELECT id FROM wins WHERE game_history_id = ? AND card_number = ? AND source = ? AND voided_at IS NULL
     AND ifnull(pattern_type, '') = ? AND ifnull(custom_pattern_id, '') = ?`,
    gameHistoryId,
    cardNumber,
    source,
    patternType ?? '',
    customPatternId ?? '',
  )?.id ?? null;

/** Records a win once. One that nobody had the credit for gets the Pass that is known by now. */
export const recordWin = inTransaction(
  ({ passId, game, ...win }: ConfirmedWin & { passId: string | null; game: PlayedGame }): string | null => {
    if (!playerIdentityEnabled()) return null;
    const { cardNumber, source, patternType, customPatternId } = win;
    const existing = existingWinId({ ...win, gameHistoryId: game.id });
    if (existing) {
      console.log(
        'Win already recorded for this card and pattern; not doubling it:',
        game.id,
        cardNumber,
        source,
        patternType,
      );
      if (passId && run('UPDATE wins SET pass_id = ? WHERE id = ? AND pass_id IS NULL', passId, existing)) {
        ensureAttendanceForWin(passId, game);
        participationWritten('wins', existing, passId);
      }
      return existing;
    }
    const id = randomUUID();
    insertRow('wins', {
      id,
      pass_id: passId,
      ...stampOf(game),
      pattern_type: patternType || null,
      custom_pattern_id: customPatternId || null,
      card_number: cardNumber,
      source,
    });
    participationWritten('wins', id, passId);
    return id;
  },
);

/**
 * Gives the credit for a win to a player, or to nobody, and tells whether there is such a win. `game` is the one that was won,
 * while the history has it.
 */
export const creditWin = inTransaction((winId: string, passId: string | null, game: PlayedGame | null): boolean => {
  const before = row<{ pass: string | null }>('SELECT pass_id AS pass FROM wins WHERE id = ?', winId);
  if (!before) return false;
  run('UPDATE wins SET pass_id = ? WHERE id = ?', passId, winId);
  participationWritten('wins', winId, passId);
  if (before.pass && before.pass !== passId) announce('participation-changed', before.pass);
  if (game) ensureAttendanceForWin(passId, game);
  return true;
});
