import { backfillFrom } from '../../lib/account/milestones.ts';
import { errorMessage } from '../../lib/common/error-message.ts';
import { noteMilestone } from '../account/index.ts';
import { row } from '../database/index.ts';

/** Notes what the database already shows, at every start; the next report carries it. */
export const backfillMilestones = () => {
  try {
    const shown = row<{ libraryVideos: number; ownPlaylists: number; games: number; demoPlaylists: number }>(
      `SELECT (SELECT count(*) FROM videos WHERE is_demo = 0) AS libraryVideos,
        (SELECT count(*) FROM playlists WHERE is_demo = 0) AS ownPlaylists,
        (SELECT count(*) FROM game_history WHERE players_total > 0) AS games,
        (SELECT count(*) FROM playlists WHERE is_demo = 1) AS demoPlaylists`,
    );
    if (!shown) return;
    for (const name of backfillFrom({ ...shown, demoInstalled: shown.demoPlaylists > 0 })) {
      noteMilestone(name, { backfilled: true }, { send: false });
    }
  } catch (error) {
    console.error('Milestone backfill failed:', errorMessage(error));
  }
};

/** Whether the playlist loaded for play is Demo Night's; only ever a detail of a milestone. */
export const demoLoaded = (): boolean => {
  try {
    return !!row(
      `SELECT 1 FROM playlists WHERE is_demo = 1 AND id = (SELECT current_playlist_id FROM game_settings LIMIT 1)`,
    );
  } catch {
    return false;
  }
};
