/*
 * Ties the help site, the support address and the version to the application's own constants.
 */
import { HELP_SITE, SUPPORT_EMAIL_ADDRESS } from '../../../lib/common/maker.ts';
import { VERSION } from '../constants.ts';
import { says, type Tie } from '../ties.ts';

/**
 * The `g` flag lets one call strip both ends, the scheme with its "://" and a final slash.
 */
const helpSiteName = HELP_SITE.replace(/^\w+:\/\/|\/$/g, '');

export const figures: readonly Tie[] = [
  says`Open ${helpSiteName}`,
  says`Write to ${SUPPORT_EMAIL_ADDRESS}`,
  says`${VERSION} | The first version`,
];
