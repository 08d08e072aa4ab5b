import { type MouseEvent, Suspense, useEffect, useLayoutEffect, useState } from 'react';
import { Outlet, useLocation, useNavigate } from 'react-router';
import { useStore } from 'zustand';
import { ConfirmDialog, useLastValue, useNarrow } from '../../ui/index.ts';
import { RelayStatusBanner } from '../phone-game/relay-banner/relay-status-banner.tsx';
import { playEngine } from '../play/play-engine.ts';
import { playStore } from '../play/play-store.ts';
import { UpdateNotifier } from '../updates/update-notifier.ts';
import { questionBefore, questionBeforeClosing } from './follow-entry.ts';
import type { LeaveQuestion } from './leave-guard.ts';
import { playerPassesStore, readPlayerPasses } from './player-passes-store.ts';
import { ScreenBoundary } from './screen-boundary.tsx';
import { Sidebar } from './sidebar.tsx';
import { SignInOverGame } from './sign-in-over-game.tsx';
import { initTheme } from './ui-theme-store.ts';

/** Play Game has the most to show, and the host leaves it least; a card theme's settings and its preview are seen together. */
const WIDE_SCREENS: readonly string[] = ['/play', '/card-themes'];

/** The frame of the console: the sidebar and beside it the current screen. */
export const ConsoleLayout = () => {
  const { pathname } = useLocation();
  const navigate = useNavigate();
  /** As the host wants it; null until they have said so. */
  const [collapsed, setCollapsed] = useState<boolean | null>(null);
  const narrow = useNarrow();
  const playersShown = useStore(playerPassesStore, ({ on }) => on);
  /** A screen that the host wants to go to, or none when they close the window, and what they are asked first. */
  const [leaving, setLeaving] = useState<{ target: string | null; question: LeaveQuestion } | null>(null);
  const asked = useLastValue(leaving);

  useLayoutEffect(initTheme, []);

  useEffect(() => {
    readPlayerPasses();
  }, []);

  useEffect(() => {
    const askBeforeClosing = (event: BeforeUnloadEvent) => {
      const question = questionBeforeClosing(playEngine.isGameStarted || playStore.getState().digitalActive);
      if (!question) return;
      event.preventDefault();
      setLeaving({ target: null, question });
    };
    addEventListener('beforeunload', askBeforeClosing);
    return () => removeEventListener('beforeunload', askBeforeClosing);
  }, []);

  const follow = (event: MouseEvent, target: string) => {
    const question = questionBefore(target, pathname, playEngine.isGameStarted);
    if (!question) return;
    event.preventDefault();
    setLeaving({ target, question });
  };

  return (
    <div className="flex h-full overflow-hidden">
      <Sidebar
        collapsed={collapsed ?? (narrow && WIDE_SCREENS.includes(pathname))}
        onCollapse={setCollapsed}
        playersShown={playersShown}
        onFollow={follow}
      />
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
      <SignInOverGame />
      {asked && (
        <ConfirmDialog
          {...asked.question}
          open={leaving !== null}
          onCancel={() => setLeaving(null)}
          onConfirm={() => {
            setLeaving(null);
            if (asked.target === null) coreAPI.system.closeConsole();
            else navigate(asked.target);
          }}
        />
      )}
    </div>
  );
};
