/*
 * Ties each media-library operation to a channel name and a call signature, for code on both ends
 * of the bridge to share. Calls that ask for an answer are built with `request`; the one `push`
 * reports import progress while songs are being added. File repair runs through several members:
 * `checkFiles` answers with a plan or a refusal, `applyRepairs` takes a list of entries, and
 * single songs go through `swapFile`, `applyMatch` and `revertMatch`.
 */
import type { DeletedSongs } from '../library/delete-songs.ts';
import type { AddFoldersAnswer, AddMediaAnswer, ImportProgress } from '../library/import.ts';
import type { MediaFolder } from '../library/media-folders.ts';
import type { Refused, RelinkAnswer, RepairEntry, RepairPlan, RepairsAnswer } from '../library/repair.ts';
import type { Genre, Song, SongEdit } from '../library/song.ts';
import { as, push, request } from './define.ts';

/**
 * Shared by `applyMatch` and `revertMatch`, so undoing a match takes the same arguments as making
 * it. All three are strings, so swapping filename and folder would still pass the type check.
 */
type Relink = (id: string, filename: string, folder: string) => RelinkAnswer;

/** The media library: songs, adding them, and finding their files again. */
export const videos = {
  list: request('get-videos', as<() => Song[]>()),
  get: request('get-video', as<(id: string) => Song | undefined>()),
  add: request('add-videos', as<(paths: readonly string[]) => AddMediaAnswer>()),
  addFolders: request(
    'add-media-folders',
    as<(folders: readonly string[], options?: { createPlaylists?: boolean }) => AddFoldersAnswer>(),
  ),
  listFolders: request('get-media-folders', as<() => MediaFolder[]>()),
  update: request('update-video', as<(song: SongEdit) => void>()),
  /** A preview only tells what would go. */
  deleteMany: request('delete-videos', as<(ids: readonly string[], options?: { preview?: boolean }) => DeletedSongs>()),
  getFullPath: request('get-video-full-path', as<(id: string) => string | null>()),
  checkFiles: request('check-video-files', as<() => RepairPlan | Refused>()),
  swapFile: request('swap-video-file', as<(id: string) => string | null | Refused>()),
  applyMatch: request('apply-video-match', as<Relink>()),
  applyRepairs: request('apply-video-repairs', as<(entries: readonly RepairEntry[]) => RepairsAnswer>()),
  revertMatch: request('revert-video-match', as<Relink>()),
  getGenres: request('get-genres', as<() => Genre[]>()),
  addGenre: request('add-genre', as<(genre: { name: string }) => void>()),
  exportLibrary: request('export-library', as<() => { success: boolean }>()),
  importLibrary: request('import-library', as<() => { success: false } | { canceled: false; filePaths: string[] }>()),
  onAddProgress: push('add-videos-progress', as<(progress: ImportProgress) => void>()),
};
