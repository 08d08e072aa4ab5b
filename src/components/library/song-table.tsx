/*
 * Shows songs as rows of a virtual table and hands ticks and edits back to its parent. It keeps no
 * state of its own: the selection comes in as a set of ids, and each change goes out through
 * onSelect as a new set. A box in a row and the table's own picking go through the same function,
 * and so do the pencil and opening a row.
 */
import { Pencil } from 'lucide-react';
import { type Ref, useMemo } from 'react';
import type { Genre, Song } from '../../../lib/common/library/song.ts';
import { Checkbox, type Column, EmptyState, IconButton, VirtualTable } from '../../ui/index.ts';
import { FileKindIcon } from './file-kind-icon.tsx';
import { formatDuration, genreNames, genresText } from './song-details.ts';

/** The library's songs, with one box to tick them all. */
export const SongTable = ({
  ref,
  songs,
  genres,
  selected,
  onSelect,
  onEdit,
}: {
  ref?: Ref<HTMLDivElement>;
  /** As they are to be shown. */
  songs: readonly Song[];
  genres: readonly Genre[];
  /**
   * Ids, not rows. It may hold ids that are not among the songs shown.
   */
  selected: ReadonlySet<string>;
  onSelect: (selected: ReadonlySet<string>) => void;
  onEdit: (song: Song) => void;
}) => {
  // Built once per list of genres, so that each cell looks a name up instead of searching the
  // list.
  const names = useMemo(() => genreNames(genres), [genres]);
  // The length check is needed because every() is true for an empty list, which would show a
  // ticked box over no songs. The box in the head replaces the whole selection: with songs a and b
  // shown and a and c selected, it gives a and b, and c is dropped.
  const allSelected = songs.length > 0 && songs.every(({ id }) => selected.has(id));
  // Adds the id if it is absent and takes it out if it is there. The result is a new set, so the
  // one passed in stays unchanged and React sees a difference.
  const pick = ({ id }: Song) => onSelect(selected.symmetricDifference(new Set([id])));

  const columns: readonly Column<Song>[] = [
    {
      id: 'selected',
      title: 'Selected',
      width: '1.5rem',
      head: (
        <Checkbox
          aria-label="Select all"
          className="align-top"
          checked={allSelected}
          onChange={() => onSelect(new Set(allSelected ? [] : songs.map(({ id }) => id)))}
        />
      ),
      // The box stays out of the tab order; the table reaches the same pick through onPick.
      cell: (song) => (
        <Checkbox
          tabIndex={-1}
          className="align-top"
          aria-label={`Select ${song.title}`}
          checked={selected.has(song.id)}
          onChange={() => pick(song)}
        />
      ),
    },
    {
      id: 'title',
      title: 'Title',
      width: 'minmax(0, 3fr)',
      cell: ({ title, filename }) => (
        <span className="flex items-center gap-3">
          <FileKindIcon path={filename} />
          <span className="truncate">{title}</span>
        </span>
      ),
    },
    {
      id: 'artist',
      title: 'Artist',
      width: 'minmax(0, 2fr)',
      // An empty artist gets the dash as well as a missing one.
      cell: ({ artist }) => artist || '—',
    },
    { id: 'length', title: 'Length', width: '4rem', align: 'end', cell: ({ duration }) => formatDuration(duration) },
    {
      id: 'genres',
      title: 'Genres',
      // Before there is a genre, its column leaves the room to the titles.
      width: genres.length > 0 ? 'minmax(0, 1.5fr)' : '4rem',
      cell: (song) => genresText(song, names),
    },
    {
      id: 'edit',
      title: 'Edit',
      width: '2.25rem',
      cell: (song) => (
        <IconButton tabIndex={-1} compact icon={Pencil} label="Edit" of={song.title} onClick={() => onEdit(song)} />
      ),
    },
  ];

  return (
    <VirtualTable
      ref={ref}
      label="Songs"
      columns={columns}
      rows={songs}
      rowKey={({ id }) => id}
      onOpen={onEdit}
      onPick={pick}
      isPicked={({ id }) => selected.has(id)}
      empty={<EmptyState title="No media found." />}
    />
  );
};
