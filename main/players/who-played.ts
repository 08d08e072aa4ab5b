/** The host's check-off of a game, tonight's or an old one: who of the players with a Pass took part, and with how many cards. */
import { errorMessage } from '../../lib/common/error-message.ts';
import type {
  CheckOff,
  CheckOffGame,
  CheckOffPlayer,
  CheckOffSave,
  CheckOffSaved,
} from '../../lib/common/players/who-played.ts';
import { paperHeadcount, reconcile, type StoredAttendance } from '../../lib/players/paper-attendance.ts';
import { playerIdentityEnabled } from '../account/index.ts';
import { row, rows, transaction } from '../database/index.ts';
import { digitalDefaultCards, gameOfHistory, gameVenueSnapshot, updateGame } from '../game/index.ts';
import { correctAttendance, recordAttendance } from '../participation/index.ts';
import { SWITCHED_OFF } from './passes.ts';

const GAME_GONE = { success: false, error: 'That game is no longer in the history' } as const;

export const listGameAttendance = (gameHistoryId: string): CheckOff => {
  if (!playerIdentityEnabled()) return SWITCHED_OFF;
  // Left joins keep the game in the answer when its venue or playlist row is gone. A venue still
  // on file shows its present name; otherwise the name stored with the game is used.
  const game = row<CheckOffGame & { venueId: string | null }>(
    `SELECT game.id, game.datetime, game.venue_id AS venueId, ifnull(venue.name, game.venue_name) AS venueName,
       playlist.name AS playlistName, ifnull(game.players_paper, 0) AS playersPaper
     FROM game_history AS game
     LEFT JOIN venues AS venue ON venue.id = game.venue_id
     LEFT JOIN playlists AS playlist ON playlist.id = game.playlistId
     WHERE game.id = ?`,
    gameHistoryId,
  );
  if (!game) return GAME_GONE;
  const { venueId, ...shown } = game;
  // One row for each Pass that is not deleted, with or without a record for this game. Of several
  // records an unvoided one sorts first, as `voided_at IS NOT NULL` is 0 for it, then the oldest:
  // one voided and one live record give attending 1 and the live one's cards. Where only voided
  // ones exist, attending is 0. Without a venue, `venue_id = NULL` matches nothing and
  // lastSeenAtVenue is null.
  const players = rows<Omit<CheckOffPlayer, 'attending' | 'onPhone'> & { attending: number; onPhone: number }>(
    `SELECT pass.id, pass.code, pass.display_name AS displayName,
       part.id IS NOT NULL AND part.voided_at IS NULL AS attending, part.cards_played AS cardsPlayed,
       ifnull(part.source = 'digital', 0) AS onPhone, elsewhere.latest AS lastSeenAtVenue
     FROM player_passes AS pass
     LEFT JOIN (
       SELECT *, row_number() OVER (PARTITION BY pass_id ORDER BY voided_at IS NOT NULL, rowid) AS place
       FROM attendance WHERE game_history_id = ?1
     ) AS part ON part.pass_id = pass.id AND part.place = 1
     LEFT JOIN (
       SELECT pass_id, max(datetime) AS latest FROM attendance
       WHERE venue_id = ?2 AND voided_at IS NULL AND game_history_id IS NOT ?1 GROUP BY pass_id
     ) AS elsewhere ON elsewhere.pass_id = pass.id
     WHERE pass.deleted_at IS NULL ORDER BY pass.display_name COLLATE NOCASE`,
    gameHistoryId,
    venueId,
  );
  // SQLite answers 0 or 1 for the two flags, so they become booleans here.
  return {
    success: true,
    game: shown,
    defaultCards: digitalDefaultCards(),
    players: players.map((player) => ({ ...player, attending: !!player.attending, onPhone: !!player.onPhone })),
  };
};

/** Makes the game's records say what the host ticked. Those of removed players are not on the list and stay as they are. */
export const setGameAttendance = ({ gameHistoryId, entries }: CheckOffSave): CheckOffSaved => {
  if (!playerIdentityEnabled()) return SWITCHED_OFF;
  try {
    const game = gameOfHistory(gameHistoryId);
    if (!game) return GAME_GONE;
    // Both the stored records and the ticks are filtered by this set. Dropping only the ticks
    // would leave a removed player's record looking unticked.
    const listed = new Set(
      rows<{ id: string }>('SELECT id FROM player_passes WHERE deleted_at IS NULL').map(({ id }) => id),
    );
    const stored = rows<StoredAttendance & { source: string }>(
      'SELECT id, pass_id, cards_played, voided_at, source FROM attendance WHERE game_history_id = ? ORDER BY rowid',
      gameHistoryId,
    ).filter(({ pass_id }) => listed.has(pass_id));
    // The entries left are counted as people below, so a Pass may come only once in `entries`: no
    // step here drops a repeat.
    const attending = entries.filter(({ passId }) => listed.has(passId));
    const { inserts, updates, voids } = reconcile(stored, attending, game.defaultCards);
    // Voided records count too: a player ticked again after a digital record was voided stays out
    // of the paper count. With five ticked and two of them in this set, onPaper is 3.
    const onPhones = new Set(stored.flatMap(({ pass_id, source }) => (source === 'digital' ? pass_id : [])));
    const onPaper = attending.filter(({ passId }) => !onPhones.has(passId)).length;
    const { playlistName } = gameVenueSnapshot(gameHistoryId);
    transaction(() => {
      for (const { passId, cardsPlayed } of inserts) {
        recordAttendance({ passId, game, cardsPlayed, source: 'paper', playlistName });
      }
      for (const { record, cardsPlayed } of updates) correctAttendance(record, { cardsPlayed });
      for (const record of voids) correctAttendance(record, { voided: true });
      // Read after the attendance writes and inside the transaction, so the headcount is worked
      // out from what the row holds now.
      const counted = row<{ paper: number | null }>(
        'SELECT players_paper AS paper FROM game_history WHERE id = ?',
        gameHistoryId,
      );
      const players_paper = paperHeadcount(counted?.paper, onPaper);
      // A null count compares as 0, so a game without one is not written to merely to store 0.
      if (players_paper !== (counted?.paper ?? 0)) {
        const raised = updateGame(gameHistoryId, { players_paper });
        // updateGame reports failure in its result. Throwing takes it out of the transaction to
        // the catch below; otherwise the host would be told that all was saved.
        if (!raised.success) throw new Error(raised.error);
      }
    });
    return {
      success: true,
      attending: attending.length,
      added: inserts.length,
      updated: updates.length,
      removed: voids.length,
    };
  } catch (error) {
    console.error('Set game attendance error:', error);
    return { success: false, error: errorMessage(error) };
  }
};
