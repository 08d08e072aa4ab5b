/*
 * Deletes a playlist in one transaction, the games first through `deleteGameHistory` and then the
 * playlist itself, or counts what would go. A playlist that is loaded is refused before anything
 * is counted or deleted. Failures come back as a `message`, so callers need not catch.
 */
import { errorMessage } from '../../lib/common/error-message.ts';
import type { PlaylistDeletion } from '../../lib/common/library/playlist.ts';
import { row, rows, transaction } from '../database/index.ts';
import { removePlaylist } from '../library/index.ts';
import { deleteGameHistory } from './delete-games.ts';

const LOADED_MESSAGE = 'This playlist is loaded on Play Game. Load another playlist first, then delete it.';

const cardCount = (playlistId: string) =>
  row<{ count: number }>('SELECT count(*) AS count FROM cards WHERE playlistId = ?', playlistId)?.count ?? 0;

/** Deletes a playlist with its cards and the games played on it; a preview tells what would go. */
export const deletePlaylist = (id: string, { preview = false }: { preview?: boolean } = {}): PlaylistDeletion => {
  if (row('SELECT 1 FROM game_settings WHERE current_playlist_id = ?', id)) {
    return { success: false, message: LOADED_MESSAGE };
  }
  const games = rows<{ id: string }>('SELECT id FROM game_history WHERE playlistId = ?', id).map((game) => game.id);
  if (preview) {
    const cards = cardCount(id);
    // With no games there is nothing to ask `deleteGameHistory`; only the cards can still be lost.
    if (!games.length) return { success: true, cards, games: 0, attendance: 0, wins: 0, cardClaims: 0, players: 0 };
    const counts = deleteGameHistory(games, { preview });
    return counts.success ? { ...counts, cards, games: games.length } : { success: false, message: counts.error };
  }
  try {
    transaction(() => {
      const deleted = games.length ? deleteGameHistory(games) : undefined;
      // `deleteGameHistory` catches its own errors and returns them. Without this throw the
      // transaction would go on and remove the playlist although its games were kept.
      if (deleted?.success === false) throw new Error(deleted.error);
      removePlaylist(id);
    });
    return { success: true };
  } catch (error) {
    return { success: false, message: errorMessage(error) };
  }
};
