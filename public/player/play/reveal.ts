/** The host's delay: how long a song that has started stays unseen on the cards. */
import { isRecord, numberOf, textsOf } from '../../shared/storage/read.ts';
import { startPolling } from '../settings/poll.ts';
import { type HeldSong, state } from '../state.ts';
import { saveMarkState } from '../storage/saved-game.ts';
import { updateButtonState } from './call-bingo.ts';
import { keepAsPlayerMark } from './kept-marks.ts';
import { paintCards } from './paint.ts';

const revealTimers = new Set<ReturnType<typeof setTimeout>>();

/** `holdMs` is the whole time the song was ever held for, of which `delayMs` is left. */
export const revealAfter = (songId: string, delayMs: number, holdMs = delayMs) => {
  state.pendingVideos.add(songId);
  state.pendingUntil.set(songId, { until: Date.now() + delayMs, holdMs });
  const timer = setTimeout(() => {
    revealTimers.delete(timer);
    state.pendingVideos.delete(songId);
    state.pendingUntil.delete(songId);
    if (state.markOnReveal.delete(songId)) keepAsPlayerMark(songId);
    paintCards();
    saveMarkState();
    updateButtonState();
    startPolling();
  }, delayMs);
  revealTimers.add(timer);
};

export const cancelReveals = () => {
  for (const timer of revealTimers) clearTimeout(timer);
  revealTimers.clear();
  state.pendingVideos.clear();
  state.pendingUntil.clear();
  state.markOnReveal.clear();
};

const isHeldSong = (value: unknown): value is HeldSong =>
  isRecord(value) && numberOf(value.until) !== null && numberOf(value.holdMs) !== null;

/** After a reload. A clock that was set back meanwhile cannot hold a song for longer than its own time. */
export const restoreHolds = (pendingUntil: unknown, markOnReveal: unknown) => {
  for (const [songId, held] of Object.entries(isRecord(pendingUntil) ? pendingUntil : {})) {
    const left = isHeldSong(held) ? held.until - Date.now() : 0;
    if (isHeldSong(held) && left > 0) revealAfter(songId, Math.min(left, held.holdMs), held.holdMs);
  }
  state.markOnReveal = new Set(textsOf(markOnReveal).filter((songId) => state.pendingVideos.has(songId)));
};
