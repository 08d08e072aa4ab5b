import { randomUUID } from 'node:crypto';
import { stat } from 'node:fs/promises';
import { basename, resolve } from 'node:path';
import { isDeepStrictEqual } from 'node:util';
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

/** What the disk says of a picked file whose name is a song's, and of the file that the song plays. */
interface Comparison {
  isThere: boolean;
  songHasFile: boolean;
  /** Judged by size alone: a re-encoded copy of a song counts as different. */
  isDifferent: boolean;
}

const sizeOf = (path: string | null): Promise<number | null> =>
  path
    ? stat(path).then(
        ({ size }) => size,
        () => null,
      )
    : Promise.resolve(null);

const compareFiles = async (song: NamedSong, picked: string): Promise<Comparison> => {
  const own = videoFullPath(song);
  const [ownSize, pickedSize] = await Promise.all([sizeOf(own), sizeOf(picked)]);
  const bothThere = ownSize !== null && pickedSize !== null;
  return {
    isThere: pickedSize !== null,
    songHasFile: ownSize !== null,
    isDifferent: bothThere && resolve(own ?? '') !== resolve(picked) && ownSize !== pickedSize,
  };
};

interface PickedFile {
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
const settleKnownName = (
  song: NamedSong,
  file: PickedFile,
  { isThere, songHasFile, isDifferent }: Comparison,
  names: SongNames,
): ImportResult => {
  const { filename, folder } = file;
  const { id } = song;
  if (song.is_demo && isThere) {
    pointAt(song, file, names);
    console.log(`Demo Night song "${filename}" now plays from the library${folder && ` (${folder})`}`);
    return { status: 'duplicate', id, replacedDemo: isDifferent };
  }
  if (!song.is_demo && song.folder !== folder && !songHasFile && isThere) {
    pointAt(song, { ...file, length: null }, names);
    console.log(`Moved "${filename}" to folder "${folder || '(library folder)'}"`);
    return { status: 'duplicate', id };
  }
  return { status: 'duplicate', id, different: isDifferent };
};

/** Makes a new song, with the artist and the title that its file's name tells. */
export const addSong = (
  { filename, folder, length }: PickedFile,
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
    const readLength = () =>
      lengthOf(path).catch((error) => {
        console.error(`Failed to get duration for ${filename}: ${errorMessage(error)}`);
        return null;
      });
    let length: number | null | undefined;
    for (let known = names.findVideoByName(filename); ; ) {
      const compared = known && (await compareFiles(known, path));
      if (!known || (known.is_demo && compared?.isDifferent)) length ??= await readLength();
      // The name may have become a song's while the disk was read, or the known song another one: that is looked at anew.
      const song = names.findVideoByName(filename);
      if (isDeepStrictEqual(song, known)) {
        // From here to the write nothing waits.
        const file = { filename, folder, length: length ?? null };
        if (song && compared) return settleKnownName(song, file, compared, names);
        return file.length === null ? { status: 'unreadable', id: null } : addSong(file, names);
      }
      known = song;
    }
  } catch (error) {
    console.error(`Error processing ${path}: ${errorMessage(error)}`);
    return { status: 'errored', id: null };
  }
};
