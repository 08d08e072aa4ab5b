/**
 * Where a song may lie: a folder relative to the media library folder, with "/" between its parts, empty for the library
 * folder itself. Such folders arrive from pages and from import files, so each is rebuilt here before it is stored or made
 * part of a path.
 */
import { realpathSync } from 'node:fs';
import { isAbsolute, join, relative, resolve, sep } from 'node:path';

const MAX_FOLDER_LENGTH = 400;

/** How many folders below the library folder a song may lie. */
export const MAX_DEPTH = 4;

const partsOf = (folder: string) => folder.split('/').filter(Boolean);

/** The folder rebuilt, or null when it could lead out of the library. */
export const cleanFolder = (value: unknown, platform: NodeJS.Platform = process.platform): string | null => {
  if (value === undefined || value === null || value === '') return '';
  if (typeof value !== 'string' || value.length > MAX_FOLDER_LENGTH) return null;
  // biome-ignore lint/suspicious/noControlCharactersInRegex: they are what is refused
  if (/[\0-\x1f]/.test(value)) return null;
  const folder = value.replaceAll('\\', '/');
  if (folder.startsWith('/') || (platform === 'win32' && /^[a-z]:/i.test(folder))) return null;
  const parts = partsOf(folder);
  // Windows drops trailing dots and spaces, so ".. " is ".." there.
  return parts.some((part) => /^[. ]+$/.test(part)) ? null : parts.join('/');
};

const realPath = (path: string): string => {
  try {
    return realpathSync.native(path);
  } catch {
    return resolve(path);
  }
};

/** The folder as seen from the library folder, or null when it lies outside. Links are followed on both sides. */
export const relativeFolder = (library: string | null, folder: string | null): string | null => {
  if (!library || !folder) return null;
  const path = relative(realPath(library), realPath(folder));
  const parts = path.split(sep);
  if (isAbsolute(path) || parts[0] === '..' || parts.some((part) => /[/\\]/.test(part))) return null;
  return cleanFolder(parts.join('/'));
};

/** Whether the walk through the library reaches this folder. A song elsewhere would be missing from every list. */
export const walkable = (folder: string): boolean => {
  const parts = partsOf(folder);
  return parts.length <= MAX_DEPTH && !parts.some((part) => part.startsWith('.'));
};

export const folderPath = (library: string, folder: string): string => join(library, ...partsOf(folder));

/** The name of the playlist made from a folder. */
export const playlistNameFor = (folder: string): string => partsOf(folder).at(-1) ?? '';
