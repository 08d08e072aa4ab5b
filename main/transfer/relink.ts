import { nameKey } from '../../lib/common/library/name-key.ts';
import { songPathText } from '../../lib/common/library/song.ts';
import { rows } from '../database/index.ts';
import { applyVideoRepairs, repairMissingVideoFiles } from '../library/index.ts';
import type { HostDialogs } from './dialogs.ts';

const SHOWN = 10;

/**
 * Offers to point a playlist's songs at files of this library that were renamed or moved. Answers the keys of the old
 * file names that count as found. The playlist is here already, so nothing that goes wrong may fail its import.
 */
export const offerRelink = async (
  playlistId: string,
  playlistName: string,
  ask: HostDialogs['ask'],
): Promise<ReadonlySet<string>> => {
  try {
    const songs = rows<{ videoId: string }>(
      'SELECT DISTINCT videoId FROM playlist_videos WHERE playlistId = ?',
      playlistId,
    );
    const found = await repairMissingVideoFiles({ restrictToIds: songs.map(({ videoId }) => videoId) });
    if ('error' in found || found.healed.length === 0) return new Set();

    const { healed } = found;
    const one = healed.length === 1;
    const more = healed.length > SHOWN ? `\n\n…and ${healed.length - SHOWN} more.` : '';
    const proposals = healed
      .slice(0, SHOWN)
      .map(
        (song) =>
          `• ${songPathText(song.folder, song.filename)}\n     → ${songPathText(song.newFolder, song.newFilename)}`,
      );
    const answer = await ask({
      type: 'question',
      title: 'Repair Media Links',
      message: `${healed.length} ${one ? 'file' : 'files'} in "${playlistName}" ${one ? 'appears' : 'appear'} to have been renamed or moved.`,
      detail: `These entries can be pointed at the matching files already in your library:\n\n${proposals.join('\n')}${more}`,
      buttons: ['Relink Files', 'Leave Them'],
      defaultId: 0,
      cancelId: 1,
    });
    if (answer !== 0) return new Set();
    const repaired = await applyVideoRepairs(healed);
    if ('error' in repaired) return new Set();
    const failed = new Set(repaired.failures.map(({ id }) => id));
    return new Set(healed.filter(({ id }) => !failed.has(id)).map(({ filename }) => nameKey(filename)));
  } catch (error) {
    console.error('Playlist import: file repair pass failed (continuing):', error);
    return new Set();
  }
};
