/** One song: a media file with its wording. A file name is one song, whatever its case, in the whole library. */
export interface Song {
  id: string;
  /** Without its folder, as the disk wrote it. */
  filename: string;
  title: string;
  /** In seconds. */
  duration: number | null;
  artist: string | null;
  /** A JSON list of genre ids. */
  genreIds: string | null;
  tagIds: string | null;
  thumbnail: string | null;
  normalized: number;
  compression: number | null;
  gain: number | null;
  eqGains: string | null;
  /** 1 for a song of Demo Night, whose file lies in the application's own folder. */
  is_demo: number;
  /** Where the file lies in the media library folder: parts with "/" between them, empty for a loose file. */
  folder: string;
  /** The last edit of the song's details; null until the first. */
  updatedAt: string | null;
}

export interface Genre {
  id: string;
  name: string;
  description: string | null;
}

/** The host's changes to a song. `normalized`, `compression` and `gain` are stored and carried; nothing plays by them. */
export interface SongEdit {
  id: string;
  title: string;
  artist: string | null;
  genreIds?: readonly string[] | null;
  normalized: number;
  compression: number | null;
  gain: number | null;
  /** Never stored. */
  eqGains?: string;
}

/** A file's place in the library, as the host reads it. */
export const songPathText = (folder: string | null | undefined, filename: string | null): string =>
  (folder ? `${folder}/` : '') + (filename ?? '');

/** A song that is only heard. */
export const isAudioFile = (path: string): boolean => path.toLowerCase().endsWith('.mp3');
