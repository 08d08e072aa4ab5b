/*
 * Ties the chapter's numbers to the application: the songs each grid size needs, with and without
 * the free middle, the version and the support address.
 */
import { songsNeeded } from '../../../lib/cards/deal.ts';
import { SUPPORT_EMAIL_ADDRESS } from '../../../lib/common/maker.ts';
import { VERSION } from '../constants.ts';
import { says, type Tie } from '../ties.ts';

export const figures: readonly Tie[] = [
  says`This guide describes Tavelo Bingo ${VERSION}`,
  says`3×3 | ${songsNeeded(3, false)}`,
  says`4×4 | ${songsNeeded(4, false)}`,
  says`5×5 | ${songsNeeded(5, false)}`,
  says`in the middle | ${songsNeeded(5, true)}`,
  says`write to ${SUPPORT_EMAIL_ADDRESS}`,
];
