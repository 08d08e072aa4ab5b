/** Who took part in a game, and with how many cards: what standings and badges count. */
import { randomUUID } from 'node:crypto';
import { errorMessage } from '../../lib/common/error-message.ts';
import type { CardKind } from '../../lib/common/players/wins.ts';
import { playerIdentityEnabled } from '../account/index.ts';
import { insertRow, inTransaction, row, updateRow } from '../database/index.ts';
import { type PlayedGame, stampOf } from './played-game.ts';
import { type Participation, participationWritten } from './records.ts';

interface Attendance {
  passId: string | null;
  game: PlayedGame;
  cardsPlayed?: number;
  source?: CardKind;
  playlistName?: string | null;
  /** Leaves a record that is there as it is, taken back or not. */
  onlyIfAbsent?: boolean;
}

/**
 * Notes that a player took part. A record that is there is only ever raised, or brought back when it was taken back. Nothing
 * waits between the look-up and the insert: that alone keeps one record for a Pass and game.
 */
export const recordAttendance = inTransaction(
  ({
    passId,
    game,
    cardsPlayed = 1,
    source = 'digital',
    playlistName = null,
    onlyIfAbsent = false,
  }: Attendance): string | null => {
    if (!passId || !playerIdentityEnabled()) return null;
    const existing = row<{ id: string; cards_played: number; voided_at: string | null }>(
      'SELECT id, cards_played, voided_at FROM attendance WHERE pass_id = ? AND game_history_id = ?',
      passId,
      game.id,
    );
    if (existing) {
      if (!onlyIfAbsent && (existing.voided_at || cardsPlayed > existing.cards_played)) {
        correctAttendance(
          { id: existing.id, pass_id: passId },
          { cardsPlayed: Math.max(cardsPlayed, existing.cards_played) },
        );
      }
      return existing.id;
    }
    const id = randomUUID();
    insertRow('attendance', {
      id,
      pass_id: passId,
      ...stampOf(game),
      venue_code: game.venue.code,
      playlist_name: playlistName,
      source,
      cards_played: Math.max(1, cardsPlayed),
    });
    participationWritten('attendance', id, passId);
    return id;
  },
);

/** The host's word on a record that is there, down as well as up, and back. */
export const correctAttendance = inTransaction(
  ({ id, pass_id }: Participation, { cardsPlayed, voided = false }: { cardsPlayed?: number; voided?: boolean }) => {
    updateRow('attendance', id, {
      ...(cardsPlayed !== undefined && { cards_played: cardsPlayed }),
      voided_at: voided ? new Date().toISOString() : null,
    });
    participationWritten('attendance', id, pass_id);
  },
);

/** Whoever wins has played. What the host counted or took back stays so. */
export const ensureAttendanceForWin = (passId: string | null, game: PlayedGame): string | null => {
  if (!passId || !game.id) return null;
  try {
    return recordAttendance({ passId, game, cardsPlayed: game.defaultCards, source: 'paper', onlyIfAbsent: true });
  } catch (error) {
    console.error('Attendance backfill error:', errorMessage(error));
    return null;
  }
};
