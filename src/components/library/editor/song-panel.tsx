import type { ReactNode } from 'react';
import { SearchField as SearchBox, Select } from '../../../ui/index.ts';
import { FileKindIcon } from '../file-kind-icon.tsx';
import { type SearchField, searchFields } from '../song-search.ts';

export interface Search {
  readonly text: string;
  readonly field: SearchField;
}

export const everySong: Search = { text: '', field: 'title-artist' };

/** One of the editor's two lists, under the search that narrows it. */
export const SongPanel = ({
  label,
  search,
  onSearch,
  filter,
  children,
}: {
  /** Names the list of search fields: "Search the library by". */
  label: string;
  search: Search;
  onSearch: (search: Search) => void;
  /** What else narrows the list. */
  filter?: ReactNode;
  children: ReactNode;
}) => (
  <section className="flex min-h-0 min-w-0 flex-col gap-3">
    <div className="flex gap-3">
      <SearchBox
        label="Search…"
        value={search.text}
        onChange={(text) => onSearch({ ...search, text })}
        className="min-w-0 flex-1"
      />
      <Select
        aria-label={label}
        value={search.field}
        options={searchFields}
        onChange={(field) => onSearch({ ...search, field })}
        className="w-38! shrink-0"
      />
      {filter}
    </div>
    {children}
  </section>
);

/** The head of either list, with what acts on all of it. */
export const PanelHeading = ({ action, children }: { action?: ReactNode; children: ReactNode }) => (
  <span className="flex h-9 items-center justify-between gap-3">
    <h2 className="font-semibold text-body text-ink">{children}</h2>
    {action}
  </span>
);

/** The wording of a row in either list. */
export const SongWording = ({
  filename,
  title,
  artist,
}: {
  filename: string;
  title: string;
  artist: string | null | undefined;
}) => (
  <span className="flex min-w-0 flex-1 items-center gap-3">
    <FileKindIcon path={filename} />
    <span className="min-w-0 flex-3 truncate">{title}</span>
    <span className="min-w-0 flex-2 truncate text-muted">{artist || '—'}</span>
  </span>
);
