/*
 * Checks that the playlist exists and that the new name is free, then writes the copy's row, songs
 * and deck in one transaction, so that a failure leaves no half copy.
 */
import { randomUUID } from 'node:crypto';
import type { PlaylistCopied } from '../../lib/common/library/playlist.ts';
import { row, rows, run, transaction } from '../database/index.ts';
import { copyDeck } from './decks.ts';
import { insertSongs } from './playlists.ts';

/** Copies a playlist with its songs and its deck. The games played on it stay with the first one. */
export const duplicatePlaylist = ({ id, newName }: { id: string; newName: string }): PlaylistCopied => {
  if (!row('SELECT 1 FROM playlists WHERE id = ?', id)) return { success: false, message: 'Playlist not found.' };
  if (row('SELECT 1 FROM playlists WHERE name = ?', newName)) {
    return { success: false, message: `A playlist named "${newName}" already exists.` };
  }
  transaction(() => {
    const copy = randomUUID();
    const now = new Date().toISOString();
    // createdAt is new while pdfExportedAt is carried over, and deckPrintedAt relies on that. A
    // deck printed at 10:00 and copied at 11:00 has a print older than the copy, so the copy's
    // deck counts as not printed.
    run(
      `INSERT INTO playlists (id, name, createdAt, updatedAt, cardsUpdated, isRandomized, batchSize, digital_game_code,
         grid_size, has_free_space, cardsGeneratedAt, pdfExportedAt, staleWarningDismissedAt)
       SELECT ?, ?, ?, ?, cardsUpdated, isRandomized, batchSize, digital_game_code,
         grid_size, has_free_space, cardsGeneratedAt, pdfExportedAt, staleWarningDismissedAt
       FROM playlists WHERE id = ?`,
      copy,
      newName,
      now,
      now,
      id,
    );
    // Read by rowid, the order of insertion, so that the songs keep their order in the copy.
    insertSongs(
      copy,
      rows<{ videoId: string; startTime: number }>(
        'SELECT videoId, startTime FROM playlist_videos WHERE playlistId = ? ORDER BY rowid',
        id,
      ),
    );
    // Carries over grids and card numbers, but not which cards are issued.
    copyDeck(id, copy);
  });
  return { success: true };
};
