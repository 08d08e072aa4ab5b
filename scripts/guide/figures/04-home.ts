/*
 * Ties two passages to one constant, so both must state the same number.
 */
import { constant } from '../constants.ts';
import { says, type Tie } from '../ties.ts';

const GAMES_SHOWN = constant('src/components/shell/recent-games.tsx', 'GAMES_SHOWN');

export const figures: readonly Tie[] = [says`the last ${GAMES_SHOWN} games`, says`room for the last ${GAMES_SHOWN}`];
