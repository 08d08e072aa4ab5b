import { useEffect, useRef, useState } from 'react';
import { useLocation, useNavigate } from 'react-router';
import { useStore } from 'zustand';
import { ScreenFrame } from '../../ui/index.ts';
import { CloseToBingoPanel } from './close-to-bingo/close-to-bingo-panel.tsx';
import { openNight } from './night/open-night.ts';
import { loadPlaylistFromHome } from './night/playlist-choice.ts';
import { PlayDialogs } from './play-dialogs.tsx';
import { playStore } from './play-store.ts';
import { NightBar } from './screen/night-bar.tsx';
import { PlayerPanel } from './screen/player-panel.tsx';
import { PlayQuestions } from './screen/questions.tsx';
import { RoomOptions } from './screen/room-options.tsx';
import { SetupChecklist } from './screen/setup-checklist.tsx';
import { PlayedList, QueueList } from './screen/song-lists.tsx';
import { SoundEffectsBar } from './sounds/sound-effects-bar.tsx';
import { usePlayback } from './use-playback.ts';

/** Follows the night while the screen is shown, and takes up the playlist that Home sends the host with. */
const useNight = () => {
  const [isReady, setIsReady] = useState(false);
  const { state } = useLocation();
  const navigate = useNavigate();
  const fromHome: string | undefined = state?.loadPlaylistId;

  useEffect(() => {
    const { ready, close } = openNight();
    ready.then(() => setIsReady(true));
    return close;
  }, []);

  useEffect(() => {
    if (!isReady || !fromHome) return;
    navigate('.', { replace: true, state: null });
    loadPlaylistFromHome(fromHome);
  }, [isReady, fromHome, navigate]);
};

/** The windows of a phone game stand above the console: its own questions keep clear of them. */
const useRoomForPhones = () => {
  const phonesPlay = useStore(playStore, ({ digitalActive }) => digitalActive);
  useEffect(() => {
    const page = document.documentElement;
    page.toggleAttribute('data-phone-game', phonesPlay);
    return () => page.removeAttribute('data-phone-game');
  }, [phonesPlay]);
};

/** Where the host runs a night. What must outlive a visit to another screen lives in the controller and in the store. */
export const PlayGameScreen = () => {
  useNight();
  useRoomForPhones();
  const isGameStarted = usePlayback((game) => game.isGameStarted);
  const lists = {
    venue: useRef<HTMLSelectElement>(null),
    grid: useRef<HTMLSelectElement>(null),
    playlist: useRef<HTMLSelectElement>(null),
  };

  return (
    <ScreenFrame title="Play Game">
      <div className="@container flex h-full flex-col gap-3 px-4 pt-3 pb-3">
        <h1 className="sr-only">Play Game</h1>
        <NightBar started={isGameStarted} lists={lists} />
        {/*
         * Beside an open sidebar on a small screen there is no room for the queue. The windows of a phone game stand on the
         * right: there it is the queue that waits behind them, and not what the host presses.
         */}
        <div className="grid min-h-0 flex-1 @max-[50rem]:grid-cols-[minmax(27.5rem,1.6fr)_minmax(0,1.2fr)] grid-cols-[minmax(0,1fr)_minmax(27.5rem,1.6fr)_minmax(0,1.2fr)] gap-4 @max-[50rem]:*:first:hidden @min-[50rem]:in-data-phone-game:*:first:order-last @min-[50rem]:in-data-phone-game:*:last:order-first">
          <QueueList started={isGameStarted} />
          <div className="flex min-h-0 flex-col gap-3">
            <PlayerPanel />
            {/* On a small screen the picture makes room for the names of the players. */}
            <div className="min-h-44 flex-1">
              <CloseToBingoPanel gameStarted={isGameStarted} />
            </div>
            <SoundEffectsBar />
          </div>
          <div className="flex min-h-0 flex-col gap-3">
            {isGameStarted ? <PlayedList /> : <SetupChecklist lists={lists} />}
            <RoomOptions />
          </div>
        </div>
      </div>
      <PlayDialogs />
      <PlayQuestions />
    </ScreenFrame>
  );
};
