/** Tidies what this phone has kept of other games. A store that refuses keeps what it has. */
import {
  GAME_STATE_KEY,
  isGameCode,
  keyOfGame,
  lastGame,
  parseGame,
  seatIsFresh,
  setLastGame,
} from '../../shared/storage/games.ts';
import { textOf } from '../../shared/storage/read.ts';

/** Older pages saved their game without its code in the key. */
export const moveOldEntry = () => {
  try {
    const entry = localStorage.getItem(GAME_STATE_KEY);
    const saved = parseGame(entry);
    const code = saved?.playerId ? textOf(saved.gameCode)?.toUpperCase() : null;
    if (!entry || !isGameCode(code)) return;
    if (localStorage.getItem(keyOfGame(code)) === null) {
      localStorage.setItem(keyOfGame(code), entry);
      if (!lastGame()) setLastGame(code);
    }
    localStorage.removeItem(GAME_STATE_KEY);
  } catch {
    // What cannot be read or moved stays as it is.
  }
};

/** Deletes saved games of earlier nights. A fresh seat stays, in whatever game it is. */
export const forgetGamesBut = (...keep: (string | null)[]) => {
  try {
    const spared = keep.filter(Boolean).map(keyOfGame);
    const keys = Array.from({ length: localStorage.length }, (_, index) => localStorage.key(index) ?? '');
    for (const key of keys) {
      if (!key.startsWith(`${GAME_STATE_KEY}:`) || spared.includes(key)) continue;
      if (!seatIsFresh(parseGame(localStorage.getItem(key)))) localStorage.removeItem(key);
    }
  } catch {
    // There is nothing to be tidied either.
  }
};
