import type { Song } from '../common/library/song.ts';

/** What describes a song wherever it goes: in exports, in imports and in the library's own file. */
export const SONG_DETAILS = [
  'filename',
  'title',
  'duration',
  'artist',
  'genreIds',
  'tagIds',
  'thumbnail',
  'normalized',
  'compression',
  'gain',
] as const satisfies readonly (keyof Song)[];
