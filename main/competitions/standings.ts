/*
 * Turns the recorded games of a competition into a ranked table with player names, for the screen
 * or as a CSV file. Both ways load the competition first, and tableOf then scores it together with
 * the participation facts and looks up the Passes. No result is kept here, so each call that
 * scores sees the records as they are then. The export answers with a result object even when
 * something throws, and touches no file before a path is chosen.
 */
import { writeFile } from 'node:fs/promises';
import type { CompetitionStandings, StandingsExported, TableRow } from '../../lib/common/competitions/answers.ts';
import { standings } from '../../lib/common/competitions/scoring.ts';
import { csvText, nameCell } from '../../lib/common/csv.ts';
import { errorMessage } from '../../lib/common/error-message.ts';
import { replaceFile } from '../../lib/files/replace-file.ts';
import { rows } from '../database/index.ts';
import type { SaveChooser } from '../shell/index.ts';
import { participationFacts } from './facts.ts';
import { competitionWith, type LoadedCompetition } from './stored-competitions.ts';

interface PassName {
  id: string;
  display_name: string;
  code: string;
}

/** Removed Passes included. */
const passNames = (passIds: readonly string[]): Map<string, PassName> =>
  new Map(
    rows<PassName>(
      'SELECT id, display_name, code FROM player_passes WHERE id IN (SELECT value FROM json_each(?))',
      JSON.stringify(passIds),
    ).map((pass) => [pass.id, pass]),
  );

/**
 * Positions come from the order in which the scoring returns its rows, so two players with equal
 * points still get, say, 2 and 3.
 */
const tableOf = (competition: LoadedCompetition): TableRow[] => {
  const table = standings({ ...competition, ...participationFacts() });
  const names = passNames(table.map(({ pass_id }) => pass_id));
  return table.map((standing, index) => {
    // A standing whose Pass has no row here stays in the table, under a substitute name and
    // without a code.
    const { display_name = 'Unknown player', code = null } = names.get(standing.pass_id) ?? {};
    return { ...standing, position: index + 1, display_name, code };
  });
};

/** This computer's own table, worked out afresh. */
export const competitionStandings = (id: string): CompetitionStandings => {
  const found = competitionWith(id);
  return found ? { competition: found.competition, standings: tableOf(found) } : { standings: [] };
};

const COLUMNS = ['position', 'player', 'code', 'points', 'games_played', 'cards_played', 'wins'] as const;

/** Writes the table that the host sees, for a prize is decided from that file; without one, this computer's own. */
export const exportStandings = async (
  id: string,
  shown: readonly TableRow[] | undefined,
  chooseFile: (chooser: SaveChooser) => Promise<string | null>,
): Promise<StandingsExported> => {
  try {
    const found = competitionWith(id);
    if (!found) return { success: false, error: 'That competition no longer exists' };
    // An empty list counts like none at all: the table is then worked out here.
    const table = shown?.length ? shown : tableOf(found);
    if (!table.length) return { success: false, error: 'No games have counted towards this competition yet' };

    // Each run of other characters becomes one underscore: "Rock & Pop" is offered as
    // "Rock_Pop_standings.csv".
    const path = await chooseFile({
      title: 'Export Standings',
      defaultPath: `${found.competition.name.replaceAll(/[^\w-]+/g, '_')}_standings.csv`,
      filters: [{ name: 'CSV Files', extensions: ['csv'] }],
    });
    if (!path) return { success: false, canceled: true };
    // COLUMNS asks for "player", which the rows lack, so it is made here from display_name. A row
    // that brings its own position keeps it.
    const records = table.map((row, index) => ({
      ...row,
      position: row.position ?? index + 1,
      player: nameCell(row.display_name || 'Unknown player'),
    }));
    await replaceFile(path, (unfinished) => writeFile(unfinished, csvText(COLUMNS, records)));
    return { success: true, path, count: table.length };
  } catch (error) {
    console.error('Export standings error:', error);
    return { success: false, error: errorMessage(error) };
  }
};
