/*
 * Connects the checklist to the play screen: it gathers the facts from the store, the playback and
 * the pattern, and gives each step the action it leads to. It keeps no state of its own, so a step
 * changes when the facts behind it do.
 */
import type { RefObject } from 'react';
import { useNavigate } from 'react-router';
import { useStore } from 'zustand';
import { PreGameChecklist } from '../checklist/pre-game-checklist.tsx';
import { openGameWindow, showQr } from '../night/game-window.ts';
import { chooseChecklistTab } from '../night/open-night.ts';
import { openClaimPage, startDigitalGame } from '../night/phone-game.ts';
import { startOrStop } from '../night/start-and-stop.ts';
import { openDialog, openSettings, playStore, tickStep } from '../play-store.ts';
import { usePlayback } from '../use-playback.ts';
import { usePatternInForce } from '../winning-pattern/own-pattern.ts';
import type { ChoiceLists } from './night-bar.tsx';

/**
 * Focus comes first because showPicker can throw, for instance without a recent press by the user.
 * The ref is null while its list is not drawn, and then nothing happens.
 */
const openList = ({ current: list }: RefObject<HTMLSelectElement | null>) => {
  list?.focus();
  try {
    list?.showPicker();
  } catch {
    // The list has the focus, and opens by a key.
  }
};

/** The checklist with what this screen knows of the night, and what each step leads to. */
export const SetupChecklist = ({ lists }: { lists: ChoiceLists }) => {
  // Selects just the number, so that other changes in the playback need not render the checklist
  // again.
  const queueLength = usePlayback(({ queue }) => queue.length);
  const state = useStore(playStore);
  // Null from the hook means that no pattern is in force.
  const patternGone = usePatternInForce() === null;
  const navigate = useNavigate();
  const { selectedPlaylistId, projectorQr, claimUrl } = state;
  return (
    <PreGameChecklist
      facts={{
        ...state,
        tab: state.checklistTab,
        hasVenues: state.venues.length > 0,
        queueLength,
        patternGone,
        playlist: state.playlists.find(({ id }) => id === selectedPlaylistId) ?? null,
      }}
      onTabChange={chooseChecklistTab}
      onToggleTick={(step) => tickStep(step, !state.manualTicks[step])}
      actions={{
        // The ref is read at the click, not at render, when the list may not be mounted yet.
        venue: () => openList(lists.venue),
        grid: () => openList(lists.grid),
        playlist: () => openList(lists.playlist),
        pattern: () => openDialog('pattern'),
        cards: () => navigate('/cards'),
        printed: () => navigate('/cards'),
        settings: () => openSettings('display'),
        digital: startDigitalGame,
        // Without a claim address the page is opened first; with one, its dialog is shown.
        claim: () => (claimUrl ? openDialog('claim') : openClaimPage()),
        window: openGameWindow,
        // Works as a switch: a second press takes the join code away, while a claim code is
        // replaced by it.
        joinQr: () => showQr(projectorQr === 'join' ? null : 'join'),
        start: startOrStop,
      }}
      onScreenCheck={() => openDialog('screens')}
    />
  );
};
