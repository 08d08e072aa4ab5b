/**
 * What the page remembers across a reload. Nothing here throws: where the phone refuses its store, a value lives as long as
 * the page.
 */
import { state } from '../state.ts';

/** The saved game, kept apart for every game: on the relay all of them share one store. */
export const GAME_STATE_KEY = 'bingoGameState';
const LAST_GAME_KEY = 'bingoLastGame';
const GAME_CODE = /^[A-Z0-9]{1,16}$/;

const memoryStore = new Map<string, string>();
/** Keys whose last change did not reach the phone's store: what is there is older than what is in memory. */
const memoryOnly = new Set<string>();

const keyOfGame = (code: string | null) => (code ? `${GAME_STATE_KEY}:${code}` : GAME_STATE_KEY);
const storedUnder = (key: string) => (key === GAME_STATE_KEY ? keyOfGame(state.gameCode) : key);

const read = (key: string): string | null => {
  const remembered = memoryStore.get(key) ?? null;
  if (memoryOnly.has(key)) return remembered;
  try {
    return localStorage.getItem(key) ?? remembered;
  } catch {
    return remembered;
  }
};

const change = (key: string, apply: () => void) => {
  try {
    apply();
    memoryOnly.delete(key);
  } catch {
    memoryOnly.add(key);
  }
};

export const isGameCode = (code: unknown): code is string => typeof code === 'string' && GAME_CODE.test(code);

const ageOf = (saved: string | null): number => {
  try {
    return Date.now() - JSON.parse(saved ?? '').seatAt;
  } catch {
    return Number.NaN;
  }
};

export const storage = {
  get: (key: string): string | null => read(storedUnder(key)),

  set(key: string, value: string) {
    const under = storedUnder(key);
    memoryStore.set(under, value);
    change(under, () => localStorage.setItem(under, value));
  },

  remove(key: string) {
    const under = storedUnder(key);
    memoryStore.delete(under);
    change(under, () => localStorage.removeItem(under));
  },

  /** The saved game of another game than the page's own. */
  ofGame: (code: string): string | null => read(keyOfGame(code)),

  /** The game this phone last took a seat in. */
  lastGame(): string | null {
    const code = storage.get(LAST_GAME_KEY)?.toUpperCase();
    return isGameCode(code) ? code : null;
  },

  setLastGame: (code: string) => storage.set(LAST_GAME_KEY, code),

  /** Older pages saved their game without its code in the key. */
  moveOldEntry() {
    try {
      const entry = localStorage.getItem(GAME_STATE_KEY);
      if (!entry) return;
      const { gameCode, playerId } = JSON.parse(entry);
      const code = playerId && gameCode?.toUpperCase();
      if (!isGameCode(code)) return;
      if (localStorage.getItem(keyOfGame(code)) === null) {
        localStorage.setItem(keyOfGame(code), entry);
        if (!storage.lastGame()) storage.setLastGame(code);
      }
      localStorage.removeItem(GAME_STATE_KEY);
    } catch {
      // What cannot be read or moved stays as it is.
    }
  },

  /** Deletes saved games of earlier nights. A fresh seat stays, in whatever game it is. */
  forgetGamesBut(keep: readonly (string | null)[], freshMs: number) {
    try {
      const spared = keep.filter(Boolean).map(keyOfGame);
      const keys = Array.from({ length: localStorage.length }, (_, index) => localStorage.key(index) ?? '');
      for (const key of keys) {
        if (!key.startsWith(`${GAME_STATE_KEY}:`) || spared.includes(key)) continue;
        const age = ageOf(localStorage.getItem(key));
        if (!(age >= 0 && age < freshMs)) localStorage.removeItem(key);
      }
    } catch {
      // A store that refuses keeps what it has.
    }
  },
};
