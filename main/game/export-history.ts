/*
 * Exports all games or the selected ones as CSV to a file the host chooses. The rows are read and
 * turned into text first, then the path is asked for, then the file is written. Nothing to export,
 * a cancelled dialog and a failure each give an answer of their own instead of a throw.
 */
import { writeFile } from 'node:fs/promises';
import type { SavedAnswer } from '../../lib/common/answers.ts';
import { csvText, nameCell } from '../../lib/common/csv.ts';
import { errorMessage } from '../../lib/common/error-message.ts';
import { replaceFile } from '../../lib/files/replace-file.ts';
import type { SaveChooser } from '../shell/index.ts';
import { listGames, listGamesWithIds } from './game-history.ts';

/**
 * These are the header and the order of the cells; other fields of an entry, such as
 * `venueDeleted`, are not exported.
 */
const COLUMNS = [
  'id',
  'datetime',
  'playlistId',
  'playlistName',
  'venueName',
  'players_digital',
  'players_paper',
  'players_total',
] as const;

/** Writes games to a CSV file. It holds the moment of the press: changes made while the host chooses do not reach it. */
export const exportHistory = async (
  { selectedIds, isAll }: { selectedIds?: readonly string[]; isAll?: boolean },
  chooseFile: (chooser: SaveChooser) => Promise<string | null>,
): Promise<SavedAnswer> => {
  try {
    if (!isAll && !selectedIds?.length) return { success: false, error: 'No entries selected' };
    const games = isAll ? listGames() : listGamesWithIds(selectedIds ?? []);
    if (games.length === 0) return { success: false, error: 'No data to export' };
    const text = csvText(
      COLUMNS,
      games.map((game) => ({
        ...game,
        playlistName: nameCell(game.playlistName ?? ''),
        venueName: nameCell(game.venueName ?? ''),
      })),
    );

    // The proposed name carries the UTC date: a press at 2026-01-09T20:00:00.000Z proposes
    // game_history_2026-01-09.csv.
    const path = await chooseFile({
      title: 'Export Game History',
      defaultPath: `game_history_${new Date().toISOString().slice(0, 10)}.csv`,
      filters: [{ name: 'CSV Files', extensions: ['csv'] }],
    });
    // Closing the dialog is no failure, so the answer has `canceled` and no error text.
    if (!path) return { success: false, canceled: true };
    await replaceFile(path, (unfinished) => writeFile(unfinished, text));
    return { success: true, path };
  } catch (error) {
    console.error('Export history error:', error);
    return { success: false, error: errorMessage(error) };
  }
};
