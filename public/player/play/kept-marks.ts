/** Marks that outlive the host's switch: with auto-mark off, what it had marked stays, as the player's own. */
import { state } from '../state.ts';
import { saveMarkState } from '../storage/saved-game.ts';
import { markKey } from './rules.ts';

/** On every card that holds the song, wherever the player has not decided otherwise. */
export const keepAsPlayerMark = (songId: string) => {
  for (const { number, grid } of state.cardsData) {
    const key = markKey(number, songId);
    if (state.manualOverrides.has(key) || !grid.flat().some(({ id }) => id === songId)) continue;
    state.manualOverrides.set(key, true);
    state.keptBySwitch.add(key);
  }
};

/** Auto-mark would be marking for this player, had the host not switched it off. */
export const keepsMarks = () => !state.hostAutoMark && state.autoMarkChoice !== false;

export const keepShownOnCards = () => {
  if (!keepsMarks()) return;
  for (const songId of state.playedVideos) {
    if (!state.pendingVideos.has(songId) && !state.unmarkedVideos.has(songId)) keepAsPlayerMark(songId);
  }
  saveMarkState();
};

/** The host has auto-mark on again, which marks these squares from now on. */
export const handBackMarks = () => {
  const { keptBySwitch, markOnReveal, manualOverrides } = state;
  if (keptBySwitch.size + markOnReveal.size === 0) return;
  for (const key of keptBySwitch) manualOverrides.delete(key);
  keptBySwitch.clear();
  markOnReveal.clear();
  saveMarkState();
};
