import { row, run } from '../database/index.ts';

/** What the room of songs asks before it deletes one. */
export const songsInPlay = {
  isQueued: (id: string) => !!row('SELECT 1 FROM current_queue WHERE videoId = ?', id),
  forget: (id: string) => run('DELETE FROM played_videos WHERE videoId = ?', id) > 0,
};
