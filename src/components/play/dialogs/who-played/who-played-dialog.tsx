/*
 * Lets the host tick who played a past game and saves the whole list at once. The hook supplies
 * the game and the edited players; the search narrows only what the table shows, while the summary
 * and the save go by all players. A successful save reports the counts, tells the owner and
 * closes. A failed one leaves the dialog and its ticks in place for another try.
 */
import { Users } from 'lucide-react';
import { useState } from 'react';
import { counted } from '../../../../../lib/common/counted.ts';
import { errorMessage } from '../../../../../lib/common/error-message.ts';
import type { CheckOffGame, CheckOffSave, CheckOffSaved } from '../../../../../lib/common/players/who-played.ts';
import {
  Button,
  Dialog,
  EmptyState,
  formatDisplayTime,
  SearchField,
  toast,
  useOneAtATime,
  VirtualTable,
} from '../../../../ui/index.ts';
import type { OpenState } from '../open-state.ts';
import { entriesOf, savedText, summary, withText } from './check-off.ts';
import { playerColumns } from './player-columns.tsx';
import { useCheckOff } from './use-check-off.ts';

export interface WhoPlayedDialogProps extends OpenState {
  /**
   * While null, nothing is read and a save does nothing.
   */
  readonly gameHistoryId: string | null;
  readonly onSaved?: () => void;
}

/**
 * Empty or missing names are dropped before joining, so no separator is left hanging.
 */
const titleOf = ({ datetime, venueName, playlistName }: CheckOffGame) =>
  [formatDisplayTime(datetime), venueName, playlistName].filter(Boolean).join(' · ');

/**
 * An exception takes the shape of a refused save, so the caller has one failure path and always
 * gets to switch off its saving state.
 */
const save = async (players: CheckOffSave): Promise<CheckOffSaved> => {
  try {
    return await coreAPI.players.setGameAttendance(players);
  } catch (error) {
    return { success: false, error: errorMessage(error) };
  }
};

/** Which Player Pass holders played a game, and with how many cards. */
export const WhoPlayedDialog = ({ open, onOpenChange, gameHistoryId, onSaved }: WhoPlayedDialogProps) => {
  const { game, defaultCards, error, players, search, searchFor, toggle, setCards } = useCheckOff(open, gameHistoryId);
  const [saving, setSaving] = useState(false);
  // For the table only. Saving this list instead would lose ticked players whom the search hides.
  const shown = withText(players, search);
  const close = () => onOpenChange(false);

  const saveAll = useOneAtATime(async () => {
    if (!gameHistoryId) return;
    setSaving(true);
    // The entries are the full attendance, not the changes: a player who was unticked is simply
    // absent.
    const answer = await save({ gameHistoryId, entries: entriesOf(players, defaultCards) });
    setSaving(false);
    if (!answer.success) {
      toast({ title: 'Could not save', description: answer.error, variant: 'destructive' });
      return;
    }
    toast({ title: `${counted(answer.attending, 'player')} recorded`, description: savedText(answer) });
    onSaved?.();
    close();
  });

  // The order of the tests matters: before the game has come the list is empty too, and would read
  // as if there were no passes. The second test looks at all players, so it is reached only when
  // the search hid them.
  const nobody = () => {
    if (!game) return <p className="p-4 text-muted">Loading…</p>;
    if (players.length > 0) return <EmptyState title="Nobody matches that search." />;
    return (
      <EmptyState
        icon={Users}
        title="No Player Passes yet."
        text="Players claim one from their phone, or you can add one on the Players page."
      />
    );
  };

  // After a failed reading the game stays null, so the error replaces the table and Save remains
  // disabled.
  return (
    <Dialog
      open={open}
      onClose={close}
      title="Who played"
      // Its line is there from the start, so that nothing moves when the game comes.
      description={<p className="truncate">{game ? titleOf(game) : '\u00a0'}</p>}
      size="wide"
      footer={
        <>
          <p role="status" className="mr-auto min-w-0 flex-1 self-center text-balance text-muted">
            {game && summary(players, game, defaultCards)}
          </p>
          <Button onClick={close}>Cancel</Button>
          <Button look="main" disabled={saving || !game} onClick={saveAll}>
            {saving ? 'Saving…' : 'Save'}
          </Button>
        </>
      }
    >
      {error === null ? (
        <div className="flex h-[min(34rem,calc(var(--dialog-room)-2rem))] flex-col gap-4">
          <SearchField label="Search by name or Pass code" value={search} onChange={searchFor} />
          <VirtualTable
            label="Who played"
            columns={playerColumns({ defaultCards, onToggle: toggle, onCards: setCards })}
            rows={shown}
            rowKey={({ id }) => id}
            rowHeight={60}
            onPick={toggle}
            empty={nobody()}
          />
        </div>
      ) : (
        <p role="alert" className="rounded-card border border-danger-ink p-4">
          {error}
        </p>
      )}
    </Dialog>
  );
};
