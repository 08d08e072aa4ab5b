/*
 * Connects the page's requests about songs, genres, media folders and library files to the
 * functions that do the work. Requests that need a path from the host open a dialog here first,
 * and go on only when something was chosen. The caller's window is passed along where a dialog or
 * a progress message needs it, and dropped elsewhere.
 */
import { readdir } from 'node:fs/promises';
import { MEDIA_EXTENSIONS } from '../../lib/library/file-types.ts';
import { type Caller, chooseFiles, chooseSaveFile, type FileFilter, handle, push } from '../shell/index.ts';
import { addFolders, describeFolders, listMediaFolders, listMediaFoldersToAdd } from './add-folders.ts';
import { addMedia, listMediaToAdd } from './add-media.ts';
import { readLibraryFile, writeLibraryFile } from './library-file.ts';
import { applyVideoMatch, applyVideoRepairs, revertVideoMatch, swapVideoFile } from './relink.ts';
import { repairMissingVideoFiles } from './repair.ts';
import { libraryDirectory } from './song-paths.ts';
import {
  addGenre,
  deleteSong,
  deleteSongs,
  getSong,
  listGenres,
  listSongs,
  songPath,
  updateSong,
  videoDeleteBlock,
} from './songs.ts';

const LIBRARY_FILES: readonly FileFilter[] = [{ name: 'JSON', extensions: ['json'] }];

/**
 * Spread into the options of a dialog; without a library folder it adds no key at all, so the
 * dialog opens where it would by itself.
 */
const startingInLibrary = () => {
  const library = libraryDirectory();
  return library ? { defaultPath: library } : {};
};

const selectLibraryDir = async ({ window }: Caller) => {
  const [dirPath] = (await chooseFiles(window, { title: 'Choose Media Library Folder', folder: true })) ?? [];
  if (!dirPath) return null;
  // Only the folder's own entries are read, not those of its subfolders. A folder that cannot be
  // read rejects the request.
  const names = await readdir(dirPath);
  return { dirPath, videos: names.filter((name) => /\.(?:mp4|mkv)$/.test(name)) };
};

const selectVideoFiles = async ({ window }: Caller) => {
  const filters = [{ name: 'Videos', extensions: ['mp4', 'mkv'] }];
  const filePaths = await chooseFiles(window, {
    title: 'Choose Videos',
    multiple: true,
    filters,
    ...startingInLibrary(),
  });
  // A cancelled dialog gives no list, which is answered as an empty one, so the page can go
  // through filePaths either way.
  return { canceled: !filePaths, filePaths: filePaths ?? [] };
};

/**
 * Answers null when the host cancels, else the new file name or a refusal. The dialog merely
 * starts in the library and the host can leave it, so swapVideoFile checks where the file lies.
 */
const swapFile = async ({ window }: Caller, id: string) => {
  const filters = [{ name: 'Media Files', extensions: [...MEDIA_EXTENSIONS] }];
  const [path] = (await chooseFiles(window, { title: 'Choose Media File', filters, ...startingInLibrary() })) ?? [];
  return path ? swapVideoFile(id, path) : null;
};

/**
 * A cancelled dialog answers success as false; a write that fails rejects instead.
 */
const exportLibrary = async ({ window }: Caller) => {
  const path = await chooseSaveFile(window, { title: 'Export Media Library', filters: LIBRARY_FILES });
  if (path) await writeLibraryFile(path);
  return { success: !!path };
};

/**
 * The two outcomes have different keys: success is false after a cancel, canceled is false after
 * an import. An import that throws rejects the request, so the second answer means it ran to its
 * end.
 */
const importLibrary = async ({ window }: Caller) => {
  const filePaths = await chooseFiles(window, { title: 'Import Media Library', filters: LIBRARY_FILES });
  const [path] = filePaths ?? [];
  if (!path) return { success: false as const };
  await readLibraryFile(path);
  return { canceled: false as const, filePaths: [path] };
};

export const registerSongs = () => {
  handle('get-videos', listSongs);
  handle('get-video', (_caller, id) => getSong(id));
  handle('update-video', (_caller, song) => updateSong(song));
  handle('delete-video', (_caller, id) => deleteSong(id));
  handle('delete-videos', (_caller, ids, options) => deleteSongs(ids, options));
  // No block means the song may go; that holds for an unknown id too, as nothing needs it.
  handle('can-delete-video', (_caller, id) => videoDeleteBlock(id) ?? { canDelete: true as const });
  handle('get-video-full-path', (_caller, id) => songPath(id));
  handle('get-genres', listGenres);
  handle('add-genre', (_caller, genre) => addGenre(genre));
  handle('export-library', exportLibrary);
  handle('import-library', importLibrary);

  handle('list-media-to-add', listMediaToAdd);
  handle('add-videos', ({ window }, paths) => addMedia(paths, window));
  handle('list-media-folders-to-add', listMediaFoldersToAdd);
  handle('select-media-folders', (_caller, folders) => describeFolders(folders));
  handle('add-media-folders', ({ window }, folders, options) => addFolders(folders, options, window));
  handle('get-media-folders', listMediaFolders);
  handle('select-library-dir', selectLibraryDir);
  handle('select-video-files', selectVideoFiles);

  // Progress is pushed to the asking window while the request is still open; the plan itself comes
  // as the answer.
  handle('check-video-files', ({ window }) =>
    repairMissingVideoFiles({ onProgress: (progress) => push(window, 'check-videos-progress', progress) }),
  );
  handle('apply-video-repairs', (_caller, entries) => applyVideoRepairs(entries));
  handle('apply-video-match', (_caller, id, filename, folder) => applyVideoMatch(id, filename, folder));
  handle('revert-video-match', (_caller, id, filename, folder) => revertVideoMatch(id, filename, folder));
  // The page sends only the id. The path comes from the dialog, unlike the two requests above,
  // where the page names the file.
  handle('swap-video-file', swapFile);
};
