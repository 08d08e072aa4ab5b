/*
 * Ties the chapter's tables of sizes, colours and margins to starting values in
 * `display_settings`. Colours pass through a small table of names first, and the opacity is read
 * once for the two passages that state it.
 */
import { startingValue } from '../constants.ts';
import { example, says, type Tie } from '../ties.ts';

const start = (column: string) => startingValue('display_settings', column);

/**
 * Keys have six digits, without "#" and in small letters, since the lookup is exact.
 */
const COLOURS: Readonly<Record<string, string>> = { ffffff: 'White', '000000': 'Black' };
/**
 * A colour without a name here is given as it is stored.
 */
const colour = (column: string) => COLOURS[start(column)] ?? start(column);

const OPACITY = start('broadcast_title_background_opacity');

export const figures: readonly Tie[] = [
  says`Game name overlay | ${start('broadcast_game_font_size')}`,
  says`Artist / title overlay | ${start('broadcast_title_font_size')}`,
  says`Played songs panel | ${start('played_font_size')}`,
  says`Video overlay | ${start('video_font_size')}`,
  says`Colour | ${colour('broadcast_title_font_color')}`,
  says`Background | ${colour('broadcast_title_background_color')}`,
  says`Opacity | ${OPACITY}`,
  // The Game Window takes a nought for a setting that nobody made.
  example`type 1: 0 counts`,
  says`0 counts as ${OPACITY}`,
  says`Header text | ${start('played_header')}`,
  says`Header margin | ${start('played_header_margin')}`,
  says`Row margin | ${start('played_artist_title_margin')}`,
  says`Scroll rate | ${start('played_scroll_rate')}`,
];
