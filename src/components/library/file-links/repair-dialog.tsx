/*
 * Lists the proposed relinks, the old place above the new one, and takes a single answer for all
 * of them. It only passes the choice on: the parent applies or puts off the relinks, and closes
 * the dialog by setting pending to null.
 */
import type { HealedEntry } from '../../../../lib/common/library/repair.ts';
import { Button, Dialog, useLastValue } from '../../../ui/index.ts';
import { GrowingList } from '../growing-list.tsx';
import { foundPlace, oldPlace } from './file-report.ts';

/** Asks before any song is pointed at another file. */
export const RepairDialog = ({
  pending,
  repairing,
  onRepair,
  onPutOff,
}: {
  /** The dialog is open while there are any. */
  pending: readonly HealedEntry[] | null;
  /**
   * Locks the dialog and disables Not Now, so entries can't be put off while the same entries are
   * being relinked.
   */
  repairing: boolean;
  onRepair: () => void;
  /**
   * Closing the dialog counts as Not Now too, so the proposals are moved on instead of being lost.
   */
  onPutOff: () => void;
}) => {
  // Remembers the entries when pending turns null, so the rows and their count are still there to
  // draw while open is already false.
  const entries = useLastValue(pending);
  if (!entries) return null;
  const one = entries.length === 1;
  return (
    <Dialog
      open={pending !== null}
      onClose={onPutOff}
      locked={repairing}
      title="Repair Media File Links?"
      description={`${entries.length} media ${one ? 'file' : 'files'} in your library ${one ? 'appears' : 'appear'} to have been renamed or moved. These entries can be pointed at the matching files. Nothing has been changed yet.`}
      footer={
        <>
          <Button disabled={repairing} onClick={onPutOff}>
            Not Now
          </Button>
          <Button look="main" busy={repairing} onClick={onRepair}>
            {repairing ? 'Repairing…' : `Repair ${entries.length} ${one ? 'File' : 'Files'}`}
          </Button>
        </>
      }
    >
      <GrowingList
        rows={entries}
        className="wrap-anywhere flex select-text flex-col gap-3"
        rowClassName="rounded-control border border-line bg-ground px-4 py-3"
      >
        {(entry) => (
          <>
            <p className="font-semibold">{entry.title}</p>
            <p className="text-muted text-small line-through">{oldPlace(entry)}</p>
            <p className="text-good-ink text-small">{foundPlace(entry)}</p>
          </>
        )}
      </GrowingList>
    </Dialog>
  );
};
