/*
 * Draws the play screen's two song tables: the queue still to come and the songs already played.
 * Both take their rows from the playback snapshot through usePlayback, and neither reorders
 * anything itself. A press on a move or shuffle button becomes a call on playEngine, and a changed
 * order comes back to the table as a new queue in the snapshot. Calls that fail end in one shared
 * toast. The started prop decides whether the queue can be reordered, while the collapsed state
 * and the search text are local and start afresh on each mount.
 */
import { ArrowDown, ArrowDownToLine, ArrowUp, ArrowUpToLine, ChevronDown, ChevronUp, Shuffle } from 'lucide-react';
import { useState } from 'react';
import { errorMessage } from '../../../../lib/common/error-message.ts';
import type { PlayedSong, QueuedSong } from '../../../../lib/common/game/songs.ts';
import { type Column, IconButton, SearchField, toast, VirtualTable } from '../../../ui/index.ts';
import { FileKindIcon } from '../../library/file-kind-icon.tsx';
import { playEngine } from '../play-engine.ts';
import type { QueueMove } from '../playback/queue-order.ts';
import { usePlayback } from '../use-playback.ts';

const SongName = ({ title, artist }: Pick<PlayedSong, 'title' | 'artist'>) => (
  <div className="min-w-0 leading-5">
    <p className="truncate font-semibold">{title}</p>
    <p className="truncate text-muted text-small">{artist}</p>
  </div>
);

const Empty = ({ text }: { text: string }) => <p className="p-4 text-muted">{text}</p>;

/** The queue's own ids change with its order. */
const songKey = ({ videoId, startTime }: QueuedSong) => `${videoId} ${startTime}`;

/**
 * Catches the rejections of both moving and shuffling. The click handlers don't await the engine's
 * promise, so without this catch a failure would be an unhandled rejection and the host would see
 * nothing.
 */
const sayNotStored = (error: unknown) =>
  toast({ title: 'The new order was not saved', description: errorMessage(error), variant: 'destructive' });

/**
 * The order here is the order of the buttons in a row. Each move value also serves as the React
 * key, so it must occur only once.
 */
const MOVES: readonly { move: QueueMove; label: string; icon: typeof ArrowUp }[] = [
  { move: 'up', label: 'Move up', icon: ArrowUp },
  { move: 'down', label: 'Move down', icon: ArrowDown },
  { move: 'top', label: 'Move to top', icon: ArrowUpToLine },
  { move: 'bottom', label: 'Move to bottom', icon: ArrowDownToLine },
];

/**
 * The buttons lie over the right end of the row and are displayed only while an ancestor with role
 * "row" is hovered or holds the focus, so they depend on the table's markup. What goes to the
 * engine is the index, the zero-based place at the last render, and not the song; the title only
 * tells the label which song is meant.
 */
const MoveButtons = ({ index, title }: { index: number; title: string }) => (
  <div className="absolute inset-y-0 right-1 hidden items-center rounded-control bg-raised [[role=row]:is(:hover,:focus-within)_&]:flex">
    {MOVES.map(({ move, label, icon }) => (
      <IconButton
        key={move}
        icon={icon}
        label={label}
        of={title}
        className="size-7!"
        onClick={() => playEngine.moveQueueItem(index, move).catch(sayNotStored)}
      />
    ))}
  </div>
);

export const QueueList = ({ started }: { started: boolean }) => {
  const queue = usePlayback((game) => game.queue);
  const [hidden, setHidden] = useState(false);
  // The cell renderers below take a song without its index, so the place is looked up by object
  // identity. With a queue of a, b and c, the map gives c the index 2, and the cell shows 3. This
  // holds only while the table is given these same objects: rows copied on the way would miss the
  // map and fall back to index 0.
  const places = new Map(queue.map((song, index) => [song, index]));
  const columns: Column<QueuedSong>[] = [
    {
      id: 'place',
      title: 'Place',
      width: '1.5rem',
      cell: (song) => (
        <div className="flex flex-col items-center gap-0.5 text-muted text-small leading-5">
          {(places.get(song) ?? 0) + 1}
          <FileKindIcon path={song.fullVideoPath} />
        </div>
      ),
    },
    {
      id: 'song',
      title: 'Song',
      // Once started is true the row keeps only its name, and the shuffle button in the header
      // goes by the same condition.
      cell: (song) => (
        <>
          <SongName {...song} />
          {!started && <MoveButtons index={places.get(song) ?? 0} title={song.title} />}
        </>
      ),
    },
  ];
  return (
    <section aria-label="Queue" className="flex min-h-0 flex-col gap-2">
      <header className="flex h-9 items-center">
        <h2 className="mr-auto font-display text-heading">Queue ({queue.length})</h2>
        {!started && (
          <IconButton
            icon={Shuffle}
            label="Shuffle the queue"
            compact
            disabled={queue.length < 2}
            onClick={() => playEngine.shuffleQueue().catch(sayNotStored)}
          />
        )}
        <IconButton
          icon={hidden ? ChevronDown : ChevronUp}
          label={hidden ? 'Show the queue' : 'Hide the queue'}
          compact
          onClick={() => setHidden(!hidden)}
        />
      </header>
      {!hidden && (
        <VirtualTable
          label="Songs to play"
          headless
          columns={columns}
          rows={queue}
          rowKey={songKey}
          rowHeight={56}
          empty={<Empty text="Queue is empty." />}
        />
      )}
    </section>
  );
};

/**
 * These columns depend on no props or state, so one array serves every render. The queue's columns
 * are built inside the component because they close over places and started.
 */
const playedColumns: readonly Column<PlayedSong>[] = [
  { id: 'song', title: 'Song', cell: (song) => <SongName {...song} /> },
];

export const PlayedList = () => {
  const played = usePlayback((game) => game.played);
  const whyNotStored = usePlayback((game) => game.whyNotStored);
  const [search, setSearch] = useState('');
  const wanted = search.trim().toLowerCase();
  // Title and artist are joined by a line break so that a search can't match across the two: "hey"
  // by "you" becomes "hey\nyou", which "you" finds and "hey you" does not. An empty search finds
  // every song, since every string includes the empty one. The heading counts all played songs,
  // not the found ones.
  const found = played.filter(({ title, artist }) => `${title}\n${artist}`.toLowerCase().includes(wanted));
  return (
    <section aria-label="Played" className="flex min-h-0 flex-1 flex-col gap-2">
      <h2 className="flex h-9 items-center font-display text-heading">Played ({played.length})</h2>
      {whyNotStored && (
        <p
          role="alert"
          className="wrap-anywhere rounded-control border border-danger-ink bg-raised px-3 py-2 text-small"
        >
          <strong className="font-semibold">Played songs are not stored.</strong> {whyNotStored} They count for every
          card you check, as long as this window stays open.
        </p>
      )}
      <SearchField value={search} onChange={setSearch} label="Search…" />
      <VirtualTable
        label="Played songs"
        headless
        columns={playedColumns}
        rows={found}
        rowKey={({ id }) => id}
        rowHeight={56}
        empty={<Empty text={played.length ? 'No played song has these words.' : 'Nothing played yet.'} />}
      />
    </section>
  );
};
