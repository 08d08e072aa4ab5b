/*
 * Lists the playlists in a virtual table, with their song count, grid, dates, card status and row
 * actions. It changes nothing itself: each action button hands its whole row to one of the owner's
 * callbacks, and opening a row does the same as its Edit button. The columns are put together on
 * each render, since they depend on those callbacks, on the playlist being opened and on whether
 * there is room for the dates.
 */
import { Copy, FileUp, Pencil, Trash2 } from 'lucide-react';
import { gridLabel } from '../../../../lib/common/cards/grid.ts';
import type { PlaylistRow } from '../../../../lib/common/library/playlist.ts';
import { type Column, formatDisplayDate, IconButton, useNarrow, VirtualTable } from '../../../ui/index.ts';
import { CardStatusLabel } from '../../cards/card-status-label.tsx';

type Act = (playlist: PlaylistRow) => void;

/**
 * A missing stamp gives an empty cell and never reaches the formatter.
 */
const dateText = (stamp: string | null) => (stamp ? formatDisplayDate(stamp) : '');

export const PlaylistTable = ({
  playlists,
  opening,
  onEdit,
  onExport,
  onDuplicate,
  onDelete,
  onDismissed,
}: {
  playlists: readonly PlaylistRow[];
  /** The id of the one whose editor is on its way. */
  opening: string | null;
  onEdit: Act;
  onExport: Act;
  onDuplicate: Act;
  onDelete: Act;
  /** A row's warning about printed cards was dismissed. */
  onDismissed: () => void;
}) => {
  const narrow = useNarrow();
  // Kept apart from the other columns so that a narrow layout can leave out both at once.
  const dates: readonly Column<PlaylistRow>[] = [
    { id: 'created', title: 'Created', width: '6rem', cell: ({ createdAt }) => dateText(createdAt) },
    { id: 'updated', title: 'Updated', width: '6rem', cell: ({ updatedAt }) => dateText(updatedAt) },
  ];
  const columns: readonly Column<PlaylistRow>[] = [
    { id: 'name', title: 'Name', cell: ({ name }) => name },
    { id: 'songs', title: 'Songs', width: '3rem', align: 'end', cell: ({ songCount }) => songCount },
    {
      id: 'grid',
      title: 'Grid',
      width: '3rem',
      // Only a missing grid size falls back to 4. Any number, even 0, is passed on as it is.
      cell: ({ grid_size, has_free_space }) => gridLabel(grid_size ?? 4, has_free_space),
    },
    ...(narrow ? [] : dates),
    {
      id: 'cards',
      title: 'Cards',
      width: '10rem',
      // Unlike the row actions, a dismissal names no playlist, so the owner cannot tell which row
      // to refresh and has to read the list again.
      cell: (playlist) => <CardStatusLabel playlist={playlist} onDismissed={onDismissed} />,
    },
    {
      id: 'actions',
      title: 'Actions',
      width: '10rem',
      // Only Edit can be busy, in the one row whose id equals the opening one. Delete stands apart
      // by a margin, away from the harmless actions.
      cell: (playlist) => (
        <span className="flex">
          <IconButton
            compact
            icon={Pencil}
            label="Edit"
            of={playlist.name}
            busy={opening === playlist.id}
            onClick={() => onEdit(playlist)}
          />
          <IconButton compact icon={FileUp} label="Export" of={playlist.name} onClick={() => onExport(playlist)} />
          <IconButton compact icon={Copy} label="Duplicate" of={playlist.name} onClick={() => onDuplicate(playlist)} />
          <IconButton
            compact
            icon={Trash2}
            label="Delete"
            of={playlist.name}
            destructive
            className="ml-4"
            onClick={() => onDelete(playlist)}
          />
        </span>
      ),
    },
  ];
  return (
    <VirtualTable
      label="Playlists"
      columns={columns}
      rows={playlists}
      rowKey={({ id }) => id}
      rowHeight={52}
      onOpen={onEdit}
    />
  );
};
