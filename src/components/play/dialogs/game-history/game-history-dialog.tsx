/*
 * Shows the recorded games in a table and lets the host filter, export and delete them.
 * `useGameHistory` holds the games, the chosen venue and the selection, while the dialog itself
 * only remembers which game "Who played" is open for and which deletion awaits an answer. A
 * deletion asks the core twice: first for a preview with the counts, then, once the host confirms,
 * for the real thing. After a deletion, or a save in "Who played", everything is read anew through
 * `load`.
 */
import { useState } from 'react';
import type { SavedAnswer } from '../../../../../lib/common/answers.ts';
import { Button, Dialog, FailedState, Field, Select, Skeleton, toast, VirtualTable } from '../../../../ui/index.ts';
import type { OpenState } from '../open-state.ts';
import { WhoPlayedDialog } from '../who-played/who-played-dialog.tsx';
import { DeleteGamesDialog, type PendingDeletion } from './delete-games-dialog.tsx';
import { gameColumns } from './game-columns.tsx';
import { gamesAt, venueOptions } from './history-games.ts';
import { useGameHistory } from './use-game-history.ts';

/**
 * An answer with neither success nor an error has nothing to report, so no toast appears.
 */
const tellExport = (answer: SavedAnswer) => {
  if (answer.success) toast({ title: 'History exported', description: answer.path });
  else if (answer.error) toast({ title: 'Export failed', description: answer.error, variant: 'destructive' });
};

const tellNotDeleted = (error: string | undefined) =>
  toast({ title: 'Could not delete', ...(error && { description: error }), variant: 'destructive' });

/** The games that were played: narrowed to a venue, completed, exported and deleted here. */
export const GameHistoryDialog = ({ open, onOpenChange }: OpenState) => {
  const { history, failure, load, venueId, chooseVenue, selected, toggle, savePaperCount } = useGameHistory(open);
  // The id of the game whose players are being recorded; null keeps that dialog closed.
  const [whoPlayed, setWhoPlayed] = useState<string | null>(null);
  const [deletion, setDeletion] = useState<PendingDeletion | null>(null);
  // These defaults stand in until the first reading arrives.
  const { games = [], venues = [], locale = 'en-AU', passesOn = false } = history ?? {};
  // "All venues" has the empty id, which finds no venue here, and `gamesAt` then lets all the
  // games through.
  const venue = venues.find(({ id }) => id === venueId);
  const shown = gamesAt(venue, games);
  const close = () => onOpenChange(false);

  // The ids are copied once and travel with their counts, so the host confirms the very games that
  // were counted. Without `preview` this same call would delete them straight away.
  const askToDelete = async () => {
    const ids = [...selected];
    const counts = await coreAPI.history.deleteEntries(ids, { preview: true });
    if (counts.success) setDeletion({ ids, counts });
    else tellNotDeleted(counts.error);
  };
  // The question closes whether or not the deletion worked. Only a success reloads, which also
  // empties the selection of ids that no longer exist; after a failure the ticks stay for another
  // try.
  const remove = async (ids: readonly string[]) => {
    const answer = await coreAPI.history.deleteEntries(ids);
    setDeletion(null);
    if (answer.success) await load();
    else tellNotDeleted(answer.error);
  };
  // With a venue chosen, the last export button sends the ids of the listed games. Without one it
  // sets `isAll` and passes the selection along.
  const exportGames = async (selectedIds: readonly string[], isAll = false) =>
    tellExport(await coreAPI.history.export({ selectedIds, isAll }));

  const list = () => {
    // Comes before the check for `history`: if a later reading fails, the host sees the failure
    // and a retry, not the older list.
    if (failure) return <FailedState title="Your games could not be read" message={failure} onRetry={load} />;
    if (!history) return <Skeleton className="h-72" />;
    return (
      <VirtualTable
        label="Game History"
        columns={gameColumns({
          venues,
          locale,
          selected,
          onToggle: toggle,
          onPaperCount: savePaperCount,
          onWhoPlayed: passesOn ? setWhoPlayed : undefined,
        })}
        rows={shown}
        rowKey={({ id }) => id}
        empty={
          <p className="py-16 text-center text-muted">
            {games.length === 0 ? 'No games recorded yet.' : 'No games recorded for this venue.'}
          </p>
        }
      />
    );
  };

  return (
    <Dialog
      open={open}
      onClose={close}
      title="Game History"
      size="full"
      footer={
        <>
          <Button look="destructive" disabled={selected.size === 0} onClick={askToDelete} className="mr-auto">
            Delete Selected
          </Button>
          <Button disabled={selected.size === 0} onClick={() => exportGames([...selected])}>
            Export Selected
          </Button>
          <Button
            disabled={shown.length === 0}
            onClick={() => (venue ? exportGames(shown.map(({ id }) => id)) : exportGames([...selected], true))}
          >
            {venue ? 'Export Filtered' : 'Export All'}
          </Button>
          <Button onClick={close}>Close</Button>
        </>
      }
    >
      <div className="flex h-[min(34rem,var(--dialog-room))] flex-col gap-4">
        {venues.length > 0 && (
          <Field label="Venue" className="max-w-md">
            <Select value={venueId} options={venueOptions(venues, locale)} onChange={chooseVenue} />
          </Field>
        )}
        {list()}
      </div>
      <WhoPlayedDialog
        open={whoPlayed !== null}
        onOpenChange={(next) => !next && setWhoPlayed(null)}
        gameHistoryId={whoPlayed}
        onSaved={load}
      />
      <DeleteGamesDialog deletion={deletion} onConfirm={remove} onCancel={() => setDeletion(null)} />
    </Dialog>
  );
};
