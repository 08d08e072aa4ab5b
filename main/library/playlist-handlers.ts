/*
 * Binds the playlist channels to the functions that do the work, dropping the caller, which none
 * of them needs. What a function returns is the page's answer, such as the new id from
 * add-playlist.
 */
import { handle, listen } from '../shell/index.ts';
import { duplicatePlaylist } from './copy-playlist.ts';
import { openPlaylistEditor } from './playlist-editor.ts';
import {
  addPlaylist,
  deleteSongsOf,
  dismissStaleCardWarning,
  getPlaylist,
  insertSong,
  listPlaylists,
  savePlaylist,
  updatePlaylist,
} from './playlists.ts';

export const registerPlaylists = () => {
  handle('get-playlists', listPlaylists);
  handle('get-playlist', (_caller, id) => getPlaylist(id));
  handle('add-playlist', (_caller, playlist) => addPlaylist(playlist));
  // Marks the cards out of date even if nothing changed, whereas save-playlist keeps them while
  // the set of songs is the same.
  handle('update-playlist', (_caller, playlist) => updatePlaylist(playlist));
  handle('add-playlist-video', (_caller, song) => insertSong(song));
  handle('delete-all-playlist-videos', (_caller, id) => deleteSongsOf(id));
  handle('save-playlist', (_caller, playlist) => savePlaylist(playlist));
  handle('duplicate-playlist', (_caller, copy) => duplicatePlaylist(copy));
  handle('dismiss-stale-card-warning', (_caller, id) => dismissStaleCardWarning(id));
  listen('open-playlist-editor', (_caller, data) => openPlaylistEditor(data));
};
