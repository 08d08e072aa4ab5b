import type { MediaFolder } from '../../../lib/common/library/media-folders.ts';
import type { Song } from '../../../lib/common/library/song.ts';

/** The folders a list of songs can be narrowed to. A folder takes in the songs of the folders below it. */
export interface MediaFolderIndex {
  /** In the library's order, a parent before the folders below it. */
  readonly folders: readonly string[];
  readonly has: (folder: string, filename: string) => boolean;
}

export const mediaFolderIndex = (mediaFolders: readonly MediaFolder[]): MediaFolderIndex => {
  const songsIn = new Map<string, Set<string>>();
  for (const { folder, files } of mediaFolders) {
    const parts = folder.split('/');
    for (let depth = 1; depth <= parts.length; depth += 1) {
      const path = parts.slice(0, depth).join('/');
      const songs = songsIn.get(path) ?? new Set();
      songsIn.set(path, songs);
      for (const file of files) songs.add(file);
    }
  }
  return { folders: [...songsIn.keys()], has: (folder, filename) => songsIn.get(folder)?.has(filename) ?? false };
};

/** Whether there are folders to choose from. The disk takes a moment to tell; until then the songs' own folders do. */
export const hasFolders = (mediaFolders: readonly MediaFolder[] | null, songs: readonly Pick<Song, 'folder'>[]) =>
  mediaFolders ? mediaFolders.length > 0 : songs.some(({ folder }) => folder);

/** The folder the host chose, or all of them ("") when it has gone since. */
export const listedFolder = (index: MediaFolderIndex, chosen: string): string =>
  index.folders.includes(chosen) ? chosen : '';
