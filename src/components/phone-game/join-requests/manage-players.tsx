import { Plus, X } from 'lucide-react';
import { useState } from 'react';
import type { AcceptedPlayer, CardChange } from '../../../../lib/common/phone-game/answers.ts';
import { Badge, Button, IconButton } from '../../../ui/index.ts';

const fateOfCards = ({ hasWin, hasPass }: AcceptedPlayer) => {
  if (!hasWin) return '.';
  return hasPass
    ? ' except the one they won on, which is set aside. Their win and their game stay counted.'
    : ' except the one they won on, which is set aside for the rest of the game.';
};

const Removal = ({
  player,
  busy,
  onRemove,
  onCancel,
}: {
  player: AcceptedPlayer;
  busy: boolean;
  onRemove: () => void;
  onCancel: () => void;
}) => (
  <div className="flex flex-wrap items-center justify-end gap-3">
    <p className="w-full text-small">
      Remove {player.name}? Their phone returns to the join screen so they can join again, and their cards go back in
      the pool{fateOfCards(player)}
    </p>
    <Button size="compact" autoFocus disabled={busy} onClick={onCancel}>
      Cancel
    </Button>
    <Button size="compact" look="destructive" disabled={busy} onClick={onRemove} className="ml-4">
      Remove
    </Button>
  </div>
);

const Player = ({
  player,
  busy,
  onChangeCards,
  onRemove,
}: {
  player: AcceptedPlayer;
  busy: boolean;
  onChangeCards: (change: CardChange) => void;
  onRemove: () => Promise<void>;
}) => {
  const [removing, setRemoving] = useState(false);
  const { playerId, name, cards } = player;
  return (
    <li className="border-line border-b py-3 last:border-0">
      <div className="mb-2 flex items-center gap-2">
        <span className="min-w-0 truncate font-semibold">{name}</span>
        {player.hasPass && <Badge>Pass</Badge>}
        {player.hasWin && <Badge tone="good">Won</Badge>}
        {player.hasBingoCall && <Badge tone="warning">Bingo called</Badge>}
        <span className="ml-auto shrink-0 text-muted text-small tabular-nums">
          {cards.length === 1 ? '1 card' : `${cards.length} cards`}
        </span>
      </div>
      {removing ? (
        <Removal
          player={player}
          busy={busy}
          onCancel={() => setRemoving(false)}
          onRemove={async () => {
            await onRemove();
            setRemoving(false);
          }}
        />
      ) : (
        <div className="flex flex-wrap items-center gap-2">
          {cards.map((card) => (
            <span
              key={card}
              className="inline-flex h-9 items-center rounded-control border border-edge pl-3 text-small tabular-nums last:pr-3"
            >
              Card {card}
              {cards.length > 1 ? (
                <IconButton
                  icon={X}
                  compact
                  label={`Take card ${card} back`}
                  disabled={busy}
                  onClick={() => onChangeCards({ playerId, remove: [card] })}
                />
              ) : (
                <span className="w-3" />
              )}
            </span>
          ))}
          <Button
            size="compact"
            icon={Plus}
            aria-label={`Deal ${name} one more card`}
            disabled={busy}
            onClick={() => onChangeCards({ playerId, add: 1 })}
          >
            Card
          </Button>
          <Button
            size="compact"
            look="quiet"
            disabled={busy}
            onClick={() => setRemoving(true)}
            className="ml-auto text-danger-ink!"
          >
            Remove player
          </Button>
        </div>
      )}
    </li>
  );
};

/** Who is in, with their cards. */
export const ManagePlayers = ({
  players,
  busyPlayer,
  onChangeCards,
  onRemove,
}: {
  players: readonly AcceptedPlayer[];
  busyPlayer: string | null;
  onChangeCards: (change: CardChange) => void;
  onRemove: (playerId: string) => Promise<void>;
}) =>
  players.length === 0 ? (
    <p className="py-16 text-center text-muted">Nobody has been accepted yet.</p>
  ) : (
    <ul aria-label="Players">
      {players.map((player) => (
        <Player
          key={player.playerId}
          player={player}
          busy={busyPlayer === player.playerId}
          onChangeCards={onChangeCards}
          onRemove={() => onRemove(player.playerId)}
        />
      ))}
    </ul>
  );
