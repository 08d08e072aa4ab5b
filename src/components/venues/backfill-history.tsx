/*
 * Lets the host give old games a venue in two steps: a dry run that fills a dialog, then the
 * write. Both go through ask, which makes the same core call with a different preview flag and
 * reports failures itself. The preview state opens the dialog and holds the counts it shows;
 * closing the dialog sets it back to null and writes nothing.
 */
import { useState } from 'react';
import { counted } from '../../../lib/common/counted.ts';
import { errorMessage } from '../../../lib/common/error-message.ts';
import type { VenueBackfill } from '../../../lib/common/venues/answers.ts';
import { Button, Dialog, formatDisplayDate, toast, useLastValue, useOneAtATime } from '../../ui/index.ts';

/** So many games that several venues claim are named. */
const NAMED = 8;

/**
 * Names the first eight games only and sums up the rest: with nine games, eight are listed and the
 * last line reads "…and 1 more".
 */
const Ambiguous = ({ games }: { games: VenueBackfill['ambiguous'] }) => (
  <div className="rounded-control border border-warning-ink p-4">
    <p className="font-semibold">
      {counted(games.length, 'game matches', 'games match')} more than one venue and will be left alone.
    </p>
    <p className="mt-1 text-pretty text-muted text-small">
      These venues share a night, so the app won't guess between them. Games played since version 8 are never affected.
      If you need these older games given a venue, contact support.
    </p>
    <ul className="mt-2 text-small">
      {games.slice(0, NAMED).map(({ id, datetime, venues }) => (
        <li key={id}>
          {formatDisplayDate(datetime)} — {venues.join(' or ')}
        </li>
      ))}
      {games.length > NAMED && <li>…and {games.length - NAMED} more</li>}
    </ul>
  </div>
);

/**
 * The three groups add up to the total: of 11 games, 1 may match one venue, 9 several and 1 none.
 * A group without games gets no paragraph, except that zero matches is spelled out with advice.
 */
const Preview = ({ total, byVenue, matched, ambiguous, unmatched }: VenueBackfill) => (
  <div className="flex select-text flex-col gap-4">
    <p>
      {counted(total, 'game has', 'games have')} no venue recorded. Matching each against your venues by day, time and
      active dates:
    </p>
    {byVenue.length > 0 && (
      <ul className="flex flex-col">
        {byVenue.map(({ name, count }) => (
          <li key={name} className="flex justify-between gap-4 border-line border-b py-1.5">
            <span className="min-w-0 truncate font-semibold">{name}</span>
            <span className="shrink-0 tabular-nums">{counted(count, 'game')}</span>
          </li>
        ))}
      </ul>
    )}
    {matched === 0 && (
      <p className="text-pretty">
        None of them match a venue. Older games are matched on the night they <em>started</em>, so add a venue for that
        night if they belong to one.
      </p>
    )}
    {ambiguous.length > 0 && <Ambiguous games={ambiguous} />}
    {unmatched > 0 && (
      <p className="text-pretty">
        {counted(unmatched, 'game matches', 'games match')} no venue at all and will be left alone — games from a
        one-off gig, or one that started outside every venue's hours.
      </p>
    )}
    <p className="text-pretty text-muted text-small">
      Games that already have a venue are never touched, so this is safe to run again after adjusting a venue.
    </p>
  </div>
);

/** Gives old games a venue: first the host sees which, then it is written. */
export const BackfillHistory = ({ disabled }: { disabled: boolean }) => {
  const [preview, setPreview] = useState<VenueBackfill | null>(null);
  // Shared by the dry run and the write. The outer button shows it only while no preview is open,
  // the Update button inside the dialog for the write.
  const [busy, setBusy] = useState(false);
  // The dialog's content and button label read shown, while its open flag reads preview, so the
  // two are not tied to the same moment when preview becomes null.
  const shown = useLastValue(preview);

  // Gives the successful answer, or undefined after the failure has already been put in a toast.
  // Callers need only stop on undefined and must not report it again.
  const ask = async (write: boolean, failure: string): Promise<VenueBackfill | undefined> => {
    setBusy(true);
    // A rejection becomes an ordinary refusal, so busy is always cleared on the next line and both
    // kinds of failure share one path.
    const answer = await coreAPI.venues
      .backfillHistory({ preview: !write })
      .catch((error) => ({ success: false as const, error: errorMessage(error) }));
    setBusy(false);
    if (answer.success) return answer;
    toast({ title: failure, description: answer.error, variant: 'destructive' });
  };

  const look = useOneAtATime(async () => {
    const found = await ask(false, 'Could not check history');
    // A total of 0 opens no dialog, as there is nothing to confirm. The second branch tells that
    // case from undefined, where ask has already spoken.
    if (found?.total) setPreview(found);
    else if (found) {
      toast({
        title: 'Nothing to backfill',
        description: 'Every game in your history already has a venue recorded.',
      });
    }
  });

  const write = useOneAtATime(async () => {
    const done = await ask(true, 'Backfill failed');
    // After a failure the preview stays open, so the host can try again from the same dialog.
    if (!done) return;
    setPreview(null);
    // Counted from the write's own answer, not from the preview: 9 ambiguous and 1 unmatched give
    // "10 left as they were."
    const left = done.ambiguous.length + done.unmatched;
    toast({
      title: `${counted(done.matched, 'game')} updated`,
      description: left > 0 && `${left} left as they were.`,
    });
  });

  return (
    <>
      <Button disabled={disabled} busy={busy && !preview} onClick={look}>
        Backfill History
      </Button>
      <Dialog
        open={preview !== null}
        onClose={() => setPreview(null)}
        title="Backfill history"
        footer={
          <>
            <Button onClick={() => setPreview(null)}>Cancel</Button>
            <Button look="main" busy={busy} disabled={!shown?.matched} onClick={write}>
              {busy ? 'Updating…' : `Update ${counted(shown?.matched ?? 0, 'game')}`}
            </Button>
          </>
        }
      >
        {shown && <Preview {...shown} />}
      </Dialog>
    </>
  );
};
