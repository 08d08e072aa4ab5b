/*
 * Ties the chapter's settings to their starting values in `game_settings`: switches go through
 * `onOff`, while delays and lengths are written as they come. The range of clip lengths is taken
 * from the limits in the clips module instead.
 */
import { CLIP_MAX_SECONDS, CLIP_MIN_SECONDS } from '../../../lib/common/game/clips.ts';
import { startingValue } from '../constants.ts';
import { onOff, says, type Tie } from '../ties.ts';

/**
 * Takes any string, so the compiler does not notice a misspelt column name.
 */
const setting = (column: string) => startingValue('game_settings', column);

export const figures: readonly Tie[] = [
  says`Show game name | ${onOff(setting('display_game_name'))}`,
  says`Show artist & title | ${onOff(setting('display_artist_and_title'))}`,
  says`Reveal after delay (s) | ${setting('display_artist_title_delay')}`,
  says`Show winning pattern | ${onOff(setting('display_winning_pattern'))}`,
  says`Song review scroll | ${onOff(setting('display_song_review'))}`,
  says`Fade in/out (seconds) | ${setting('fade_in_fade_out')}`,
  says`Play a sound effect between songs | ${onOff(setting('sound_effects'))}`,
  says`Play clips | ${onOff(setting('clip_mode_enabled'))}`,
  says`Auto-shuffle playlist when loading a game | ${onOff(setting('auto_shuffle_playlist'))}`,
  says`Show paper cards in Close to bingo | ${onOff(setting('bingo_indicator_paper'))}`,
  says`the next song follows after ${setting('clip_seconds')} seconds`,
  says`from ${CLIP_MIN_SECONDS} to ${CLIP_MAX_SECONDS}`,
];
