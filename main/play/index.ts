/*
 * Connects the pages and the core's events with the queue, the played songs and the custom
 * patterns. Most requests pass straight to a function of a neighbouring module, without the
 * caller, and its result is the answer. Two core events lead the other way, to the Game Window:
 * its page has loaded, or the pattern in play has changed. Nothing here answers until registerPlay
 * has run.
 */
import { checkWinner, winningCells } from '../../lib/common/game/patterns.ts';
import { on } from '../events.ts';
import { seeWhetherPlaying } from '../game/index.ts';
import { handle, listen, push } from '../shell/index.ts';
import { gameBroadcastWindow } from '../windows/index.ts';
import { customPattern, customPatterns, deleteCustomPattern, saveCustomPattern } from './custom-patterns.ts';
import { readPatternRule } from './pattern-rule.ts';
import { addToPlayed, beginRound, isPlaying, playedSongs } from './played.ts';
import { preloadFirstSong, primeGameWindow } from './prime-game-window.ts';
import { currentQueue, fillQueue, removeFromQueue, replaceQueue } from './queue.ts';

export { type PatternRule, readPatternRule } from './pattern-rule.ts';
export { playedSongs } from './played.ts';
export { noteBingoIndicatorWin, roundFirstSongAt, roundWins } from './round.ts';
export { songsInPlay } from './songs-in-play.ts';
export { songsAreShown } from './songs-shown.ts';

/**
 * The answer where the work itself returns nothing of use. When the work throws, it is not reached
 * and the request fails.
 */
const DONE = { success: true } as const;

export const registerPlay = () => {
  // This module imports the game module, so the question is handed over; an import from there
  // would close a circle.
  seeWhetherPlaying(isPlaying);
  handle('get-current-queue', currentQueue);
  handle('get-current-played', playedSongs);
  // Also empties the queue, so a playlist has to be filled in after this, not before.
  handle('clear-game-tables', () => {
    beginRound();
    return DONE;
  });
  handle('populate-queue-from-playlist', (_caller, playlistId) => {
    fillQueue(playlistId);
    return DONE;
  });
  handle('remove-from-queue', (_caller, id) => removeFromQueue(id));
  handle('sync-queue', (_caller, songs) => {
    replaceQueue(songs);
    return DONE;
  });
  handle('add-to-played', (_caller, song) => addToPlayed(song));

  listen('preload-broadcast-first', preloadFirstSong);
  on('game-window-loaded', primeGameWindow);

  handle('get-custom-patterns', (_caller, filter) => customPatterns(filter));
  handle('get-custom-pattern', (_caller, id) => customPattern(id));
  handle('save-custom-pattern', (_caller, pattern) => saveCustomPattern(pattern));
  handle('delete-custom-pattern', (_caller, id) => {
    deleteCustomPattern(id);
    return DONE;
  });

  // The event names no pattern, so the rule is read afresh from the settings.
  on('pattern-changed', () => {
    const { patternType, customPatternId } = readPatternRule();
    push(gameBroadcastWindow(), 'update-pattern', { type: patternType, customId: customPatternId });
  });

  // The rule comes with the request, not from the settings, so a card can be checked against a
  // pattern other than the one in play.
  handle('check-card-pattern', (_caller, { grid, playedVideoIds, patternType, customMask }) =>
    checkWinner(grid, playedVideoIds, patternType, customMask),
  );
  // Each pair becomes an object: [0, 2] is sent as r 0 and c 2.
  handle('winning-cells', (_caller, { grid, playedVideoIds, patternType, customMask }) =>
    winningCells(grid, playedVideoIds, patternType, customMask).map(([r, c]) => ({ r, c })),
  );
};
