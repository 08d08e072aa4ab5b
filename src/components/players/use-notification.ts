/*
 * Holds the state of the notification dialog and takes a message from preview through confirmation
 * to sending. Choosing a venue asks the core for a preview, which gives the reach; the first press
 * confirms against a fresh one, and the second sends. A request is stored before it goes out and
 * cleared once its outcome is certain. If the outcome stays unknown, the same request is kept as
 * `pending` and replaces what the fields hold at the next send.
 */
import { useCallback, useEffect, useRef, useState } from 'react';
import { counted } from '../../../lib/common/counted.ts';
import type { BroadcastAnswer, BroadcastReach, BroadcastRefused } from '../../../lib/common/sync/broadcast.ts';
import { formatDisplayTime, toast, useOneAtATime } from '../../ui/index.ts';
import { type PendingNotification, readPending, storePending } from './pending-notification.ts';

/** Whom a notification would reach, with a value for what the server left out. */
export type Reach = Required<Omit<BroadcastReach, 'duplicate'>>;

/**
 * A missing `remainingToday` becomes 0, which keeps `press` from going on to the confirmation.
 */
const reachOf = ({ recipients, remainingToday, limit, resetsAt, title, titleIsFallback }: BroadcastReach): Reach => ({
  recipients: recipients ?? 0,
  remainingToday: remainingToday ?? 0,
  limit: limit ?? 2,
  resetsAt: resetsAt ?? null,
  title: title ?? '',
  titleIsFallback: titleIsFallback === true,
});

const tellSent = ({ recipients, remainingToday = 0, duplicate }: BroadcastReach) => {
  const players = counted(recipients, 'player');
  toast(
    duplicate
      ? {
          title: `Already sent to ${players}`,
          description: 'The earlier attempt had gone through, so nothing was sent twice.',
        }
      : {
          title: `Sent to ${players}`,
          description: `${counted(remainingToday, 'more notification', 'more notifications')} available today.`,
        },
  );
};

/**
 * The time is told only when the limit was the reason and its end is known; otherwise the error
 * text of the answer is shown.
 */
const tellRefused = ({ code, resetsAt, error }: BroadcastRefused) =>
  toast({
    title: 'Notification not sent',
    description:
      code === 'broadcast-limit' && resetsAt ? `You can send another after ${formatDisplayTime(resetsAt)}.` : error,
    variant: 'destructive',
  });

/** The state of the dialog. It sends at the second press, after the host has seen how many it reaches. */
export const useNotification = (open: boolean, onSent: () => void) => {
  const [venueId, setVenueId] = useState('');
  const [body, setBody] = useState('');
  const [pending, setPending] = useState<PendingNotification | null>(null);
  const [reach, setReach] = useState<Reach | null>(null);
  const [reachError, setReachError] = useState<string | null>(null);
  const [confirming, setConfirming] = useState(false);
  const [sending, setSending] = useState(false);
  // Numbers the previews. A ref, as it must be current inside calls already under way and nothing
  // drawn depends on it.
  const asked = useRef(0);

  /** Null also when the host has gone on to another venue meanwhile. */
  const preview = useCallback(async (venue: string): Promise<Reach | null> => {
    asked.current += 1;
    const turn = asked.current;
    setReach(null);
    setReachError(null);
    const unreachable = { success: false, error: 'Could not reach the server' } as const;
    const answer: BroadcastAnswer = await coreAPI.players
      .pushBroadcast({ preview: true, venueId: venue || null })
      .catch(() => unreachable);
    // Answers may arrive out of order. If one venue is asked as turn 1 and another as turn 2, the
    // answer to turn 1 finds 2 here and is dropped, so its count never shows beside the other
    // venue.
    if (turn !== asked.current) return null;
    if (!answer.success) {
      setReachError(answer.error || unreachable.error);
      return null;
    }
    const found = reachOf(answer);
    setReach(found);
    return found;
  }, []);

  const chooseVenue = useCallback(
    (venue: string) => {
      setVenueId(venue);
      setConfirming(false);
      preview(venue);
    },
    [preview],
  );

  // Each opening starts from the stored request, or from empty fields if there is none.
  // `chooseVenue` keeps its identity between renders, so this runs when `open` changes and does
  // not wipe what is being typed.
  useEffect(() => {
    if (!open) return;
    const stored = readPending();
    setPending(stored);
    setBody(stored?.body ?? '');
    chooseVenue(stored?.venueId ?? '');
  }, [open, chooseVenue]);

  const send = async () => {
    // An outstanding request is reused whole, with its id and text, so that a repeat can be
    // recognised. Only a new one takes the trimmed body and a fresh id.
    const request = pending ?? {
      requestId: crypto.randomUUID(),
      venueId,
      body: body.trim(),
      at: new Date().toISOString(),
    };
    // Stored before the call, so a request cut off by a closing app is still found at the next
    // opening.
    storePending(request);
    setSending(true);
    const answer: BroadcastAnswer = await coreAPI.players
      .pushBroadcast({ venueId: request.venueId || null, body: request.body, requestId: request.requestId })
      .catch(() => ({ success: false, uncertain: true, error: 'The app could not reach the server' }));
    setSending(false);
    setConfirming(false);
    // A rejected call counts as uncertain too, since the request may have arrived even though no
    // answer came back.
    if (!answer.success && answer.uncertain) {
      setPending(request);
      toast({
        title: 'Could not confirm it was sent',
        description: 'It may already have gone. Press Send again to check. It will not be sent twice.',
        variant: 'destructive',
      });
      return;
    }
    storePending(null);
    setPending(null);
    if (answer.success) {
      tellSent(answer);
      onSent();
    } else {
      tellRefused(answer);
      // After a refusal the dialog is not told to close, and the numbers it shows are read again.
      preview(request.venueId);
    }
  };

  const press = useOneAtATime(async () => {
    if (confirming) return send();
    const now = pending ?? (await preview(venueId));
    // A pending request has a `requestId` and needs no preview. A new one needs both numbers above
    // 0: 2 recipients with 1 left today goes on, 2 with 0 left does not.
    if (now && ('requestId' in now || (now.recipients > 0 && now.remainingToday > 0))) setConfirming(true);
  });

  return {
    venueId,
    chooseVenue,
    body,
    write: (text: string) => {
      setBody(text);
      setConfirming(false);
    },
    pending,
    // Gives up the outstanding request, so the next send gets a new id. The text stays, and the
    // reach is read again for the chosen venue.
    discard: () => {
      storePending(null);
      setPending(null);
      chooseVenue(venueId);
    },
    reach,
    reachError,
    confirming,
    sending,
    press,
  };
};
