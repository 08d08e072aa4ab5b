import { createStore } from 'zustand/vanilla';
import type { GameSettingsAnswer } from '../../../lib/common/game/settings.ts';
import type { PlaylistRow } from '../../../lib/common/library/playlist.ts';
import type { Venue } from '../../../lib/common/venues/venue.ts';
import type { GAME_SETTINGS_TABS } from './play-tables.ts';

/** Every grid, 3 x 3, 4 x 4, 5 x 5 without a free square, 5 x 5 with one. */
export type GridFilter = '' | '3' | '4' | '5' | '5f';

/** One at a time is open over the screen: a dialog of its buttons, or a question. */
export type PlayDialog =
  | 'check'
  | 'pattern'
  | 'settings'
  | 'screens'
  | 'remote'
  | 'history'
  | 'attendance'
  | 'claim'
  | 'resume-question'
  | 'stop-question';

export type SettingsTab = (typeof GAME_SETTINGS_TABS)[number]['id'];

export interface PlayState {
  readonly playlists: readonly PlaylistRow[];
  readonly gridFilter: GridFilter;
  /** Empty for none, as is the venue's. */
  readonly selectedPlaylistId: string;
  readonly venues: readonly Venue[];
  readonly selectedVenueId: string;
  readonly settings: GameSettingsAnswer | null;
  readonly playerPassOn: boolean;

  readonly gameWindowOpen: boolean;
  /** There is a screen beside the laptop's own. */
  readonly roomHasScreen: boolean;
  /** The code that this screen has put on the Game Window. */
  readonly projectorQr: 'join' | 'claim' | null;
  readonly playedListShown: boolean;
  /** Where players claim, while the claim page is open. */
  readonly claimUrl: string | null;
  readonly digitalActive: boolean;
  /** Players who wait in a window that the host has closed. */
  readonly unseenPlayers: number;
  readonly gameCode: string | null;

  readonly checklistTab: 'paper' | 'digital';
  /** The checklist's steps that the host ticked, by id. */
  readonly manualTicks: Readonly<Record<string, boolean>>;

  readonly dialog: PlayDialog | null;
  readonly settingsTab: SettingsTab;
  /** Waits for the host's word that the phone game may end; the empty id stands for none. */
  readonly playlistToLoad: string | null;
  /** The queue's songs without a file. */
  readonly missingFiles: readonly string[] | null;
  /** What the core said of a secure connection that did not start; an empty text is a failure too. */
  readonly tunnelFailure: string | null;
  /** Covers the screen with what is being waited for. */
  readonly loadingMessage: string | null;
}

/** What the Play Game screen knows. It outlives the screen, as the night does; a reload of the page forgets it. */
export const playStore = createStore<PlayState>(() => ({
  playlists: [],
  gridFilter: '',
  selectedPlaylistId: '',
  venues: [],
  selectedVenueId: '',
  settings: null,
  playerPassOn: false,
  gameWindowOpen: false,
  roomHasScreen: false,
  projectorQr: null,
  playedListShown: false,
  claimUrl: null,
  digitalActive: false,
  unseenPlayers: 0,
  gameCode: null,
  checklistTab: 'paper',
  manualTicks: {},
  dialog: null,
  settingsTab: 'display',
  playlistToLoad: null,
  missingFiles: null,
  tunnelFailure: null,
  loadingMessage: null,
}));

export const openDialog = (dialog: PlayDialog) => playStore.setState({ dialog });

export const openSettings = (settingsTab: SettingsTab) => playStore.setState({ dialog: 'settings', settingsTab });

/** For a dialog that closes late: it never closes the one that took its place. */
export const closeDialog = (dialog: PlayDialog) =>
  playStore.setState((state) => (state.dialog === dialog ? { dialog: null } : state));

/** The host has done a step of the checklist, or takes that back. */
export const tickStep = (step: string, done = true) =>
  playStore.setState(({ manualTicks }) => ({ manualTicks: { ...manualTicks, [step]: done } }));
