import { PAPER_ROOM } from '../../lib/common/phone-game/protocol.ts';
import { recordPlayed } from '../../lib/phone-game/played-songs.ts';
import { row } from '../database/index.ts';
import { announce } from '../events.ts';
import { liveGame } from './live-game.ts';

interface MarkSettings {
  mark: number | null;
  delay: number | null;
}

/** Takes a song that starts now into the phone game, and tells the phones that may hear of it. */
export const songPlayed = (videoId: string) => {
  announce('round-changed');
  const live = liveGame();
  if (!live) return;
  const settings = row<MarkSettings>(
    'SELECT digital_auto_mark AS mark, digital_auto_mark_delay_seconds AS delay FROM game_settings LIMIT 1',
  );
  const song = recordPlayed(live.game, videoId, {
    autoMarkOn: settings?.mark === 1,
    delaySeconds: settings?.delay ?? 0,
    now: Date.now(),
  });
  // A page that knows no paper rules would mark the song for its player.
  const listeners = song.autoMark ? live.phones : live.phones.to(PAPER_ROOM);
  listeners.emit('song-played', videoId, song);
};
