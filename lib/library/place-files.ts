import { dirname } from 'node:path';
import { relativeFolder, walkable } from './folders.ts';

export interface FileToImport {
  path: string;
  /** Its folder in the library, empty for a loose file; null when the file lies outside. */
  folder: string | null;
  /** The walk through the library never gets there, so no list would show the song. */
  unreachable?: boolean;
}

/** Places each path in the library. The paths come from a page, and from a list that may be old. */
export const placeFiles = (paths: readonly unknown[], library: string | null): FileToImport[] => {
  const folders = new Map<string, string | null>();
  const folderOf = (path: string) => {
    const parent = dirname(path);
    if (!folders.has(parent)) folders.set(parent, relativeFolder(library, parent));
    return folders.get(parent) ?? null;
  };
  return paths.map((path) => {
    if (typeof path !== 'string') return { path: '', folder: null };
    const folder = folderOf(path);
    return { path, folder, unreachable: folder !== null && !walkable(folder) };
  });
};
