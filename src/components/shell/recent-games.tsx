/*
 * Draws the card of recent games from what its caller has read, and reads nothing itself. The
 * states are tested in a fixed order: a failure first, then games that are not there yet, then an
 * empty list, and at last the rows. A failure therefore hides a list that is passed along with it.
 */
import { Disc3 } from 'lucide-react';
import { counted } from '../../../lib/common/counted.ts';
import type { GameHistoryEntry } from '../../../lib/common/game/game-history.ts';
import { weekdayName } from '../../../lib/common/venues/venue-texts.ts';
import { Button, Card, EmptyState, FailedState, formatDisplayTime, Skeleton } from '../../ui/index.ts';

/**
 * The rows are the first five in the order given, without any sorting here: of eight games, those
 * at index 0 to 4 are shown.
 */
const GAMES_SHOWN = 5;

/**
 * An empty playlist name counts as missing, since || is used; a missing player count reads as 0.
 */
const GameRow = ({ game }: { game: GameHistoryEntry }) => (
  <li className="flex items-center justify-between gap-6 border-line border-t py-3 first:border-t-0">
    <div className="min-w-0">
      <p className="truncate font-semibold">{game.playlistName || 'Untitled game'}</p>
      <p className="text-muted text-small">
        {weekdayName(new Date(game.datetime).getDay())}, {formatDisplayTime(game.datetime)}
      </p>
    </div>
    <div className="shrink-0 text-right tabular-nums">
      <p className="font-semibold">{counted(game.players_total ?? 0, 'player')}</p>
      <p className="text-muted text-small">
        {game.players_digital ?? 0} digital · {game.players_paper ?? 0} paper
      </p>
    </div>
  </li>
);

/** The last few games; nothing but their places while they are read. */
export const RecentGames = ({
  games,
  failure,
  onRetry,
  onPlay,
}: {
  /**
   * Undefined means still being read; an empty list means read, with no game in it.
   */
  games: readonly GameHistoryEntry[] | undefined;
  failure: string | null;
  onRetry: () => void;
  onPlay: () => void;
}) => (
  <Card title="Recent Games">
    {failure !== null ? (
      <FailedState title="Your games could not be read" message={failure} onRetry={onRetry} className="py-5!" />
    ) : !games ? (
      <div className="flex flex-col gap-3">
        <Skeleton className="h-12" />
        <Skeleton className="h-12" />
      </div>
    ) : games.length === 0 ? (
      <EmptyState
        icon={Disc3}
        title="No games played yet. Start your first game!"
        action={<Button onClick={onPlay}>Play Game</Button>}
        className="pt-0! pb-2!"
      />
    ) : (
      <ul className="-my-2">
        {games.slice(0, GAMES_SHOWN).map((game) => (
          <GameRow key={game.id} game={game} />
        ))}
      </ul>
    )}
  </Card>
);
