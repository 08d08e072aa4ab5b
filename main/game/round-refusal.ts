import type { Failed } from '../../lib/common/answers.ts';
import { row } from '../database/index.ts';
import { roundBegunBy } from './current-game.ts';
import { currentDigitalGame, phoneGameRefusal } from './digital-game.ts';

const isLoaded = (playlistId: string) => !!row('SELECT 1 FROM game_settings WHERE current_playlist_id = ?', playlistId);

/** Before the first song there is no game to stop: its playlist is put away. */
const ENDED_BY = {
  song: 'A round has begun, and players hold its cards. Stop it on Play Game first',
  claim: 'Players have claimed cards for the next game. Choose "Select playlist…" on Play Game first',
};

/** Why cards must stay as they are: players hold them. Asked of one playlist, it tells only of a round with that one's cards. */
export const roundRefusal = (next: string, playlistId?: string): Failed | undefined => {
  const onPhones = !playlistId || playlistId === currentDigitalGame?.playlistId ? phoneGameRefusal(next) : undefined;
  if (onPhones || (playlistId && !isLoaded(playlistId))) return onPhones;
  const begunBy = roundBegunBy();
  return begunBy ? { success: false, error: `${ENDED_BY[begunBy]}, then ${next}.` } : undefined;
};
