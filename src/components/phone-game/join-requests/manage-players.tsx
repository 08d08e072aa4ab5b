/*
 * Draws the accepted players as rows in which the host can deal one more card, take one back or
 * remove the player. Nothing is changed here: a press calls onChangeCards or onRemove, and the
 * outcome comes back as a new players list. Each row keeps two things of its own: whether it is
 * asking to confirm a removal, and which places it holds open under the pointer. While busyPlayer
 * names a row's player, that row's buttons are disabled, so a second press cannot start another
 * change for them.
 */
import clsx from 'clsx';
import { Plus, X } from 'lucide-react';
import { useState } from 'react';
import type { AcceptedPlayer, CardChange } from '../../../../lib/common/phone-game/answers.ts';
import { Badge, Button, IconButton } from '../../../ui/index.ts';

/**
 * Ends the sentence that Removal begins, so each ending brings its own space or full stop. Without
 * a win all the cards go back and the pass makes no difference. With a win the winning card is
 * held back, and a pass adds that the win and the game stay counted.
 */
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
      Remove <bdi>{player.name}</bdi>? Their phone returns to the join screen so they can join again, and their cards go
      back in the pool{fateOfCards(player)}
    </p>
    <Button size="compact" autoFocus disabled={busy} onClick={onCancel}>
      Cancel
    </Button>
    <Button size="compact" look="destructive" disabled={busy} onClick={onRemove} className="ml-4">
      Remove
    </Button>
  </div>
);

/**
 * The cards in their places. While the pointer is there, one that goes leaves its place empty: else the next card's button would
 * slide under the finger that has just pressed.
 */
const usePlaces = (cards: readonly number[]) => {
  // The cards as they were when the pointer came in, or none while it is away. With [1, 2, 3] kept
  // and card 1 taken back, cards is [2, 3] but places stays [1, 2, 3], and Player hides card 1. A
  // card dealt meanwhile is not in kept, so it joins at the end.
  const [kept, keep] = useState<readonly number[]>([]);
  return {
    places: [...kept, ...cards.filter((card) => !kept.includes(card))],
    onPointerEnter: () => keep(cards),
    onPointerLeave: () => keep([]),
  };
};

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
  // What is left in pointer is the two handlers. They go on the div around all the cards, so
  // moving from one card to another does not count as leaving.
  const { places, ...pointer } = usePlaces(cards);
  return (
    <li className="border-line border-b py-3 last:border-0">
      <div className="mb-2 flex flex-wrap items-center gap-2">
        <bdi className="min-w-0 truncate font-semibold @max-md:flex-[1_0_60%]">{name}</bdi>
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
            // The question stays open until the removal is over. A player who is gone from the
            // list by then takes this row along; one who is still there gets the cards back in
            // view.
            await onRemove();
            setRemoving(false);
          }}
        />
      ) : (
        <div className="flex flex-wrap items-center gap-2" {...pointer}>
          {places.map((card) => (
            <span
              key={card}
              className={clsx(
                'inline-flex h-9 items-center rounded-control border border-edge pl-3 text-small tabular-nums',
                !cards.includes(card) && 'invisible',
              )}
            >
              Card {card}
              {places.length > 1 ? (
                <IconButton
                  icon={X}
                  compact
                  label={`Take card ${card} back`}
                  disabled={busy}
                  onClick={() => onChangeCards({ playerId, remove: [card] })}
                  className={clsx(cards.length === 1 && 'invisible')}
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
