/*
 * Lets the host write a notification for the players of one venue or of all of them.
 * useNotification holds the message, the venue, the reach and the state of sending; the components
 * here turn that state into texts and pass presses and edits back to it. A notification that may
 * already have gone is pending: it locks the form, shows a banner, and leaves the host to send it
 * again as a check or to discard it. The list of venues is the only data the dialog reads for
 * itself.
 */
import { useEffect, useState } from 'react';
import { counted } from '../../../lib/common/counted.ts';
import { LONGEST_MESSAGE } from '../../../lib/common/sync/broadcast.ts';
import type { Venue } from '../../../lib/common/venues/venue.ts';
import { venueLabel } from '../../../lib/common/venues/venue-texts.ts';
import { Button, Dialog, Field, formatDisplayTime, Select, TextArea, TextButton } from '../../ui/index.ts';
import { type Reach, useNotification } from './use-notification.ts';

/** The last notification may have gone out: it can be asked after, or given up for another one. */
const PendingBanner = ({ onDiscard }: { onDiscard: () => void }) => {
  // Discarding takes two presses on the same button: the first only swaps its text for the
  // warning, the second calls onDiscard. The answer is forgotten when the banner unmounts.
  const [sure, setSure] = useState(false);
  return (
    <div role="status" className="rounded-control border border-warning-ink p-4">
      <p className="text-pretty">
        Your last notification may already have gone. Press Send to check: if it went, it will not be sent again.
      </p>
      <TextButton className="mt-1 text-left" onClick={() => (sure ? onDiscard() : setSure(true))}>
        {sure
          ? 'Discard it anyway? If it did go, a new one will be a second notification.'
          : 'Write a different message instead'}
      </TextButton>
    </div>
  );
};

/**
 * An error takes the place of both lines, even if a reach is present. With neither an error nor a
 * reach, the box says that players are still being counted.
 */
const ReachBox = ({ reach, error, venue }: { reach: Reach | null; error: string | null; venue: string | null }) => {
  // Empty when no venue is chosen, which lets the sentence for a positive count fall back to
  // "across all your venues", while the one for no players simply names no place.
  const at = venue === null ? '' : ` at ${venue}`;
  const who = () => {
    if (!reach) return 'Counting players…';
    if (reach.recipients > 0) {
      return `Will reach ${counted(reach.recipients, 'player')}${at || ' across all your venues'}.`;
    }
    return `No players${at} have turned on notifications from your business yet. Players turn them on from their Player Pass.`;
  };
  // With 2 left of a limit of 3 this reads "2 of 3 notifications left today." With none left it
  // reads "You have sent 3 today.", and the time of the next one follows only if resetsAt is set.
  const left = ({ remainingToday, limit, resetsAt }: Reach) => {
    if (remainingToday > 0) return `${remainingToday} of ${limit} notifications left today.`;
    const next = resetsAt ? ` The next is available after ${formatDisplayTime(resetsAt)}.` : '';
    return `You have sent ${limit} today.${next}`;
  };
  return (
    <div role="status" className="min-h-20 rounded-control bg-raised px-4 py-3">
      {error ? (
        <p className="text-warning-ink">{error}</p>
      ) : (
        <>
          <p className="text-pretty">{who()}</p>
          {reach && (
            <p className={reach.remainingToday > 0 ? 'text-muted text-small' : 'text-small text-warning-ink'}>
              {left(reach)}
            </p>
          )}
        </>
      )}
    </div>
  );
};

/**
 * The order of the cases matters. Sending outranks everything, and pending comes before the count,
 * because a repeated press then checks on the earlier message instead of announcing a new one. For
 * a new message to 12 players, the confirming label is "Yes, send to 12 now".
 */
const buttonLabel = ({
  pending,
  reach,
  confirming,
  sending,
}: Pick<ReturnType<typeof useNotification>, 'pending' | 'reach' | 'confirming' | 'sending'>): string => {
  if (sending) return 'Sending…';
  if (pending) return confirming ? 'Yes, check and send' : 'Send again to check';
  const recipients = reach?.recipients ?? 0;
  if (confirming) return `Yes, send to ${recipients} now`;
  return recipients > 0 ? `Send to ${counted(recipients, 'player')}` : 'Send';
};

export const NotificationDialog = ({ open, onClose }: { open: boolean; onClose: () => void }) => {
  const [venues, setVenues] = useState<readonly Venue[]>([]);
  const notification = useNotification(open, onClose);
  const { venueId, body, pending, reach, reachError, sending } = notification;

  useEffect(() => {
    // The venues are read again at each opening. A failed read isn't reported: the list is
    // emptied, and "All venues" can still be chosen.
    if (open) coreAPI.venues.list().then(setVenues, () => setVenues([]));
  }, [open]);

  // Undefined while the venues load, or when the chosen one is no longer among them. The reach
  // text then says "that venue", and the select gets an extra option so that its value still has a
  // label.
  const venue = venues.find(({ id }) => id === venueId);
  const venueText = venue ? venueLabel(venue, venues) : 'that venue';
  // A pending message must stay as it was sent, so venue and text can't be changed until it is
  // settled or discarded.
  const fixed = pending !== null || sending;
  // A new message needs some text, at least one recipient and something left of today's limit, so
  // a reach that is still null keeps the button disabled. A pending one needs only its text: with
  // 0 notifications left it can still be checked.
  const canSend = body.trim() !== '' && (pending || (reach && reach.recipients > 0 && reach.remainingToday > 0));
  return (
    <Dialog
      open={open}
      onClose={onClose}
      locked={sending}
      size="wide"
      title="Send a Notification"
      footer={
        <>
          <Button disabled={sending} onClick={onClose}>
            Cancel
          </Button>
          <Button look="main" busy={sending} disabled={!canSend} onClick={notification.press}>
            {buttonLabel(notification)}
          </Button>
        </>
      }
    >
      <div className="flex flex-col gap-4">
        {pending && <PendingBanner onDiscard={notification.discard} />}
        <Field label="Send to players from">
          <Select
            value={venueId}
            disabled={fixed}
            options={[
              { value: '', label: 'All venues' },
              ...venues.map((place) => ({ value: place.id, label: venueLabel(place, venues) })),
              ...(venueId && !venue ? [{ value: venueId, label: 'Deleted venue' }] : []),
            ]}
            onChange={notification.chooseVenue}
          />
        </Field>
        {reach?.title && (
          <p className="-mt-2 text-muted text-small">
            Sent as {reach.title}
            {reach.titleIsFallback && ' (rename your business on the Organisation card in Profile to show it here)'}
          </p>
        )}
        <Field
          label="Message"
          hint={<span className="block text-right tabular-nums">{`${body.length}/${LONGEST_MESSAGE}`}</span>}
        >
          <TextArea
            rows={3}
            maxLength={LONGEST_MESSAGE}
            disabled={fixed}
            placeholder="e.g. Music Bingo is on tonight from 7pm. See you there!"
            value={body}
            onChange={notification.write}
          />
        </Field>
        <ReachBox reach={reach} error={reachError} venue={venueId ? venueText : null} />
        <p className="text-pretty text-muted text-small">
          Only players who turned on notifications and ticked “Send me notifications” for your business receive this.
          The limit is shared by every computer your business uses.
        </p>
      </div>
    </Dialog>
  );
};
