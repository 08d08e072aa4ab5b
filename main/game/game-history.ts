/*
 * Records games in the history, reads them with the names of their playlist and venue, and writes
 * changes to them. Reads share one SELECT, so a single game and a list have the same fields. An
 * update is limited to real columns and recalculates the total in the same transaction. Update
 * errors are returned as answers, while those of recording and reading reach the caller.
 */
import { randomUUID } from 'node:crypto';
import { errorMessage } from '../../lib/common/error-message.ts';
import type { GameHistoryEntry, HistoryUpdateAnswer } from '../../lib/common/game/game-history.ts';
import { type ColumnValues, insertRow, row, rows, run, transaction, updateRow } from '../database/index.ts';

/** Records a game of the playlist at the venue chosen now, with nobody counted yet; it does not become the current game. */
export const createGameHistoryRow = (playlistId: string): string => {
  const id = randomUUID();
  const chosen = row<{ current_venue_id: string | null }>('SELECT current_venue_id FROM game_settings');
  const venueId = chosen?.current_venue_id || null;
  const venue = row<{ name: string }>('SELECT name FROM venues WHERE id = ?', venueId);
  // The venue's name is stored beside its id, so that the game can still show it after the venue
  // is deleted.
  insertRow('game_history', {
    id,
    datetime: new Date().toISOString(),
    playlistId,
    venue_id: venueId,
    venue_name: venue?.name ?? null,
  });
  return id;
};

/**
 * A venue may be missing, hence the LEFT JOIN, and the stored name then stands in. `venueDeleted`
 * is 1 only if the game has a venue id that finds no row. The playlist is joined strictly: a game
 * without its playlist row is not returned.
 */
const ENTRIES = `
  SELECT game.*, playlist.name AS playlistName, ifnull(venue.name, game.venue_name) AS venueName,
    ifnull(game.venue_id, '') <> '' AND venue.id IS NULL AS venueDeleted
  FROM game_history AS game
  JOIN playlists AS playlist ON playlist.id = game.playlistId
  LEFT JOIN venues AS venue ON venue.id = game.venue_id`;

export const listGames = () => rows<GameHistoryEntry>(`${ENTRIES} ORDER BY game.datetime DESC`);

/**
 * The ids travel as one JSON parameter, whatever their number. Unknown ids are skipped, and the
 * order is by date, not that of the list.
 */
export const listGamesWithIds = (ids: readonly string[]) =>
  rows<GameHistoryEntry>(
    `${ENTRIES} WHERE game.id IN (SELECT value FROM json_each(?)) ORDER BY game.datetime DESC`,
    JSON.stringify(ids),
  );

export const getGame = (id: string) => row<GameHistoryEntry>(`${ENTRIES} WHERE game.id = ?`, id);

/** Writes the given columns of a game and keeps its total. Only names of the table's own columns reach the statement. */
export const updateGame = (id: string, updates: Readonly<Record<string, unknown>>): HistoryUpdateAnswer => {
  try {
    // Column names cannot be bound as parameters, so they are taken from the table and not from
    // `updates`. `Object.hasOwn` ignores inherited names such as `constructor`, and `id` can never
    // be changed.
    const columns = rows<{ name: string }>("SELECT name FROM pragma_table_info('game_history') WHERE name <> 'id'")
      .map(({ name }) => name)
      .filter((name) => Object.hasOwn(updates, name));
    if (columns.length === 0) return { success: true, updated: 0 };

    transaction(() => {
      updateRow(
        'game_history',
        id,
        Object.fromEntries(columns.map((column) => [column, updates[column]])) as ColumnValues,
      );
      // This runs after the write, so a total sent along with a count is replaced by the sum. A
      // total sent without either count is kept.
      if (columns.includes('players_paper') || columns.includes('players_digital')) {
        run(
          `UPDATE game_history SET players_total = ifnull(players_digital, 0) + ifnull(players_paper, 0) WHERE id = ?`,
          id,
        );
      }
    });
    return { success: true };
  } catch (error) {
    console.error('Update history error:', error);
    return { success: false, error: errorMessage(error) };
  }
};
