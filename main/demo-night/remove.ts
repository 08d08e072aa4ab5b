import { readdirSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import type { DemoNightRemoval } from '../../lib/common/demo-night/demo-night.ts';
import { errorMessage } from '../../lib/common/error-message.ts';
import { isPlainMediaName } from '../../lib/demo-night/manifest.ts';
import { dismissDemoNight } from '../account/index.ts';
import { row, rows, transaction } from '../database/index.ts';
import { announce } from '../events.ts';
import { deleteGameHistory } from '../game/index.ts';
import { demoNightDir, playlistsChanged, type RemovedDemoSongs, removeDemoSongs } from '../library/index.ts';
import { readState } from './state.ts';

const LOADED = 'Demo Night is loaded on Play Game. Load another playlist first, then remove it.';

const DEMO_PLAYLISTS = 'SELECT id FROM playlists WHERE is_demo = 1';

const isLoaded = () => !!row(`SELECT 1 FROM game_settings WHERE current_playlist_id IN (${DEMO_PLAYLISTS})`);

const gamesPlayed = () =>
  rows<{ id: string }>(`SELECT id FROM game_history WHERE playlistId IN (${DEMO_PLAYLISTS})`).map(({ id }) => id);

/** Whatever else lies in the folder goes with it, unless a song in it is still needed. */
const deleteFiles = ({ removed, kept }: RemovedDemoSongs) => {
  try {
    const dir = demoNightDir();
    if (kept) for (const name of removed.filter(isPlainMediaName)) rmSync(join(dir, name), { force: true });
    else rmSync(dir, { recursive: true, force: true });
  } catch (error) {
    console.error('Demo Night: could not delete every file:', error);
  }
};

export const previewRemoval = (): DemoNightRemoval => {
  if (isLoaded()) return { success: false, message: LOADED };
  const games = gamesPlayed();
  if (!games.length) return { success: true, preview: true, games: 0, players: 0 };
  const counts = deleteGameHistory(games, { preview: true });
  if (!counts.success) return { success: false, message: counts.error };
  return { success: true, preview: true, games: games.length, players: counts.players };
};

/** Takes Demo Night away with the games played on it. Only songs that the host's own playlists use stay, with their files. */
export const removeDemoNight = (): DemoNightRemoval => {
  if (isLoaded()) return { success: false, message: LOADED };
  try {
    const songs = transaction(() => {
      // The games go first: a playlist that is deleted leaves their records behind, and nobody takes those back.
      const games = gamesPlayed();
      const deleted = games.length ? deleteGameHistory(games) : undefined;
      if (deleted?.success === false) throw new Error(deleted.error);
      dismissDemoNight();
      return removeDemoSongs();
    });
    announce('round-changed');
    playlistsChanged();
    deleteFiles(songs);
    return { success: true, keptSongs: songs.kept, keptIn: songs.keptIn, ...readState(), installing: false };
  } catch (error) {
    console.error('Demo Night: removal failed:', error);
    return { success: false, message: errorMessage(error) };
  }
};

/** What a killed installation has left half fetched. */
export const removeUnfinishedTracks = () => {
  try {
    const dir = demoNightDir();
    for (const name of readdirSync(dir)) if (name.endsWith('.part')) rmSync(join(dir, name), { force: true });
  } catch {
    // Demo Night was never installed.
  }
};
