import type { Genre } from '../../../lib/common/library/song.ts';
import { formatClock } from '../play/clip-plan.ts';

/** A length or a place in a file, to the nearest second. */
export const clockText = (seconds: number): string => formatClock(Math.round(seconds));

export const formatDuration = (duration: number | null): string => (duration ? clockText(duration) : '—');

/** A song's genres as its row stores them; text that is no list names none. */
export const genreIdsOf = ({ genreIds }: { genreIds: string | null }): string[] => {
  try {
    const ids = JSON.parse(genreIds || '[]');
    return Array.isArray(ids) ? ids : [];
  } catch {
    return [];
  }
};

export const genreNames = (genres: readonly Genre[]): ReadonlyMap<string, string> =>
  new Map(genres.map(({ id, name }) => [id, name]));

export const genresText = (song: { genreIds: string | null }, names: ReadonlyMap<string, string>): string =>
  genreIdsOf(song)
    .flatMap((id) => names.get(id) ?? [])
    .join(', ') || '—';
