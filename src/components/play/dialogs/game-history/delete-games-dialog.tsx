/*
 * Asks the host to confirm before recorded games are deleted, and spells out what goes with them.
 * The caller passes a `PendingDeletion` with the counts already fetched, and null to close the
 * dialog. Nothing is deleted here: confirming only hands the ids back through `onConfirm`.
 */
import type { GameDeletionCounts } from '../../../../../lib/common/game/game-history.ts';
import { ConfirmDialog, useLastValue } from '../../../../ui/index.ts';
import { lostRecords } from './history-games.ts';

/**
 * The counts must have been taken for exactly these ids, since the host agrees to the one and the
 * other is deleted.
 */
export interface PendingDeletion {
  readonly ids: readonly string[];
  readonly counts: GameDeletionCounts;
}

const Consequences = ({ ids, counts }: PendingDeletion) => {
  const one = ids.length === 1;
  // Counts of zero give no line, so with no records attached the whole warning about players drops
  // out.
  const records = lostRecords(counts);
  return (
    <div className="flex flex-col gap-3">
      <p>{one ? 'It' : 'They'} will be removed from Game History, Home and your exports. This cannot be undone.</p>
      {counts.includesCurrent && (
        <p className="font-semibold text-warning-ink">
          {one ? 'This is' : 'One of these is'} the game in progress. Deleting it ends that game.
        </p>
      )}
      {records.length > 0 && (
        <>
          <p>Player records are attached. Deleting will also delete:</p>
          <ul className="list-disc pl-6">
            {records.map((line) => (
              <li key={line}>{line}</li>
            ))}
          </ul>
          <p>
            Those games and wins will stop counting towards competitions and badges, here and on players' Player Pass
            pages.
          </p>
        </>
      )}
    </div>
  );
};

/** Says what a deletion takes along before it happens. */
export const DeleteGamesDialog = ({
  deletion,
  onConfirm,
  onCancel,
}: {
  deletion: PendingDeletion | null;
  onConfirm: (ids: readonly string[]) => void;
  onCancel: () => void;
}) => {
  // Keeps the last deletion once the prop is null again, so the text doesn't vanish while the
  // dialog closes.
  const shown = useLastValue(deletion);
  // Nothing has been asked yet, so there is no text to show.
  if (!shown) return null;
  const { ids, counts } = shown;
  return (
    <ConfirmDialog
      open={deletion !== null}
      title={ids.length === 1 ? 'Delete this game?' : `Delete these ${ids.length} games?`}
      text={<Consequences {...shown} />}
      confirm={lostRecords(counts).length > 0 ? 'Delete anyway' : 'Delete'}
      destructive
      onConfirm={() => onConfirm(ids)}
      onCancel={onCancel}
    />
  );
};
