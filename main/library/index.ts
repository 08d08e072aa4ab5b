/*
 * Gathers what code elsewhere takes from the library, and connects the library to the pages and to
 * a settings event. The exports are passed on from their own modules; registerLibrary attaches the
 * song and playlist handlers, so the pages' requests find them only once it has run.
 */
import { on } from '../events.ts';
import { registerPlaylists } from './playlist-handlers.ts';
import { settleImportedFolders } from './repair.ts';
import { registerSongs } from './song-handlers.ts';
import { askAboutSongsInPlay, type SongsInPlay } from './songs.ts';

export { importedFolder } from '../../lib/library/found-files.ts';
export { SONGS_EDITED_SINCE_CARDS_SQL } from './card-state.ts';
export { deckPrintedAt, freeDeck, markIssued, notePdfExport, storeDeck, updatePlaylistGrid } from './decks.ts';
export { addDemoPlaylist, type RemovedDemoSongs, removeDemoSongs } from './demo-songs.ts';
export { mediaImportRunning } from './import-run.ts';
export { ffprobePath, getVideoDurationInSeconds } from './media-prober.ts';
export { missingVideos } from './missing-videos.ts';
export { playlistsChanged } from './playlist-events.ts';
export { removePlaylist } from './playlists.ts';
export { Probers } from './probers.ts';
export { applyVideoRepairs } from './relink.ts';
export { repairMissingVideoFiles, settleImportedFolders } from './repair.ts';
export { SongNames } from './song-names.ts';
export { demoNightDir, libraryDirectory, videoFullPath } from './song-paths.ts';
export { deleteVideoRow, videoDeleteBlock } from './songs.ts';

export const registerLibrary = (songsInPlay?: SongsInPlay) => {
  // The playlist tests register the library without this argument, and then the question about
  // songs in play is left unset.
  if (songsInPlay) askAboutSongsInPlay(songsInPlay);
  registerSongs();
  registerPlaylists();
  // Registering alone settles no folders; that waits for the event.
  on('library-folder-changed', settleImportedFolders);
};
