import type { PlaylistWithCards } from '../../../lib/common/cards/deck.ts';
import { gridLabel, isPrintableGrid } from '../../../lib/common/cards/grid.ts';
import { Button, type Column, formatDisplayDate, Tooltip, useNarrow, VirtualTable } from '../../ui/index.ts';
import { CardStatusLabel } from './card-status-label.tsx';

/** Every playlist with its deck. */
export const DeckTable = ({
  playlists,
  busy,
  exporting,
  exportLabel,
  onDismissed,
  onGenerate,
  onPrint,
}: {
  playlists: readonly PlaylistWithCards[];
  /** A deck is being made or printed; no other can be meanwhile. */
  busy: boolean;
  /** The playlist whose deck is being printed, and what its button says. */
  exporting: string | null;
  exportLabel: string;
  onDismissed: () => void;
  onGenerate: (playlist: PlaylistWithCards) => void;
  onPrint: (playlist: PlaylistWithCards) => void;
}) => {
  const narrow = useNarrow();
  const pdfButton = (playlist: PlaylistWithCards) => {
    const prints = isPrintableGrid(playlist.grid_size ?? 4);
    const running = exporting === playlist.id;
    const button = (
      <Button
        size="compact"
        busy={running}
        disabled={busy || !playlist.cardCount || !prints}
        onClick={() => onPrint(playlist)}
      >
        {running ? exportLabel : 'PDF'}
      </Button>
    );
    if (prints) return button;
    return (
      <Tooltip text="3×3 card sets are digital-only">
        <span>{button}</span>
      </Tooltip>
    );
  };

  const updated: Column<PlaylistWithCards> = {
    id: 'updated',
    title: 'Updated',
    width: '6rem',
    cell: ({ playlistUpdated }) => playlistUpdated && formatDisplayDate(playlistUpdated),
  };
  const columns: Column<PlaylistWithCards>[] = [
    {
      id: 'name',
      title: 'Playlist',
      cell: ({ name }) => name,
    },
    {
      id: 'grid',
      title: 'Grid',
      width: '3rem',
      cell: ({ grid_size, has_free_space }) => gridLabel(grid_size ?? 4, has_free_space),
    },
    { id: 'cards', title: 'Cards', width: '3rem', align: 'end', cell: ({ cardCount }) => cardCount },
    ...(narrow ? [] : [updated]),
    {
      id: 'status',
      title: 'Status',
      width: '9.25rem',
      cell: (playlist) => <CardStatusLabel playlist={playlist} onDismissed={onDismissed} />,
    },
    {
      id: 'actions',
      title: 'Actions',
      // Room to the right for the longest label, so that everything stands still while a deck prints.
      width: '15.5rem',
      cell: (playlist) => (
        <span className="flex gap-2">
          <Button size="compact" disabled={busy} onClick={() => onGenerate(playlist)}>
            Generate
          </Button>
          {pdfButton(playlist)}
        </span>
      ),
    },
  ];

  return <VirtualTable label="Card decks" columns={columns} rows={playlists} rowKey={({ id }) => id} rowHeight={52} />;
};
