/**
 * What the host steers a night with: each press by its button, by its key and from the phone, and when it may be pressed.
 */
import {
  BadgeCheck,
  type LucideIcon,
  Pause,
  Play,
  SkipForward,
  Square,
  UserRoundPlus,
  Users,
  Volume1,
} from 'lucide-react';
import type { RemotePress } from '../../../../lib/common/remote/commands.ts';
import { openCheck } from '../check-winner/card-check.ts';
import { playEngine } from '../play-engine.ts';
import { openDialog, type PlayDialog, type PlayState, playStore } from '../play-store.ts';
import type { PlaybackSnapshot } from '../playback/playback-snapshot.ts';
import { openJoinRequests } from './phone-game.ts';
import { startOrStop } from './start-and-stop.ts';

/**
 * A press is a row of data: the lookups below find it by `key` or by `remote`. One that leaves
 * either out can't be reached that way, as `whoPlayed` has neither and is worked by its button
 * alone.
 */
export interface Press {
  readonly key?: string;
  /** What the phone calls it. */
  readonly remote?: RemotePress['action'];
  /** What it opens; the phone can't open it over another dialog. */
  readonly opens?: PlayDialog;
  /** A card that is being checked would stand over the next song. */
  readonly changesSong?: boolean;
  /**
   * Takes both states as arguments instead of reading them, so that `mayPress` can pass the state
   * of this moment and a button the state it was rendered with.
   */
  readonly isAllowed: (game: PlaybackSnapshot, night: PlayState) => boolean;
  readonly act: () => unknown;
}

/**
 * Icon and label depend on the snapshot, so one button can change its face during a game without
 * becoming another press.
 */
export interface ButtonPress extends Press {
  readonly icon: (game: PlaybackSnapshot) => LucideIcon;
  readonly label: (game: PlaybackSnapshot) => string;
}

const whileStarted = ({ isGameStarted }: PlaybackSnapshot) => isGameStarted;

/**
 * `satisfies` checks each entry but keeps its own type: `PRESSES.next` is still known to have an
 * icon, and `PRESSES.pause`, which has no button, isn't given one.
 */
export const PRESSES = {
  startOrStop: {
    icon: ({ isGameStarted }) => (isGameStarted ? Square : Play),
    label: ({ isGameStarted }) => (isGameStarted ? 'Stop Game' : 'Start Game'),
    key: 's',
    // Allowed without a game because the same press starts one; `startGame` itself turns down an
    // empty night.
    isAllowed: () => true,
    act: startOrStop,
  },
  playOrPause: {
    icon: ({ playsOn }) => (playsOn ? Pause : Play),
    label: ({ playsOn }) => (playsOn ? 'Pause' : 'Play'),
    key: 'p',
    remote: 'playpause',
    isAllowed: whileStarted,
    act: () => playEngine.togglePlayPause(),
  },
  pause: {
    remote: 'pause',
    isAllowed: whileStarted,
    // Not the toggle of `playOrPause`: a second pause from the phone has to leave the song paused.
    act: () => playEngine.pauseForCheck(),
  },
  next: {
    icon: () => SkipForward,
    label: () => 'Next',
    key: 'n',
    remote: 'next',
    changesSong: true,
    isAllowed: whileStarted,
    act: () => playEngine.skipToNext(),
  },
  fadeToNext: {
    icon: () => Volume1,
    label: ({ isFading }) => (isFading ? 'Fading…' : 'Fade to Next'),
    key: 'f',
    remote: 'fadetonext',
    changesSong: true,
    isAllowed: whileStarted,
    act: () => playEngine.fadeToNext(),
  },
  checkWinner: {
    icon: () => BadgeCheck,
    label: () => 'Check Winner',
    key: 'w',
    remote: 'checkbingo',
    opens: 'check',
    isAllowed: whileStarted,
    act: openCheck,
  },
  whoPlayed: {
    icon: () => Users,
    label: () => 'Who Played',
    opens: 'attendance',
    // The dialog is handed `gameHistoryId`, so a started game that has no id yet offers nothing to
    // open.
    isAllowed: ({ isGameStarted, gameHistoryId }) => isGameStarted && gameHistoryId !== null,
    act: () => openDialog('attendance'),
  },
  joinRequests: {
    icon: () => UserRoundPlus,
    label: () => 'Join Requests',
    key: 'j',
    // Rests on the phone game and not on a started one, so requests can be opened before the first
    // song.
    isAllowed: (_game, { digitalActive }) => digitalActive,
    act: openJoinRequests,
  },
} satisfies Record<string, ButtonPress | Press>;

const all: readonly Press[] = Object.values(PRESSES);

/**
 * The first match wins, so a key may stand only once in the table. The comparison is exact: 's'
 * finds `startOrStop`, 'S' finds nothing.
 */
export const pressOfKey = (key: string) => all.find((press) => press.key === key);
export const pressFromPhone = (action: RemotePress['action']) => all.find(({ remote }) => remote === action);

export const mayPress = ({ isAllowed }: Press) => isAllowed(playEngine.snapshot(), playStore.getState());
