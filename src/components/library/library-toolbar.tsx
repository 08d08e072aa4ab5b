/*
 * Draws the row of controls above the library's songs: search text, search field, sort order, an
 * optional folder choice and a delete button. It keeps no view of its own. The current view comes
 * in as a prop, and each control hands up just the key it changed, leaving the merging to the
 * owner. The import's progress is the exception: it is read from a hook and drawn only while there
 * is some.
 */
import { Trash2 } from 'lucide-react';
import { Button, type Option, ProgressBar, Reserved, SearchField as SearchBox, Select } from '../../ui/index.ts';
import { type Progress, useImportProgress } from './adding/running-import.ts';
import { type SearchField, searchFields } from './song-search.ts';

/**
 * Taken apart as text by the media library screen: a value starting with "title" sorts by title,
 * any other by artist, and the ending "desc" reverses it. A new order has to fit that pattern.
 */
export type SongOrder = 'title-asc' | 'title-desc' | 'artist-asc' | 'artist-desc';

const songOrders: readonly Option<SongOrder>[] = [
  { value: 'title-asc', label: 'Title A–Z' },
  { value: 'title-desc', label: 'Title Z–A' },
  { value: 'artist-asc', label: 'Artist A–Z' },
  { value: 'artist-desc', label: 'Artist Z–A' },
];

/** What narrows and orders the library's songs. */
export interface SongView {
  readonly text: string;
  readonly field: SearchField;
  readonly order: SongOrder;
  /** "" for all folders. */
  readonly folder: string;
}

/** Stands in the gap above the toolbar, which is there anyway. */
const ImportProgress = ({ progress: { processed, total } }: { progress: Progress }) => (
  <div className="absolute inset-x-0 -top-5 flex h-4 items-center gap-4">
    <p className="shrink-0 text-small tabular-nums">
      Importing {processed}/{total}…
    </p>
    <div className="flex-1">
      <ProgressBar label="Import" percent={(100 * processed) / Math.max(total, 1)} />
    </div>
  </div>
);

export const LibraryToolbar = ({
  view,
  onChange,
  hasFolders,
  folders,
  selected,
  onDelete,
}: {
  view: SongView;
  /**
   * Gets a single key, such as { folder: '' } for all folders, so the receiver has to merge it
   * into the view it holds.
   */
  onChange: (changes: Partial<SongView>) => void;
  /**
   * Decides whether the folder choice is there at all. It can be true while the folders themselves
   * are still null.
   */
  hasFolders: boolean;
  /** Null until they are known: their list keeps its place meanwhile. */
  folders: readonly string[] | null;
  selected: number;
  onDelete: () => void;
}) => {
  // The bar divides by at least 1, so 0 of 0 gives 0 percent instead of NaN, and 3 of 12 gives 25.
  const progress = useImportProgress();
  return (
    <div className="relative flex gap-3">
      {progress && <ImportProgress progress={progress} />}
      <SearchBox
        label="Search…"
        value={view.text}
        onChange={(text) => onChange({ text })}
        className="min-w-40 flex-1"
      />
      <Select
        aria-label="Search by"
        value={view.field}
        options={searchFields}
        onChange={(field) => onChange({ field })}
        className="w-38! shrink-0"
      />
      <Select
        aria-label="Sort by"
        value={view.order}
        options={songOrders}
        onChange={(order) => onChange({ order })}
        className="w-34! shrink-0"
      />
      {hasFolders && (
        <Reserved shown={folders !== null} className="w-44 shrink-0">
          <Select
            aria-label="Folder"
            value={view.folder}
            options={[
              { value: '', label: 'All folders' },
              ...(folders ?? []).map((path) => ({ value: path, label: path })),
            ]}
            onChange={(folder) => onChange({ folder })}
          />
        </Reserved>
      )}
      <Reserved shown={selected > 0} className="ml-4 shrink-0">
        <Button look="destructive" icon={Trash2} className="min-w-49 tabular-nums" onClick={onDelete}>
          Delete {selected} selected
        </Button>
      </Reserved>
    </div>
  );
};
