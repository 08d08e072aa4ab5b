/**
 * Notes the first time that the signed-in account did something. It stands on the paths of imports, joins and playback, so
 * it costs one insert and never fails its caller.
 */
import { backfillFrom, isMilestone } from '../../lib/account/milestones.ts';
import { errorMessage } from '../../lib/common/error-message.ts';
import { row, run } from '../database/index.ts';
import { scheduleMilestoneSend } from './milestones-report.ts';

/** The signed-in account's id; empty when nobody is, since the profile may then be that of the last one. */
const signedInAccount = (): string =>
  row<{ id: string }>(`SELECT id FROM profiles WHERE EXISTS (SELECT 1 FROM auth_tokens WHERE authToken <> '') LIMIT 1`)
    ?.id ?? '';

export const noteMilestone = (name: string, detail: object | null = null, { send = true } = {}) => {
  try {
    if (!isMilestone(name)) return;
    const added = run(
      'INSERT OR IGNORE INTO usage_milestones (name, owner, at, detail) VALUES (?, ?, ?, ?)',
      name,
      signedInAccount(),
      new Date().toISOString(),
      detail && JSON.stringify(detail),
    );
    if (added && send) scheduleMilestoneSend();
  } catch (error) {
    console.error(`Milestone ${name} not recorded:`, errorMessage(error));
  }
};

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
