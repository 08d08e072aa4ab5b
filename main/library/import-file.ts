import { randomUUID } from 'node:crypto';
import { existsSync, statSync } from 'node:fs';
import { basename, resolve } from 'node:path';
import { errorMessage } from '../../lib/common/error-message.ts';
import { parseMediaFilename } from '../../lib/library/filename-parser.ts';
import { run } from '../database/index.ts';
import type { NamedSong, SongNames } from './song-names.ts';
import { videoFullPath } from './song-paths.ts';

export type ImportResult =
  | { status: 'added'; id: string; needsArtist: boolean }
  | {
      status: 'duplicate';
      id: string;
      /** The file is another one than the song plays. */
      different?: boolean;
      /** A song of Demo Night plays this file from now on, a different one. */
      replacedDemo?: boolean;
    }
  | { status: 'unreadable' | 'errored'; id: null };

/** Judged by size alone: a re-encoded copy of a song counts as different. */
const sameNameDifferentFile = (song: NamedSong, picked: string): boolean => {
  try {
    const own = videoFullPath(song);
    return !!own && resolve(own) !== resolve(picked) && statSync(own).size !== statSync(picked).size;
  } catch {
    return false;
  }
};

interface PickedFile {
  path: string;
  filename: string;
  folder: string;
  /** In seconds; null when it was not read. */
  length: number | null;
}

const pointAt = (song: NamedSong, { filename, folder, length }: PickedFile, names: SongNames) =>
  names.give(filename, song.id, () =>
    run(
      'UPDATE videos SET filename = ?, folder = ?, is_demo = 0, duration = coalesce(?, duration) WHERE id = ?',
      filename,
      folder,
      length,
      song.id,
    ),
  );

/** A file whose name is a song's. The song follows it from Demo Night, or from a place where its file no longer is. */
const settleKnownName = (song: NamedSong, file: PickedFile, names: SongNames): ImportResult => {
  const { path, filename, folder } = file;
  const { id } = song;
  const different = sameNameDifferentFile(song, path);
  if (song.is_demo && existsSync(path)) {
    pointAt(song, file, names);
    console.log(`Demo Night song "${filename}" now plays from the library${folder && ` (${folder})`}`);
    return { status: 'duplicate', id, replacedDemo: different };
  }
  const own = videoFullPath(song);
  if (!song.is_demo && song.folder !== folder && !(own && existsSync(own)) && existsSync(path)) {
    pointAt(song, { ...file, length: null }, names);
    console.log(`Moved "${filename}" to folder "${folder || '(library folder)'}"`);
    return { status: 'duplicate', id };
  }
  return { status: 'duplicate', id, different };
};

/** Makes a new song, with the artist and the title that its file's name tells. */
export const addSong = (
  { filename, folder, length }: Omit<PickedFile, 'path'>,
  names: SongNames,
): ImportResult & { status: 'added' } => {
  const id = randomUUID();
  const { artist, title, confident } = parseMediaFilename(filename);
  if (!confident) console.warn(`Could not determine an artist for ${filename}`);
  names.give(filename, id, () =>
    run(
      'INSERT INTO videos (id, filename, title, artist, duration, folder) VALUES (?, ?, ?, ?, ?, ?)',
      id,
      filename,
      title || filename,
      artist,
      length,
      folder,
    ),
  );
  console.log(`Added video: ${folder && `${folder}/`}${filename}`);
  return { status: 'added', id, needsArtist: !confident };
};

/** Makes a song of one file of the library folder. One bad file is one result, never the end of an import. */
export const importMediaFile = async (
  path: string,
  folder: string,
  { names, lengthOf }: { names: SongNames; lengthOf: (path: string) => Promise<number> },
): Promise<ImportResult> => {
  try {
    const filename = basename(path);
    const known = names.findVideoByName(filename);
    let length: number | null = null;
    if (!known || (known.is_demo && sameNameDifferentFile(known, path))) {
      length = await lengthOf(path).catch((error) => {
        console.error(`Failed to get duration for ${filename}: ${errorMessage(error)}`);
        return null;
      });
    }

    // The name may have become a song's meanwhile, or the known song may be gone. From here to the write nothing waits.
    const song = names.findVideoByName(filename);
    const file = { path, filename, folder, length };
    if (song) return settleKnownName(song, file, names);
    return length === null ? { status: 'unreadable', id: null } : addSong(file, names);
  } catch (error) {
    console.error(`Error processing ${path}: ${errorMessage(error)}`);
    return { status: 'errored', id: null };
  }
};
