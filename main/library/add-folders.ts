/*
 * Turns folders of the media library into songs and, on request, into playlists. A preview tells
 * beforehand which names the playlists would get. The adding runs as one media import, so it is
 * refused while another is under way. ImportRun takes the files of the folders laid end to end,
 * and the loop around it cuts the results back into folders. A playlist is written as soon as its
 * folder is done, so an import that stops halfway keeps those made before.
 */
import { join } from 'node:path';
import { errorMessage } from '../../lib/common/error-message.ts';
import { type AddFoldersAnswer, type CreatedPlaylist, newFolderOutcome } from '../../lib/common/library/import.ts';
import type { FoldersToAdd, MediaFolder, PickedFolders } from '../../lib/common/library/media-folders.ts';
import { folderPath, playlistNameFor } from '../../lib/library/folders.ts';
import { uniquePlaylistName } from '../../lib/library/playlist-name.ts';
import { readLibrary } from '../../lib/library/read-library.ts';
import { noteMilestone } from '../account/index.ts';
import { rows, transaction } from '../database/index.ts';
import type { PushTarget } from '../shell/index.ts';
import { librarySongNames, noLibraryList } from './add-media.ts';
import { ImportRun, oneMediaImport } from './import-run.ts';
import { playlistsChanged } from './playlist-events.ts';
import { addPlaylist, insertSongs } from './playlists.ts';
import { libraryOnDisk, whyNoLibrary } from './song-paths.ts';

/**
 * Read afresh at each call, so createFolderPlaylist sees the playlists made for the folders before
 * it.
 */
const playlistNames = (): string[] => rows<{ name: string }>('SELECT name FROM playlists').map(({ name }) => name);

/** The folders inside the media library folder that hold songs. */
export const listMediaFoldersToAdd = async (): Promise<FoldersToAdd> => {
  try {
    const library = await libraryOnDisk();
    if (!library) return noLibraryList();
    return { success: true, ...(await readLibrary('foldersToAdd', [library])) };
  } catch (error) {
    console.error('list-media-folders-to-add error:', error);
    return { success: false, reason: 'error', message: errorMessage(error) };
  }
};

/** Tells what adding the picked folders would make, with the names their playlists would get. */
export const describeFolders = async (picked: readonly string[]): Promise<PickedFolders> => {
  const library = await libraryOnDisk();
  const wanted = library ? await readLibrary('pickedFolders', [library, picked]) : [];
  const existing = playlistNames();
  const lowerCase = new Set(existing.map((name) => name.toLowerCase()));
  // Grows with the names given out here, while lowerCase keeps to the stored ones. With "ROCK"
  // stored, the folders 80s/Rock and 90s/rock get "Rock (2)" and "rock (3)", and both say that the
  // playlist exists.
  const taken = [...existing];
  const folders = wanted.map(({ folder, files }) => {
    const name = playlistNameFor(folder);
    const newPlaylistName = uniquePlaylistName(name, taken);
    // A folder without files will get no playlist, so it must not use up a name.
    if (files.length) taken.push(newPlaylistName);
    return {
      folder,
      name,
      files: files.length,
      playlistExists: lowerCase.has(name.toLowerCase()),
      newPlaylistName,
    };
  });
  return { canceled: folders.length === 0, folders };
};

/** Names and writes a folder's playlist at once, so that no two get one name. */
const createFolderPlaylist = (folder: string, songs: ReadonlySet<string>): CreatedPlaylist =>
  transaction(() => {
    const name = uniquePlaylistName(playlistNameFor(folder), playlistNames());
    // The playlist and its songs stand or fall together: when insertSongs throws, the transaction
    // takes this row back too.
    const id = addPlaylist({ name });
    insertSongs(
      id,
      Array.from(songs, (videoId) => ({ videoId })),
    );
    return { id, name, songs: songs.size };
  });

/** Makes songs of everything in the picked folders, and on request a playlist of each. */
export const addFolders = (
  picked: readonly string[],
  options: { createPlaylists?: boolean } | undefined,
  page: PushTarget,
): Promise<AddFoldersAnswer> =>
  oneMediaImport(async () => {
    const outcome = newFolderOutcome();
    const library = await libraryOnDisk();
    if (!library) return { success: false, message: whyNoLibrary('Media library folder not set.'), ...outcome };
    const createPlaylists = options?.createPlaylists === true;

    const wanted = await readLibrary('pickedFolders', [library, picked]);
    // The order matters, because the loop below takes as many results for a folder as it has
    // files. Of two folders with 3 and 2 files, results 1 to 3 belong to the first, 4 and 5 to the
    // second.
    const files = wanted.flatMap(({ folder, files }) =>
      files.map((name) => ({ path: join(folderPath(library, folder), name), folder })),
    );
    // Leaving the scope disposes the run and its probers, also when something throws.
    using importRun = new ImportRun(library, files, page);
    for (const folder of wanted) {
      // Keeps the order of the files, and holds a song once when two files lead to it.
      const songs = new Set<string>();
      let handled = 0;
      for (; handled < folder.files.length; handled += 1) {
        const imported = await importRun.next();
        if (!imported) break;
        // A duplicate has an id as well, so songs that the library already had join the playlist;
        // an unreadable file has none.
        if (imported.id) songs.add(imported.id);
      }
      // Its playlist would miss the songs left behind.
      if (handled < folder.files.length) break;

      const name = playlistNameFor(folder.folder);
      // A folder without files gets here too, since 0 handled of 0 counts as complete.
      if (songs.size === 0) outcome.empty.push(name);
      else if (createPlaylists) {
        // The songs are in the library by now, so a playlist that fails is noted by name and the
        // next folder goes on.
        try {
          outcome.playlists.push(createFolderPlaylist(folder.folder, songs));
        } catch (error) {
          const reason = errorMessage(error);
          console.error(`Add Folder: could not create a playlist for "${folder.folder}": ${reason}`);
          outcome.playlistsFailed.push(name);
        }
      }
    }

    const { counts } = importRun;
    console.log(
      `Add folders completed - Folders: ${wanted.length}, Added: ${counts.added}, Duplicates: ${counts.duplicates}, ` +
        `Unreadable: ${counts.unreadable}, Errored: ${counts.errored}, Playlists: ${outcome.playlists.length}`,
    );
    if (counts.added) noteMilestone('media_imported', { count: counts.added });
    if (outcome.playlists.length) {
      noteMilestone('playlist_built', { via: 'folder' });
      playlistsChanged();
    }
    // An import that was cut short answers success as well; counts.stopped tells how many files
    // were left.
    return { success: true, ...outcome, ...counts };
  });

/** The folders of the library and the songs in each, as the disk has them. */
export const listMediaFolders = async (): Promise<MediaFolder[]> => {
  try {
    const library = await libraryOnDisk();
    return library ? await readLibrary('foldersWithFiles', [library, librarySongNames()]) : [];
  } catch (error) {
    console.error('get-media-folders error:', error);
    return [];
  }
};
