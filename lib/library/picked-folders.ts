import { existsSync } from 'node:fs';
import { cleanFolder, folderPath, relativeFolder, walkable } from './folders.ts';
import { mediaInFolder } from './media-tree.ts';

/** A folder of the library and the names of the songs directly in it. */
export interface SongFolder {
  folder: string;
  files: string[];
}

/** The folders a page picked, never taken on its word: each once, inside the library and where the walk can see it. */
export const pickedFolders = (library: string, picked: unknown): SongFolder[] => {
  const folders = new Set((Array.isArray(picked) ? picked : []).map((value) => cleanFolder(value)));
  return [...folders].flatMap((folder) => {
    if (!folder || !walkable(folder)) return [];
    const path = folderPath(library, folder);
    return existsSync(path) && relativeFolder(library, path) !== null ? [{ folder, files: mediaInFolder(path) }] : [];
  });
};
