import { type MouseEvent, Suspense, useEffect, useLayoutEffect, useState } from 'react';
import { Outlet, useLocation, useNavigate } from 'react-router';
import { ConfirmDialog } from '../../ui/index.ts';
import { RelayStatusBanner } from '../phone-game/relay-banner/relay-status-banner.tsx';
import { playEngine } from '../play/play-engine.ts';
import { UpdateNotifier } from '../updates/update-notifier.ts';
import { followEntry } from './follow-entry.ts';
import { ScreenBoundary } from './screen-boundary.tsx';
import { Sidebar } from './sidebar.tsx';
import { initTheme } from './ui-theme-store.ts';

/** The frame of the console: the sidebar and beside it the current screen. */
export const ConsoleLayout = () => {
  const { pathname } = useLocation();
  const navigate = useNavigate();
  const [collapsed, setCollapsed] = useState(false);
  const [playersShown, setPlayersShown] = useState(false);
  const [leaveTarget, setLeaveTarget] = useState<string | null>(null);

  useLayoutEffect(initTheme, []);

  useEffect(() => {
    coreAPI.players.isEnabled().then(setPlayersShown, () => setPlayersShown(false));
  }, []);

  const follow = (event: MouseEvent, target: string) => {
    const outcome = followEntry(target, pathname, playEngine.isGameStarted);
    if (outcome !== 'go') event.preventDefault();
    if (outcome === 'ask') setLeaveTarget(target);
  };

  return (
    <div className="flex h-full overflow-hidden">
      <Sidebar collapsed={collapsed} onCollapse={setCollapsed} playersShown={playersShown} onFollow={follow} />
      <div className="flex min-w-0 flex-1 flex-col">
        <RelayStatusBanner />
        <div className="min-h-0 flex-1">
          <Suspense>
            <ScreenBoundary key={pathname}>
              <Outlet />
            </ScreenBoundary>
          </Suspense>
        </div>
      </div>
      <UpdateNotifier />
      <ConfirmDialog
        open={leaveTarget !== null}
        title="Leave the game?"
        text="A game is running. Leaving Play Game stops the current song — you'll need to advance to the next song when you come back. Stop the game first if you're done."
        confirm="Leave anyway"
        cancel="Stay"
        destructive
        onCancel={() => setLeaveTarget(null)}
        onConfirm={() => {
          setLeaveTarget(null);
          if (leaveTarget) navigate(leaveTarget);
        }}
      />
    </div>
  );
};
