/*
 * Packs one playlist into an archive of two texts: the data for the import and a readable note of
 * the videos it needs. Everything is read from the database before the dialog opens, so what the
 * host changes while choosing a path does not reach the file. An unknown playlist, a cancelled
 * dialog and a thrown error all come back as answers.
 */
import type { SavedAnswer } from '../../lib/common/answers.ts';
import { errorMessage } from '../../lib/common/error-message.ts';
import { replaceFile } from '../../lib/files/replace-file.ts';
import { writeArchive } from '../../lib/transfer/archive.ts';
import type { Row } from '../../lib/transfer/configuration-file.ts';
import { jsonPieces } from '../../lib/transfer/json-pieces.ts';
import { requiredVideos, requiredVideosText, travellingSong } from '../../lib/transfer/playlist-file.ts';
import { row, rows } from '../database/index.ts';
import { applicationVersion } from '../shell/index.ts';
import type { HostDialogs } from './dialogs.ts';
import { ARCHIVE_FILTERS, today } from './questions.ts';

/**
 * Collects its rows without waiting anywhere, so no other work of this thread can change the
 * playlist between the queries.
 */
const gather = (playlist: Row & { name: string }) => {
  const { id, name: playlistName } = playlist;
  const songs = rows<Row>(
    `SELECT videos.* FROM playlist_videos JOIN videos ON videos.id = playlist_videos.videoId
     WHERE playlist_videos.playlistId = ? ORDER BY playlist_videos.rowid`,
    String(id),
  );
  // Taken once, so that the metadata and the note carry the same moment and version.
  const [exportDate, appVersion] = [new Date().toISOString(), applicationVersion];
  const names = requiredVideos(songs);
  const schemaVersion = rows<Row>('PRAGMA schema_version');
  const data = {
    metadata: { exportDate, schemaVersion, appVersion, playlistName, requiredVideos: names },
    playlist,
    videos: songs.map(travellingSong),
    playlist_videos: rows<Row>(
      'SELECT id, playlistId, videoId, startTime FROM playlist_videos WHERE playlistId = ? ORDER BY rowid',
      String(id),
    ),
    cards: rows<Row>(
      'SELECT id, playlistId, grid, cardNumber FROM cards WHERE playlistId = ? ORDER BY rowid',
      String(id),
    ),
  };
  return { data, note: requiredVideosText({ playlistName, exportDate, appVersion }, names) };
};

/** More would not fit into a file name together with what stands around it. */
const MOST_CHARACTERS = 200;

/**
 * Each character outside A-Z, a-z and 0-9 becomes an underscore before the cut, so "Quiz Night!"
 * gives Quiz_Night_ and no path separator gets into the name. A name written wholly in other
 * letters turns into underscores alone.
 */
const fileName = (playlistName: string) =>
  `tavelo-bingo-playlist-${playlistName.replaceAll(/[^A-Za-z0-9]/g, '_').slice(0, MOST_CHARACTERS)}-${today()}.zip`;

/** Writes one playlist with its songs' details and its cards to a file the host picks. */
export const exportPlaylist = async (id: string, { chooseSaveFile }: HostDialogs): Promise<SavedAnswer> => {
  try {
    const playlist = row<Row & { name: string }>('SELECT * FROM playlists WHERE id = ?', id);
    if (!playlist) return { success: false, error: 'Playlist not found' };
    const { data, note } = gather(playlist);

    const path = await chooseSaveFile({
      title: 'Export Playlist',
      defaultPath: fileName(playlist.name),
      filters: ARCHIVE_FILTERS,
    });
    // Nothing has been written yet, so a cancelled dialog leaves nothing behind.
    if (!path) return { success: false, canceled: true };
    await replaceFile(path, async (archive) => {
      await writeArchive(archive, [
        { name: 'data.json', text: jsonPieces(data) },
        { name: 'required-videos.txt', text: [note] },
      ]);
    });
    return { success: true, path };
  } catch (error) {
    console.error('Playlist export error:', error);
    return { success: false, error: errorMessage(error) };
  }
};
