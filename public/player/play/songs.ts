import { isRecord, numberOf, textsOf } from '../../shared/storage/read.ts';
import { askForSettings } from '../settings/ask.ts';
import { startPolling, stopPolling } from '../settings/poll.ts';
import { state } from '../state.ts';
import { saveFields, saveMarkState } from '../storage/saved-game.ts';
import { updateButtonState } from './call-bingo.ts';
import { keepAsPlayerMark, keepsMarks } from './kept-marks.ts';
import { paintCards } from './paint.ts';
import { revealAfter } from './reveal.ts';
import { isAnyCardWinning, paperRules } from './rules.ts';
import { playWinSound } from './sound.ts';

/** Holds a song that auto-mark does not mark; also the breath before the win sound. */
const BUTTON_DELAY_MS = 500;

const checkForWin = () => {
  const won = isAnyCardWinning();
  if (paperRules()) {
    state.hasWinningCard = won;
    return;
  }
  if (!won || state.hasWinningCard) return;
  state.hasWinningCard = true;
  saveFields({ hasWinningCard: true });
  setTimeout(playWinSound, BUTTON_DELAY_MS);
};

const holdNewSong = (songId: string, flag: boolean | null) => {
  const autoMarked = flag ?? (state.hostAutoMark && !state.unmarkedVideos.has(songId));
  // Marked under auto-mark for everybody else, before the host switched it off.
  if (flag && keepsMarks()) state.markOnReveal.add(songId);
  revealAfter(songId, autoMarked ? state.delaySeconds * 1000 : BUTTON_DELAY_MS);
  saveMarkState();
};

/** Hosts of the first protocol send the song alone, without saying whether phones mark it. */
export const onSongPlayed = (songId: string, how?: { autoMark?: unknown }) => {
  const flag = typeof how?.autoMark === 'boolean' ? how.autoMark : null;
  const isNew = !state.playedVideos.has(songId);
  const wasUnmarked = state.unmarkedVideos.has(songId);

  state.callLocked = false;
  if (flag !== null && flag !== state.hostAutoMark && isNew) askForSettings(state.socket);
  if (flag === true) state.unmarkedVideos.delete(songId);
  if (flag === false) state.unmarkedVideos.add(songId);
  stopPolling();
  if (isNew) state.pendingVideos.add(songId);
  state.playedVideos.add(songId);

  checkForWin();
  if (isNew) holdNewSong(songId, flag);
  else {
    if (wasUnmarked !== state.unmarkedVideos.has(songId)) {
      paintCards();
      saveMarkState();
    }
    startPolling();
  }
  updateButtonState();
};

/** What the host played so far, for a phone that joins late or was away. Songs it knows keep the hold they have. */
export const onPlayedHistory = (played: unknown, revealInMs: unknown, unmarked: unknown) => {
  const songIds = textsOf(played);
  const holds = isRecord(revealInMs) ? revealInMs : {};
  if (Array.isArray(unmarked)) state.unmarkedVideos = new Set(textsOf(unmarked));

  const missed = new Set(songIds.filter((songId) => !state.playedVideos.has(songId)));
  if (missed.size > 0) state.callLocked = false;
  for (const songId of missed) {
    const becomesOwn = keepsMarks() && !state.unmarkedVideos.has(songId);
    const hold = numberOf(holds[songId]) ?? 0;
    if (hold > 0) {
      if (becomesOwn) state.markOnReveal.add(songId);
      revealAfter(songId, hold);
    } else if (becomesOwn) keepAsPlayerMark(songId);
  }
  state.playedVideos = new Set(songIds);

  state.hasWinningCard = isAnyCardWinning();
  const { hasWinningCard, patternType, reviewLink } = state;
  saveMarkState({ hasWinningCard, patternType, reviewLink });
  paintCards();
  updateButtonState();
};
