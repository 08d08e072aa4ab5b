import { nameKey } from '../../../lib/common/library/name-key.ts';
import type { Option } from '../../ui/index.ts';

export type SearchField = 'title-artist' | 'title' | 'artist';

export const searchFields: readonly Option<SearchField>[] = [
  { value: 'title-artist', label: 'Title + Artist' },
  { value: 'title', label: 'Title' },
  { value: 'artist', label: 'Artist' },
];

interface Wording {
  readonly title?: string | null;
  readonly artist?: string | null;
}

/** Tells whether a song is what the host types for; a blank text finds every song. */
export const songSearch = (text: string, field: SearchField): ((song: Wording) => boolean) => {
  const wanted = nameKey(text.trim());
  const found = (wording: string | null | undefined) => nameKey(wording).includes(wanted);
  return ({ title, artist }) => !wanted || (field !== 'artist' && found(title)) || (field !== 'title' && found(artist));
};

const words = new Intl.Collator();

/** Sorts by a text as the host's language does; what has none comes first, and equal rows keep their order. */
export const byText =
  <Row>(textOf: (row: Row) => string | null | undefined, descending = false) =>
  (a: Row, b: Row): number => {
    const order = words.compare(textOf(a) ?? '', textOf(b) ?? '');
    return descending ? -order : order;
  };
