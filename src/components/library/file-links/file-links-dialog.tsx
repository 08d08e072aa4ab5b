/*
 * Shows a file report as up to three lists and offers for each entry the answers that fit its
 * list. It changes nothing itself: a press hands the entry to a callback, and the parent passes
 * back a report in which the entry has moved or gone. A section therefore vanishes with its last
 * entry, and a closing line takes over when all three are empty.
 */
import type { ReactNode } from 'react';
import type { HealedEntry, RepairEntry } from '../../../../lib/common/library/repair.ts';
import { songPathText } from '../../../../lib/common/library/song.ts';
import { Button, Dialog } from '../../../ui/index.ts';
import { GrowingList } from '../growing-list.tsx';
import { entriesIn, type FileReport, foundPlace, needsAttention, oldPlace } from './file-report.ts';

/**
 * Generic over the entry, so that the relinked list keeps HealedEntry with the new name and folder
 * that its wording needs, while the other lists make do with RepairEntry. For an empty list the
 * length check gives false, which React draws as nothing. Rows go through GrowingList, so of 100
 * entries 40 are drawn at first.
 */
const Section = <Entry extends RepairEntry>({
  heading,
  text,
  entries,
  places,
  buttons,
}: {
  heading: ReactNode;
  text: string;
  entries: readonly Entry[];
  /**
   * May return paragraphs or plain text, since it is drawn inside a div; the missing list simply
   * passes oldPlace.
   */
  places: (entry: Entry) => ReactNode;
  buttons: (entry: Entry) => ReactNode;
}) =>
  entries.length > 0 && (
    <section>
      <h3 className="font-semibold text-lead">{heading}</h3>
      <p className="text-muted">{text}</p>
      <GrowingList
        rows={entries}
        className="mt-2 divide-y divide-line border-line border-y"
        rowClassName="flex flex-wrap items-center justify-end gap-x-4 gap-y-2 py-3"
      >
        {(entry) => (
          <>
            <div className="wrap-anywhere min-w-0 flex-1 basis-64 select-text">
              <p className="font-semibold">{entry.title}</p>
              <div className="text-muted text-small">{places(entry)}</div>
            </div>
            <div className="flex gap-2">{buttons(entry)}</div>
          </>
        )}
      </GrowingList>
    </section>
  );

/** Every song whose file link was mended, is in doubt, or leads nowhere. */
export const FileLinksDialog = ({
  report,
  open,
  onClose,
  onUseMatch,
  onSwap,
  onUndo,
  onSkip,
}: {
  /**
   * Also decides the title: once only relinked entries are left, it no longer speaks of files that
   * need attention.
   */
  report: FileReport;
  open: boolean;
  onClose: () => void;
  /**
   * Offered for close matches only, as it relies on the entry's suggestion.
   */
  onUseMatch: (entry: RepairEntry) => void;
  /**
   * Behind both Choose… and Swap…, so an entry in any of the lists can be pointed at a file of the
   * host's choice.
   */
  onSwap: (entry: RepairEntry) => void;
  /**
   * Needs the whole healed entry: its filename and folder are still the old ones, which are what
   * gets put back.
   */
  onUndo: (entry: HealedEntry) => void;
  /**
   * Only takes the entry off the report; the song's link stays as it was.
   */
  onSkip: (entry: RepairEntry) => void;
}) => {
  // systemic is carried over unchanged from the check through every answer, while the number in
  // its warning follows the missing list of the moment.
  const { relinked, confirm, missing, systemic, libraryPath } = report;
  // Shared by the relinked and the close-match sections. The missing section has a button of its
  // own, with another label but the same callback.
  const choose = (entry: RepairEntry) => (
    <Button size="compact" onClick={() => onSwap(entry)}>
      Choose…
    </Button>
  );
  return (
    <Dialog
      open={open}
      onClose={onClose}
      size="large"
      title={needsAttention(report) ? 'Media Files Need Attention' : 'Media File Links'}
      footer={<Button onClick={onClose}>Close</Button>}
    >
      <div className="flex flex-col gap-7">
        {systemic && (
          <div className="rounded-control border border-warning-ink px-4 py-3">
            <p className="font-semibold text-warning-ink">Your media library folder looks wrong</p>
            <p>
              {missing.length} entries can't be found at once, which usually means the folder moved or a drive isn't
              connected — not that the files were renamed. Check the library folder in Settings before relinking
              anything by hand.
            </p>
            {libraryPath && <p className="wrap-anywhere mt-1 select-text text-muted">Looking in: {libraryPath}</p>}
          </div>
        )}
        <Section
          heading={<span className="text-good-ink">Relinked ({relinked.length})</span>}
          text="These were found in your library under a new name and reconnected. Undo puts the old name back; Choose… points the entry at a different file."
          entries={relinked}
          places={(entry) => (
            <>
              <p className="line-through">{oldPlace(entry)}</p>
              <p>Now: {songPathText(entry.newFolder, entry.newFilename)}</p>
            </>
          )}
          buttons={(entry) => (
            <>
              <Button size="compact" onClick={() => onUndo(entry)}>
                Undo
              </Button>
              {choose(entry)}
            </>
          )}
        />
        <Section
          heading="Is this the same file?"
          text="A close match was found, but not close enough to relink on its own."
          entries={confirm}
          places={(entry) => (
            <>
              <p>Was: {oldPlace(entry)}</p>
              <p>Found: {foundPlace(entry)}</p>
            </>
          )}
          buttons={(entry) => (
            <>
              <Button size="compact" look="main" onClick={() => onUseMatch(entry)}>
                Use this file
              </Button>
              {choose(entry)}
              <Button size="compact" look="quiet" onClick={() => onSkip(entry)}>
                Skip
              </Button>
            </>
          )}
        />
        <Section
          heading="Not found in your library"
          text="Nothing close enough to match. Copy the file into your library, or point this entry at its new location."
          entries={missing}
          places={oldPlace}
          buttons={(entry) => (
            <Button size="compact" onClick={() => onSwap(entry)}>
              Swap…
            </Button>
          )}
        />
        {entriesIn(report) === 0 && <p>Every entry points at a file that exists.</p>}
      </div>
    </Dialog>
  );
};
