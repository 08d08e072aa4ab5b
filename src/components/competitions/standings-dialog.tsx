/*
 * Shows one competition in full: standings, bonus nights and prices. All three draw on a single
 * reading of it, and a change to a night or a price calls load, which renews them together.
 */
import { Button, Dialog, useLastValue } from '../../ui/index.ts';
import { BonusNights } from './bonus-nights.tsx';
import { PriceList } from './price-list.tsx';
import { StandingsTable } from './standings-table.tsx';
import { useOpenCompetition } from './use-open-competition.ts';

export const StandingsDialog = ({ competitionId, onClose }: { competitionId: string | null; onClose: () => void }) => {
  // Stays null until there is something to show, so the dialog opens with its content rather than
  // blank.
  const { open, load } = useOpenCompetition(competitionId);
  // Keeps the last competition once open is null again, so title and content have something to
  // show while the dialog closes.
  const shown = useLastValue(open);
  return (
    <Dialog
      open={open !== null}
      onClose={onClose}
      title={shown?.record.name ?? ''}
      size="full"
      footer={<Button onClick={onClose}>Close</Button>}
    >
      {shown && (
        <div className="grid h-[min(44rem,var(--dialog-room))] grid-cols-[11fr_10fr] grid-rows-[minmax(0,1fr)_auto] gap-x-8 gap-y-5">
          <StandingsTable competitionId={shown.record.id} local={shown.local} org={shown.org} />
          <BonusNights competitionId={shown.record.id} nights={shown.record.multipliers} onChanged={load} />
          <PriceList competition={shown.record} onChanged={load} />
        </div>
      )}
    </Dialog>
  );
};
