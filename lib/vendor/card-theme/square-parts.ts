export type SquarePart = 'artist' | 'title';

/**
 * What a song's square shows, from the top. "Artist Only" shows the title of a song without an artist: nobody could mark an
 * empty square.
 */
export const squareParts = (song: { artist?: unknown } | null | undefined, displayOption?: string): SquarePart[] => {
  if (displayOption === 'Artist - Title') return ['artist', 'title'];
  return displayOption === 'Artist Only' && String(song?.artist ?? '').trim() ? ['artist'] : ['title'];
};
