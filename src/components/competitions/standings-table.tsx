/*
 * Shows the ranking of a competition, says where it comes from and exports it as CSV. One table is
 * chosen from the two handed in, and both the list and the export use it, so the file matches the
 * screen. Messages about the export appear as toasts.
 */
import { Download } from 'lucide-react';
import type { OrgStandings, TableRow } from '../../../lib/common/competitions/answers.ts';
import { counted } from '../../../lib/common/counted.ts';
import { errorMessage } from '../../../lib/common/error-message.ts';
import { Button, type Column, toast, useOneAtATime, VirtualTable } from '../../ui/index.ts';

const columns: readonly Column<TableRow>[] = [
  { id: 'position', title: 'Position', width: '2.25rem', align: 'end', cell: ({ position }) => position },
  {
    id: 'player',
    title: 'Player',
    width: 'minmax(6.5rem, 1fr)',
    // select-text lets the host mark and copy the name.
    cell: ({ display_name }) => <span className="select-text font-semibold">{display_name}</span>,
  },
  {
    id: 'score',
    title: 'Score',
    width: 'minmax(0, 18.5rem)',
    align: 'end',
    // One cell for the whole score, read as "2.5 pts · 1 game · 2 cards · 0 wins"; counted picks
    // singular or plural.
    cell: ({ points, games_played, cards_played, wins }) => (
      <>
        <strong>{points} pts</strong>
        <span className="text-muted text-small">
          {` · ${counted(games_played, 'game')} · ${counted(cards_played, 'card')} · ${counted(wins, 'win')}`}
        </span>
      </>
    ),
  },
];

/**
 * Tests for rows in the same way as the choice of table below, and the two must stay in step or
 * the line would name the wrong source. With no rows and no error it is empty; the paragraph keeps
 * its height, so nothing jumps when a text appears.
 */
const sourceOf = (org: OrgStandings | undefined): string => {
  if (org?.standings?.length) return 'Across every machine your business runs.';
  return org?.error ? "Could not reach the server — showing this machine's games only." : '';
};

/** The table over all computers of the business, while there is one; else this computer's own. */
export const StandingsTable = ({
  competitionId,
  local,
  org,
}: {
  competitionId: string;
  local: readonly TableRow[];
  /**
   * Undefined while the answer for the whole business is not there; local fills the table until
   * then.
   */
  org: OrgStandings | undefined;
}) => {
  // An empty list counts as none: with 0 rows from the business and 3 local ones, the 3 are shown.
  const table = org?.standings?.length ? org.standings : local;

  const exportTable = useOneAtATime(async () => {
    // The rows are passed along, so the export does not depend on a second reading that might
    // differ from the screen. A rejected call is turned into the shape of a failed answer, which
    // leaves one path for both below.
    const answer = await coreAPI.competitions
      .exportStandings(competitionId, table)
      .catch((error) => ({ success: false as const, error: errorMessage(error) }));
    // A failure without an error text shows no toast at all.
    if (answer.success) toast({ title: `${answer.count} players exported`, description: answer.path });
    else if (answer.error) toast({ title: 'Nothing to export', description: answer.error, variant: 'destructive' });
  });

  return (
    <section aria-label="Standings" className="flex min-h-0 flex-col gap-3">
      <header className="flex items-center justify-between gap-4">
        <h3 className="font-display text-heading">Standings</h3>
        <Button size="compact" icon={Download} onClick={exportTable}>
          Export CSV
        </Button>
      </header>
      <VirtualTable
        label="Standings"
        headless
        rowHeight={40}
        columns={columns}
        rows={table}
        rowKey={({ pass_id, code, position }) => pass_id ?? code ?? position}
        empty={<p className="py-16 text-center text-muted">No games have counted towards this yet.</p>}
      />
      <p role="status" className="min-h-5 text-muted text-small">
        {sourceOf(org)}
      </p>
    </section>
  );
};
