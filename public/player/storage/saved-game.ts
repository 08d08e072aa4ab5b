/** The saved game: read, changed in one's own fields, written whole. */
import type { PhoneCard, PhoneSettings } from '../../../lib/common/phone-game/protocol.ts';
import { keyOfGame, lastGame, parseGame, seatIsFresh, setLastGame } from '../../shared/storage/games.ts';
import { storage } from '../../shared/storage/store.ts';
import { showErrorMessage } from '../boxes/error-message.ts';
import { nameField } from '../elements.ts';
import { type HeldSong, state } from '../state.ts';

export interface SavedGame {
  gameCode: string;
  playerId: string;
  name: string;
  status: 'pending' | 'accepted';
  /** When the seat was taken, on this phone's clock. */
  seatAt: number;
  requestedCards: number;
  manualOverrides: [string, boolean][];
  keptBySwitch: string[];
  playedVideos: string[];
  unmarkedVideos: string[];
  pendingUntil: Record<string, HeldSong>;
  markOnReveal: string[];
  hostProtocol: number;
  showNextRequired: boolean;
  autoMarkEnabled: boolean;
  delaySeconds: number;
  autoMark: boolean;
  autoMarkChoice: boolean | null;
  markDoubles: boolean;
  hasWinningCard: boolean;
  patternType: string;
  customPatternMask: boolean[][] | null;
  reviewLink: string | null;
  cardsData: PhoneCard[];
  playlistName: string;
  maxCards: number;
  defaultCards: number;
  theme: PhoneSettings['theme'] | null;
  passesEnabled: boolean;
}

/** What a store gives back may have been written by another version, or damaged. */
export type StoredGame = { [Field in keyof SavedGame]?: unknown };

const ownKey = () => keyOfGame(state.gameCode);

export const getStoredState = (): StoredGame => {
  const text = storage.get(ownKey());
  if (!text) return {};
  const game = parseGame(text);
  if (game) return game;
  storage.remove(ownKey());
  showErrorMessage('We had a problem loading your game data. Please try joining again.');
  return {};
};

export const saveWhole = (game: Partial<SavedGame> | StoredGame) => storage.set(ownKey(), JSON.stringify(game));

export const saveFields = (fields: Partial<SavedGame>) => saveWhole({ ...getStoredState(), ...fields });

export const forgetSavedGame = () => storage.remove(ownKey());

export const markFields = () => ({
  manualOverrides: [...state.manualOverrides],
  keptBySwitch: [...state.keptBySwitch],
  playedVideos: [...state.playedVideos],
  unmarkedVideos: [...state.unmarkedVideos],
  markOnReveal: [...state.markOnReveal],
  pendingUntil: Object.fromEntries(state.pendingUntil),
});

/** The songs and marks as they stand, with whatever changed beside them. */
export const saveMarkState = (fields: Partial<SavedGame> = {}) => saveFields({ ...markFields(), ...fields });

/** The host has confirmed the seat. Phones that it knows already are let in without ever having waited. */
export const saveSeat = () => {
  const { gameCode, playerId } = state;
  if (!gameCode || !playerId) return;
  if (lastGame() !== gameCode) setLastGame(gameCode);
  const saved = getStoredState();
  const known = saved.gameCode === gameCode && saved.playerId === playerId;
  if (known && saved.status === 'accepted' && saved.seatAt) return;
  saveWhole({
    ...saved,
    gameCode,
    playerId,
    name: saved.name || nameField.value.trim(),
    status: 'accepted',
    seatAt: saved.seatAt || Date.now(),
  });
};

/** The saved game of `code` while this phone may still be in it. */
export const freshSeatIn = (code: string): StoredGame | null => {
  const saved = parseGame(storage.get(keyOfGame(code)));
  if (!saved?.playerId || String(saved.gameCode).toUpperCase() !== code) return null;
  return seatIsFresh(saved) ? saved : null;
};
