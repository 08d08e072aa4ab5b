/*
 * Shows which songs a deletion left in the library, in up to three groups: still queued, used in a
 * playlist, or failed. `blockedGroups` does the sorting and `deleteTitle` the heading, so this
 * code only words and draws them. The dialog is open as long as its owner passes a report, and
 * `onClose` has to set that back to null.
 */
import type { ReactNode } from 'react';
import type { KeptSong } from '../../../lib/common/library/delete-songs.ts';
import { Button, Dialog, useLastValue } from '../../ui/index.ts';
import { blockedGroups, type DeleteReport, deleteTitle } from './delete-summary.ts';
import { GrowingList } from './growing-list.tsx';

/**
 * Generic so that the render function in `children` gets the exact kind of song: kept songs carry
 * playlists, failed ones an error. An empty group gives false, so its heading and help text are
 * not drawn either.
 */
const Group = <Blocked extends { readonly id: string }>({
  heading,
  songs,
  text,
  children,
}: {
  heading: ReactNode;
  songs: readonly Blocked[];
  text?: ReactNode;
  children: (song: Blocked) => ReactNode;
}) =>
  songs.length > 0 && (
    <section>
      <h3 className="font-semibold text-lead">{heading}</h3>
      {text}
      <GrowingList rows={songs} className="wrap-anywhere mt-2 flex select-text flex-col gap-1.5">
        {children}
      </GrowingList>
    </section>
  );

/**
 * A null or empty artist leaves the title alone, without a dangling dash.
 */
const wording = ({ title, artist }: KeptSong) => (artist ? `${title} — ${artist}` : title);

/**
 * Empty playlist names are dropped before joining, so ['', 'Friday'] gives "Friday". When none is
 * left the result is '', which the callers test to leave out the "in …" wording.
 */
const namesOf = ({ playlists }: KeptSong) => playlists.filter(Boolean).join(', ');

const queueHelp = (
  <div className="text-muted">
    <p>
      These songs are still in the queue on the Play Game page. Clear the queue there, then delete them here. Any of
      these does it:
    </p>
    <ul className="mt-1 list-disc pl-6">
      <li>
        If a game is running, press <strong className="text-ink">Stop Game</strong>.
      </li>
      <li>
        If a queue from an earlier session is still loaded, open Play Game and choose{' '}
        <strong className="text-ink">Start Fresh</strong> instead of Resume.
      </li>
      <li>Or load a different playlist, which replaces the queue.</li>
    </ul>
  </div>
);

/** What a deletion left in the library, and why. */
export const DeleteReportDialog = ({
  report: current,
  onClose,
}: {
  report: DeleteReport | null;
  onClose: () => void;
}) => {
  // Once the owner passes null, the last report is still drawn while `open` is already false, so
  // the dialog doesn't lose its content as it closes. Null here means that there has been no
  // report yet.
  const report = useLastValue(current);
  if (!report) return null;
  const { queued, inPlaylists, failed } = blockedGroups(report);
  return (
    <Dialog
      open={current !== null}
      onClose={onClose}
      title={deleteTitle(report)}
      footer={
        <Button look="main" onClick={onClose}>
          Close
        </Button>
      }
    >
      <div className="flex flex-col gap-6">
        <Group heading={`Loaded in the current game (${queued.length})`} songs={queued} text={queueHelp}>
          {(song) => (
            <>
              {wording(song)}
              {namesOf(song) && <span className="text-muted"> — also in {namesOf(song)}</span>}
            </>
          )}
        </Group>
        <Group
          heading={`Used in a playlist (${inPlaylists.length})`}
          songs={inPlaylists}
          text={
            <p className="text-muted">
              Remove them from the playlist first, or deleting here would take them out of it without asking.
            </p>
          }
        >
          {(song) => (namesOf(song) ? `${wording(song)} — in ${namesOf(song)}` : wording(song))}
        </Group>
        <Group heading={<span className="text-danger-ink">Failed to delete ({failed.length})</span>} songs={failed}>
          {({ title, error }) => (
            <>
              {title} <span className="text-muted">— {error}</span>
            </>
          )}
        </Group>
        {report.missing > 0 && <p>{report.missing} selected file(s) had already been removed.</p>}
      </div>
    </Dialog>
  );
};
