/*
 * Ties the two delays in the answers to starting values in `game_settings`, and the address to the
 * shared constant; the video format and the card number are examples.
 */
import { SUPPORT_EMAIL_ADDRESS } from '../../../lib/common/maker.ts';
import { startingValue } from '../constants.ts';
import { example, says, type Tie } from '../ties.ts';

const setting = (column: string) => startingValue('game_settings', column);

export const figures: readonly Tie[] = [
  says`players get ${setting('display_artist_title_delay')} seconds to guess`,
  says`players get ${setting('digital_auto_mark_delay_seconds')} seconds to find it`,
  says`Write to ${SUPPORT_EMAIL_ADDRESS}`,
  example`H.264`,
  example`copies of card 117`,
];
