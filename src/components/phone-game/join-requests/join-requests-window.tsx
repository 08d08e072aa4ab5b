/*
 * Switches one window between the requests that wait for an answer and the players already
 * accepted. A single usePlayers call supplies the lists, the counts and the actions, which are
 * handed down to whichever view is showing. While the host manages players, the button back
 * carries the number of pending requests, so new ones are still noticed.
 */
import { ArrowLeft, Users } from 'lucide-react';
import { useState } from 'react';
import { Badge, Button, Tooltip } from '../../../ui/index.ts';
import { RelayStatusBanner } from '../relay-banner/relay-status-banner.tsx';
import { ManagePlayers } from './manage-players.tsx';
import { PendingRequests } from './pending-requests.tsx';
import { usePlayers } from './use-players.ts';

/** The host's window for the people at the door, and for those who are in. */
export const JoinRequestsWindow = () => {
  // Called here and not in the two views, since switching unmounts one of them; what the hook
  // holds outlives the switch, and the header's counts come from the same source as the lists.
  const { pending, stats, accepted, busyPlayer, answer, changeCards, remove } = usePlayers();
  // Kept only while the window is mounted, so it opens on the requests each time.
  const [managing, setManaging] = useState(false);
  return (
    <div className="@container flex h-full flex-col">
      <RelayStatusBanner />
      <header className="flex min-h-16 shrink-0 flex-wrap items-center justify-between gap-x-4 gap-y-1 border-line border-b px-4 py-2">
        {managing ? (
          <Button size="compact" icon={ArrowLeft} onClick={() => setManaging(false)}>
            Join Requests
            {pending.length > 0 && <Badge tone="warning">{pending.length}</Badge>}
          </Button>
        ) : (
          <h1 className="font-display text-heading">Join Requests</h1>
        )}
        <p className="flex flex-wrap gap-x-4 text-muted text-small tabular-nums @max-xl:order-last @max-xl:w-full @min-xl:ml-auto">
          <span>Accepted: {stats.accepted}</span>
          <span>Denied: {stats.denied}</span>
          <span>Cards issued: {stats.totalCards}</span>
        </p>
        {!managing && (
          <Tooltip text="Manage players who have joined" side="bottom">
            <Button size="compact" icon={Users} onClick={() => setManaging(true)}>
              Manage
            </Button>
          </Tooltip>
        )}
      </header>
      <main
        tabIndex={-1}
        // Where one player just fits, a message may lie over the list.
        className="mb-(--message-line) min-h-0 flex-1 overflow-y-auto border-line border-b px-4 outline-none [@media(max-height:18rem)]:mb-0"
      >
        {managing ? (
          <ManagePlayers players={accepted} busyPlayer={busyPlayer} onChangeCards={changeCards} onRemove={remove} />
        ) : (
          <PendingRequests players={pending} onAnswer={answer} />
        )}
      </main>
    </div>
  );
};
