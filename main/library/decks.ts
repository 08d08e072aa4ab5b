/** A playlist's deck as it is stored. Dealing and printing the cards is the room of cards' work. */
import { randomUUID } from 'node:crypto';
import { row, rows, run, transaction } from '../database/index.ts';

/** Replaces a playlist's deck by cards with these grids, numbered from 1. */
export const storeDeck = (
  playlistId: string,
  grids: Iterable<string>,
  { gridSize, freeSquare }: { gridSize: number; freeSquare: boolean },
) =>
  transaction(() => {
    run('DELETE FROM cards WHERE playlistId = ?', playlistId);
    let cardNumber = 0;
    for (const grid of grids) {
      cardNumber += 1;
      insertCard(playlistId, grid, cardNumber);
    }
    run(
      `UPDATE playlists SET cardsUpdated = 1, cardsGeneratedAt = ?, staleWarningDismissedAt = NULL,
         grid_size = ?, has_free_space = ? WHERE id = ?`,
      new Date().toISOString(),
      gridSize,
      Number(freeSquare),
      playlistId,
    );
  });

const insertCard = (playlistId: string, grid: string, cardNumber: number | null) =>
  run(
    'INSERT INTO cards (id, playlistId, grid, cardNumber) VALUES (?, ?, ?, ?)',
    randomUUID(),
    playlistId,
    grid,
    cardNumber,
  );

export const copyDeck = (from: string, to: string) => {
  const cards = rows<{ grid: string; cardNumber: number | null }>(
    'SELECT grid, cardNumber FROM cards WHERE playlistId = ? ORDER BY rowid',
    from,
  );
  for (const { grid, cardNumber } of cards) insertCard(to, grid, cardNumber);
};

/** Sets the grid of a playlist's next deck; the deck it has needs generating again. */
export const updatePlaylistGrid = (playlistId: string, gridSize: number, freeSquare: boolean) => {
  run(
    'UPDATE playlists SET grid_size = ?, has_free_space = ?, cardsUpdated = 0 WHERE id = ?',
    gridSize,
    Number(freeSquare),
    playlistId,
  );
  return { success: true } as const;
};

/** Notes that the deck was printed with the songs' wording of that moment. */
export const notePdfExport = (playlistId: string, readAt: string) => {
  run('UPDATE playlists SET pdfExportedAt = ? WHERE id = ?', readAt, playlistId);
};

/**
 * When the deck that a playlist has now was printed, or null. A deck before it does not count, nor does a print of the playlist
 * that this one was copied from: that one still has those cards.
 */
export const deckPrintedAt = (playlistId: string): string | null =>
  row<{ at: string }>(
    `SELECT pdfExportedAt AS at FROM playlists
     WHERE id = ? AND pdfExportedAt >= max(ifnull(cardsGeneratedAt, ''), ifnull(createdAt, ''))`,
    playlistId,
  )?.at ?? null;

/** Marks cards as dealt to phones, or as free again, and tells how many were not so before. */
export const markIssued = (playlistId: string, numbers: readonly number[], issued: boolean): number =>
  run(
    `UPDATE cards SET issued = ?1 WHERE issued <> ?1 AND playlistId = ?2
     AND cardNumber IN (SELECT value FROM json_each(?3))`,
    Number(issued),
    playlistId,
    JSON.stringify(numbers),
  );

export const freeDeck = (playlistId: string) => {
  run('UPDATE cards SET issued = 0 WHERE playlistId = ? AND issued <> 0', playlistId);
};
