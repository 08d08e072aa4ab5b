/*
 * Shows the host a strip when the relay has ended, is offline or reports a picture problem, and
 * renders nothing otherwise. The status comes from a hook that asks on mount, asks again on two
 * events and also takes statuses that are pushed to it. An ended or offline relay outranks picture
 * problems. A picture notice shows in full, or in brief once the host has hidden one that covers
 * it; that record is cleared when a status without a picture problem arrives.
 */
import { TriangleAlert } from 'lucide-react';
import { type ReactNode, useEffect, useState } from 'react';
import { RELAY_ENDED_MESSAGE, type RelayHostStatus } from '../../../../lib/common/relay/host-status.ts';
import { Button } from '../../../ui/index.ts';
import { useHiddenNotice } from './hidden-notice.ts';
import { isCoveredBy, missingPictures, pictureNoticeText } from './picture-notice.ts';

const OFFLINE =
  "This computer has lost its connection to players' phones. Check its internet connection. If it is not back within 5 minutes, the game will end for players and they will need a new code.";

/** How the way to players' phones is doing; null until the core has said so. */
const useRelayStatus = () => {
  const [status, setStatus] = useState<RelayHostStatus | null>(null);

  useEffect(() => {
    // An answer can arrive after the component is gone; this flag makes it count for nothing.
    let open = true;
    const ask = () => {
      coreAPI.digital.getRelayStatus().then(
        (answer) => open && setStatus(answer),
        () => {},
      );
    };
    ask();
    // The first subscription brings the status itself. The other two only prompt a fresh question.
    // Each returns the function that ends it, which the cleanup calls.
    const stops = [
      coreAPI.digital.onRelayStatus(setStatus),
      coreAPI.digital.onActiveChanged(ask),
      coreAPI.players.onClaimServerInfo(ask),
    ];
    return () => {
      open = false;
      for (const stop of stops) stop();
    };
  }, []);

  return status;
};

const Strip = ({ children }: { children: ReactNode }) => (
  <div role="status" className="flex shrink-0 items-center gap-3 border-warning-ink border-b-2 bg-raised px-4 py-2.5">
    <TriangleAlert aria-hidden className="size-5 shrink-0 text-warning-ink" />
    {children}
  </div>
);

/**
 * Tells the host what cannot be seen from here: phones that are out of reach, or that lack a picture. It takes no room while
 * there is nothing to say.
 */
export const RelayStatusBanner = () => {
  const status = useRelayStatus();
  const [hidden, hide] = useHiddenNotice();
  const [asking, setAsking] = useState(false);
  // An unknown status does not count as well, or the hidden record would be wiped on mount, before
  // the first answer.
  const allWell = status !== null && !status.pictureProblem;

  useEffect(() => {
    if (allWell) hide(null);
  }, [allWell, hide]);

  // The early returns stand below the hooks, because React needs the same hooks in the same order
  // at each render.
  if (!status) return null;
  if (status.ended || status.offline) {
    return (
      <Strip>
        <p className="flex-1 font-semibold">{status.ended ? RELAY_ENDED_MESSAGE : OFFLINE}</p>
      </Strip>
    );
  }

  const notice = pictureNoticeText(status.pictureProblem);
  if (!notice) return null;
  const pictures = missingPictures(status.pictureProblem);
  const small = isCoveredBy(hidden, pictures);
  // A hidden notice about refused pictures alone disappears altogether. One with unsent pictures
  // shrinks to a short line instead, so that "Try again" stays within reach.
  if (small && !notice.canRetry) return null;

  const tryAgain = async () => {
    setAsking(true);
    // A failed request is swallowed so that the next line still runs; otherwise the button would
    // stay on "Sending…".
    await coreAPI.themes.resendPictures().catch(() => {});
    setAsking(false);
  };
  const shortText = notice.trying
    ? "Sending a picture to players' phones again…"
    : "A picture has not reached players' phones.";
  return (
    <Strip>
      <p className="flex-1 whitespace-pre-line text-small">{small ? shortText : notice.text}</p>
      {notice.canRetry && (
        <Button size="compact" disabled={asking || notice.trying} onClick={tryAgain}>
          {asking || notice.trying ? 'Sending…' : 'Try again'}
        </Button>
      )}
      <Button size="compact" look="quiet" onClick={() => hide(small ? null : pictures)}>
        {small ? 'Show' : 'Hide'}
      </Button>
    </Strip>
  );
};
