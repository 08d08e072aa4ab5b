import { existsSync } from 'node:fs';
import type { DemoNightState } from '../../lib/common/demo-night/demo-night.ts';
import { row, rows } from '../database/index.ts';
import { videoFullPath } from '../library/index.ts';

interface DemoPlaylist {
  id: string;
  name: string;
}

/** A playlist of the host's own has cards: they are past the point that the offer is for. */
const hasCardsToPlay = () =>
  !!row('SELECT 1 FROM playlists WHERE is_demo = 0 AND id IN (SELECT playlistId FROM cards) LIMIT 1');

const wasDismissed = () => !!row('SELECT 1 FROM general_settings WHERE demo_night_dismissed = 1');

const missingFiles = () =>
  rows<{ filename: string }>('SELECT filename FROM videos WHERE is_demo = 1').filter(
    ({ filename }) => !existsSync(videoFullPath({ filename, is_demo: 1 }) ?? ''),
  ).length;

/** Reads where Demo Night stands, but for whether it is being installed. */
export const readState = (): Omit<DemoNightState, 'installing'> => {
  const playlist = row<DemoPlaylist>('SELECT id, name FROM playlists WHERE is_demo = 1 ORDER BY createdAt LIMIT 1');
  return {
    installed: !!playlist,
    playlistId: playlist?.id ?? null,
    playlistName: playlist?.name ?? null,
    missingFiles: missingFiles(),
    dismissed: wasDismissed(),
    gameReady: hasCardsToPlay(),
  };
};
