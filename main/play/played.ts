/** What the room has heard in this round. Printed cards are judged by it; a phone game begins with it and then keeps its own. */
import { randomUUID } from 'node:crypto';
import { GAME_PLAYED_SONGS } from '../../lib/account/milestones.ts';
import type { PlayedSong, SongToRecord } from '../../lib/common/game/songs.ts';
import { noteMilestone } from '../account/index.ts';
import { insertRow, row, rows, run, transaction } from '../database/index.ts';
import { announce } from '../events.ts';
import { demoLoaded } from '../game/index.ts';
import { noteFirstSong } from './round.ts';

/** The newest first. */
export const playedSongs = (): PlayedSong[] => rows<PlayedSong>('SELECT * FROM played_videos ORDER BY rowid DESC');

/** The round has begun, and nothing has ended it. */
export const isPlaying = (): boolean => !!row('SELECT 1 FROM played_videos LIMIT 1');

export const addToPlayed = ({ videoId, title, artist, startTime }: SongToRecord) => {
  if (!videoId) {
    console.error('A played song without an id is not recorded');
    return { error: 'Missing videoId' };
  }
  insertRow('played_videos', {
    id: randomUUID(),
    videoId,
    title: title || 'Unknown Title',
    artist: artist || 'Unknown Artist',
    startTime: startTime || 0,
  });
  const count = row<{ count: number }>('SELECT count(*) AS count FROM played_videos')?.count;
  if (count === 1) noteFirstSong();
  if (count === GAME_PLAYED_SONGS) noteMilestone('game_played', { demo: demoLoaded() });
  announce('round-changed');
  return { success: true as const };
};

/** Nothing queued, nothing played, no win confirmed. */
export const beginRound = () => {
  transaction(() => {
    run('DELETE FROM current_queue');
    run('DELETE FROM played_videos');
  });
  announce('round-changed', 'new-round');
};
