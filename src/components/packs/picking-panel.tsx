/*
 * Lets the host mark playlists until the allowed number is reached, then asks once more before the
 * choice is stored. The panel holds the marked slugs, whether the dialog is open and whether a
 * save is running; the dialog is driven wholly by these. Each press sends the slugs through pick,
 * they become names only for the dialog, and they are cleared only after onSelect has resolved to
 * true.
 */
import clsx from 'clsx';
import { Check } from 'lucide-react';
import { useRef, useState } from 'react';
import type { PackPlaylist } from '../../../lib/common/packs/pack.ts';
import { Button, Dialog, useLastValue } from '../../ui/index.ts';
import { confirmText, pick } from './pack-state.ts';
import { PackTiles, PlaylistWords } from './pack-tile.tsx';

const ConfirmSelection = ({
  names,
  confirming,
  onConfirm,
  onClose,
}: {
  /** Open exactly while there are some. */
  names: readonly string[] | null;
  /**
   * While the save runs this locks the dialog, disables Go Back and marks the Confirm button as
   * busy.
   */
  confirming: boolean;
  onConfirm: () => void;
  onClose: () => void;
}) => {
  // The dialog is told to focus Go Back first, so the button that makes the choice final is not
  // the one that starts with the focus.
  const goBack = useRef<HTMLButtonElement>(null);
  // The empty list stands in when there is no value to show, so the count and the list below need
  // no null check.
  const shown = useLastValue(names) ?? [];
  return (
    <Dialog
      open={names !== null}
      onClose={onClose}
      locked={confirming}
      role="alertdialog"
      size="small"
      title="Confirm your playlists?"
      description={confirmText(shown.length)}
      focusFirst={goBack}
      footer={
        <>
          <Button ref={goBack} disabled={confirming} onClick={onClose}>
            Go Back
          </Button>
          <Button look="main" busy={confirming} onClick={onConfirm}>
            {confirming ? 'Saving…' : 'Confirm'}
          </Button>
        </>
      }
    >
      <ul>
        {shown.map((name) => (
          <li key={name} className="wrap-anywhere font-semibold">
            • {name}
          </li>
        ))}
      </ul>
    </Dialog>
  );
};

/** Where the host chooses playlists, once and for good. */
export const PickingPanel = ({
  heading,
  remaining,
  picksLeft,
  onSelect,
  onSelected,
}: {
  heading: string;
  remaining: readonly PackPlaylist[];
  /**
   * Both the limit and the exact number needed: with 3, a fourth tile cannot be added, and two
   * chosen tiles still leave Confirm Selection disabled.
   */
  picksLeft: number;
  /** Whether the choice is stored. */
  onSelect: (slugs: readonly string[]) => Promise<boolean>;
  onSelected: () => void;
}) => {
  const [chosen, setChosen] = useState<readonly string[]>([]);
  const [confirmOpen, setConfirmOpen] = useState(false);
  const [confirming, setConfirming] = useState(false);
  // The slug itself is shown if the playlist is no longer among the remaining ones.
  const nameOf = (slug: string) => remaining.find((playlist) => playlist.slug === slug)?.name ?? slug;

  // When onSelect resolves to false, the dialog stays open and the choice is kept, so the host can
  // confirm again or go back. On true the dialog closes, the choice is emptied and the parent is
  // told last.
  const confirm = async () => {
    setConfirming(true);
    const stored = await onSelect(chosen);
    // This comes before the check of the outcome, because a choice that was not stored must unlock
    // the dialog too.
    setConfirming(false);
    if (!stored) return;
    setConfirmOpen(false);
    setChosen([]);
    onSelected();
  };

  return (
    <section className="flex flex-col gap-4">
      <div>
        <h2 className="font-display text-heading">{heading}</h2>
        <p className="text-muted">
          Choose carefully — once confirmed your selection is final and can't be swapped later.
        </p>
      </div>
      <PackTiles>
        {remaining.map((playlist) => {
          // A chosen tile stays enabled at the limit: with picksLeft at 2 and two chosen, only the
          // other tiles are disabled.
          const isChosen = chosen.includes(playlist.slug);
          return (
            <li key={playlist.slug} className="flex">
              <button
                type="button"
                aria-pressed={isChosen}
                disabled={!isChosen && chosen.length >= picksLeft}
                onClick={() => setChosen(pick(chosen, playlist.slug, picksLeft))}
                className="flex w-full items-start gap-3 rounded-card border border-line bg-surface p-4 text-left transition-colors duration-100 hover:border-edge hover:bg-raised disabled:pointer-events-none disabled:opacity-45 aria-pressed:border-accent-edge aria-pressed:bg-raised"
              >
                <PlaylistWords playlist={playlist} />
                <span
                  className={clsx(
                    'flex size-6 shrink-0 items-center justify-center rounded-small border',
                    isChosen ? 'border-accent-edge bg-accent text-on-accent' : 'border-edge',
                  )}
                >
                  {isChosen && <Check aria-hidden className="size-5" strokeWidth={3} />}
                </span>
              </button>
            </li>
          );
        })}
      </PackTiles>
      <div className="sticky bottom-0 flex items-center justify-between gap-4 border-line border-t bg-ground py-4">
        <p role="status" className="font-semibold">
          {chosen.length} of {picksLeft} chosen
        </p>
        <Button look="main" disabled={chosen.length !== picksLeft} onClick={() => setConfirmOpen(true)}>
          Confirm Selection
        </Button>
      </div>
      <ConfirmSelection
        names={confirmOpen ? chosen.map(nameOf) : null}
        confirming={confirming}
        onConfirm={confirm}
        onClose={() => setConfirmOpen(false)}
      />
    </section>
  );
};
