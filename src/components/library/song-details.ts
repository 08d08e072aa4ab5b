import type { Genre } from '../../../lib/common/library/song.ts';

/** Minutes and seconds, "83:20"; minutes are not carried into hours. */
export const clockText = (seconds: number): string => {
  const whole = Math.round(seconds);
  return `${Math.floor(whole / 60)}:${String(whole % 60).padStart(2, '0')}`;
};

export const lengthText = (duration: number | null): string => (duration ? clockText(duration) : '—');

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
