/** The tabs, texts and column widths that the screens around a game share. */
import { HELP_SITE } from '../../../lib/common/maker.ts';

export const GAME_SETTINGS_TABS = [
  { id: 'display', label: 'Display' },
  { id: 'sound', label: 'Sound' },
  { id: 'digital', label: 'Digital Game' },
  { id: 'general', label: 'General' },
] as const;

export const CHECKLIST_TABS = [
  { id: 'paper', label: 'Paper only' },
  { id: 'digital', label: 'Digital' },
] as const;

/** On a step that only the host can know to be done. */
export const TICK_HINT = 'Tick the box when you have done this';

/** How long the venue screen shows the test card. */
export const SCREEN_TEST_SECONDS = 10;
export const SCREEN_HELP_ARTICLE = `${HELP_SITE}tavelo-bingo/game-not-showing-on-tv`;

/** What the Help screen is asked for a host whose phones can't reach the game. */
export const TUNNEL_HELP_QUESTION = "Why can't the app open the secure connection (FRPC) for my game?";

/** Grid columns of a list's header and of each of its rows: tick, player, cards, last seen. */
export const WHO_PLAYED_COLUMNS = '32px minmax(0, 1fr) 92px 110px';

/** Tick, date, day, playlist, venue, digital, paper, total, who played. */
export const GAME_HISTORY_COLUMNS = '36px 100px 90px minmax(0, 1fr) minmax(0, 1fr) 70px 70px 60px 44px';
