/**
 * What a room tells the rooms above it, which it cannot call. Every announcement of the core is in this one table; the
 * pages hear of things by `push`.
 */
import type { GameSettings, GameSettingsChange } from '../lib/common/game/settings.ts';

export interface GameSettingsSave {
  before: GameSettings;
  after: GameSettings;
  /** What the page named, changed or not. */
  changes: GameSettingsChange;
}

/**
 * Why the round's confirmed wins count no more: its game was deleted from the history, or another round begins, and then
 * the time of its first song is over too.
 */
export type RoundOver = 'game-deleted' | 'new-round';

interface Events {
  'game-window-opened': [];
  /** Its page has come, for the first time or anew. */
  'game-window-loaded': [];
  /** The console's page is gone with all that it showed: it loads again, broke down or was closed. */
  'console-page-gone': [];
  /** The page of the Bingo Calls window loads, has been given the waiting calls, or is gone with its window. */
  'calls-window-changed': ['loading' | 'ready' | 'closed'];
  /** The host has ended the check of a phone call. */
  'call-check-ended': [];
  /** The Join Requests window has opened or closed. */
  'requests-window-changed': [];
  'library-folder-changed': [];
  /** Everything of the save is stored. */
  'game-settings-saved': [GameSettingsSave];
  /** Tonight's pattern is another one, or was drawn anew. */
  'pattern-changed': [];
  /** The host has stopped the game, on paper or on phones, and loads no other one in its place. */
  'game-stopped': [];
  /** Cards, played songs, players on phones, calls or the pattern are others now, or a check confirmed a win. */
  'round-changed': [over?: RoundOver];
  /** A Pass, or what its player did, was written: once for each Pass it is about; null for what nobody has the credit for. */
  'participation-changed': [passId: string | null];
  /** Player Passes were turned on or off, and it is stored. */
  'player-passes-switched': [on: boolean];
  /** A sound was added, edited or deleted, or an import brought others. */
  'sounds-changed': [];
}

type Listener<Name extends keyof Events> = (...news: Events[Name]) => void | Promise<void>;

const listeners: { [Name in keyof Events]: Listener<Name>[] } = {
  'game-window-opened': [],
  'game-window-loaded': [],
  'console-page-gone': [],
  'calls-window-changed': [],
  'call-check-ended': [],
  'requests-window-changed': [],
  'library-folder-changed': [],
  'game-settings-saved': [],
  'pattern-changed': [],
  'game-stopped': [],
  'round-changed': [],
  'participation-changed': [],
  'player-passes-switched': [],
  'sounds-changed': [],
};

/** Calls `listener` at every announcement, before `announce` returns: it must not take long. */
export const on = <Name extends keyof Events>(name: Name, listener: Listener<Name>) => {
  listeners[name].push(listener);
};

const runLogged = async (what: string, work: () => void | Promise<void>) => {
  try {
    await work();
  } catch (error) {
    console.error(`${what}: a listener failed:`, error);
  }
};

/** A listener that fails is logged, and harms neither the caller nor the next listener. */
export const announce = <Name extends keyof Events>(name: Name, ...news: Events[Name]) => {
  for (const listener of listeners[name]) runLogged(name, () => listener(...news));
};

/**
 * Makes a listener of work that reads everything afresh: it runs on the next turn of the event loop, once for all
 * announcements of this one, so that no caller waits for it.
 */
export const onceATurn = (work: () => void | Promise<void>) => {
  let waiting = false;
  return () => {
    if (waiting) return;
    waiting = true;
    setImmediate(() => {
      waiting = false;
      runLogged('Once a turn', work);
    });
  };
};
