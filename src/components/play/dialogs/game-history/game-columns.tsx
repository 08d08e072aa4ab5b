/*
 * Builds the columns of the Game History table from the venues, the locale and the current
 * selection. Ticks, headcounts and "Who played" go back to the caller through callbacks, and the
 * rows come back changed from there. The one thing kept here is the text being typed into a paper
 * headcount, until the field is left.
 */
import { Users } from 'lucide-react';
import { useState } from 'react';
import type { GameHistoryEntry } from '../../../../../lib/common/game/game-history.ts';
import type { Venue } from '../../../../../lib/common/venues/venue.ts';
import { weekdayName } from '../../../../../lib/common/venues/venue-texts.ts';
import { Checkbox, type Column, formatDisplayTime, IconButton, Input, Tooltip } from '../../../../ui/index.ts';
import { venueMatchedByTime } from './history-games.ts';

const VenueCell = ({ game, venues }: { game: GameHistoryEntry; venues: readonly Venue[] }) => {
  // The plain case: a game stamped with a venue that still exists. The others need a tooltip to
  // explain themselves.
  if (game.venue_id && !game.venueDeleted) return <span className="block truncate">{game.venueName || '—'}</span>;
  // A deleted venue keeps the name held with the game. A game without a stamp shows the first
  // venue in the list whose hours it fell into, or a dash; where two venues share a night, that is
  // only one of the possible ones.
  const [text, why] = game.venue_id
    ? [`${game.venueName || '—'} (deleted)`, 'This venue has since been deleted']
    : [venueMatchedByTime(game, venues)?.name ?? '—', 'Recorded before venues were stamped on games — matched by time'];
  return (
    <Tooltip text={why}>
      <span className={game.venue_id ? 'block truncate' : 'block truncate text-muted italic'}>{text}</span>
    </Tooltip>
  );
};

const PaperCount = ({ game, onSave }: { game: GameHistoryEntry; onSave: (count: number) => void }) => {
  // Null means that nobody is typing and the stored count shows. An empty string is a real value
  // here, so the field can be cleared without the old count jumping back in.
  const [typed, setTyped] = useState<string | null>(null);
  // Saves on leaving the field, not with each key, and not at all if nothing was typed. What isn't
  // a number becomes 0 and so does a negative one: "" and "-4" both save 0, "12" saves 12.
  const leave = () => {
    setTyped(null);
    if (typed !== null) onSave(Math.max(0, Number(typed) || 0));
  };
  return (
    <Input
      type="number"
      min={0}
      aria-label={`Paper players on ${formatDisplayTime(game.datetime)}`}
      value={typed ?? String(game.players_paper ?? 0)}
      onChange={setTyped}
      onBlur={leave}
      className="h-9! text-right tabular-nums"
    />
  );
};

/**
 * An unreadable date gives NaN as its day, and the cell stays empty.
 */
const weekday = (moment: string, locale: string) => {
  const day = new Date(moment).getDay();
  return Number.isNaN(day) ? '' : weekdayName(day, locale);
};

export const gameColumns = ({
  venues,
  locale,
  selected,
  onToggle,
  onPaperCount,
  onWhoPlayed,
}: {
  venues: readonly Venue[];
  locale: string;
  selected: ReadonlySet<string>;
  onToggle: (id: string) => void;
  onPaperCount: (game: GameHistoryEntry, count: number) => void;
  /** Left out while there are no Player Passes. */
  onWhoPlayed: ((id: string) => void) | undefined;
}): Column<GameHistoryEntry>[] => [
  {
    id: 'selected',
    title: 'Selected',
    head: '',
    width: '1.75rem',
    // The label carries playlist and time, since the column has no visible heading and the boxes
    // would otherwise sound alike.
    cell: ({ id, datetime, playlistName }) => (
      <Checkbox
        aria-label={`${playlistName ?? 'Game'}, ${formatDisplayTime(datetime)}`}
        checked={selected.has(id)}
        onChange={() => onToggle(id)}
        className="align-middle"
      />
    ),
  },
  { id: 'date', title: 'Date', width: '10.5rem', cell: ({ datetime }) => formatDisplayTime(datetime) },
  { id: 'day', title: 'Day', width: '6rem', cell: ({ datetime }) => weekday(datetime, locale) },
  {
    id: 'playlist',
    title: 'Playlist',
    cell: ({ playlistName }) => <span className="block truncate">{playlistName || '—'}</span>,
  },
  { id: 'venue', title: 'Venue', cell: (game) => <VenueCell game={game} venues={venues} /> },
  { id: 'digital', title: 'Digital', width: '4rem', align: 'end', cell: ({ players_digital }) => players_digital ?? 0 },
  {
    id: 'paper',
    title: 'Paper',
    width: '5rem',
    align: 'end',
    // Hands over the whole game, so that the caller can compare the new count with the stored one.
    cell: (game) => <PaperCount game={game} onSave={(count) => onPaperCount(game, count)} />,
  },
  { id: 'total', title: 'Total', width: '3.5rem', align: 'end', cell: ({ players_total }) => players_total ?? 0 },
  ...(onWhoPlayed
    ? [
        {
          id: 'who',
          title: 'Who played',
          head: '',
          width: '2.25rem',
          // The visible hint is the same in each row, so the accessible name adds the date.
          cell: ({ id, datetime }: GameHistoryEntry) => (
            <IconButton
              icon={Users}
              compact
              label="Who played — record which Player Passes were here"
              aria-label={`Who played on ${formatDisplayTime(datetime)}`}
              onClick={() => onWhoPlayed(id)}
            />
          ),
        },
      ]
    : []),
];
