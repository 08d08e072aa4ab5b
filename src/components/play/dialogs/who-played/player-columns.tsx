/*
 * Describes the three columns of the attendance table: tick, player and cards. The cells hold no
 * state: they draw the row they are given and hand that row back through the callbacks, whose
 * owner must supply changed rows.
 */
import type { CheckOffPlayer } from '../../../../../lib/common/players/who-played.ts';
import { MAX_CARDS } from '../../../../../lib/common/players/who-played.ts';
import { Checkbox, type Column, formatDisplayDate, NumberInput } from '../../../../ui/index.ts';

export const playerColumns = ({
  defaultCards,
  onToggle,
  onCards,
}: {
  /**
   * Must be the number that the save uses too, or the host would see one count and record another.
   */
  defaultCards: number;
  onToggle: (player: CheckOffPlayer) => void;
  onCards: (player: CheckOffPlayer, cards: number) => void;
}): Column<CheckOffPlayer>[] => [
  {
    id: 'played',
    title: 'Played',
    head: '',
    width: '1.75rem',
    cell: (player) => (
      <Checkbox
        aria-label={`${player.displayName} played this game`}
        checked={player.attending}
        onChange={() => onToggle(player)}
        className="align-middle"
      />
    ),
  },
  {
    id: 'player',
    title: 'Player',
    cell: ({ displayName, code, lastSeenAtVenue }) => (
      <>
        <span className="block truncate" dir="auto">
          {displayName}
        </span>
        <span className="block truncate text-muted text-small">
          {code}
          {lastSeenAtVenue && ` · Last here ${formatDisplayDate(lastSeenAtVenue)}`}
        </span>
      </>
    ),
  },
  {
    id: 'cards',
    title: 'Cards',
    width: '5rem',
    // An unticked row shows an empty, disabled field even if it still holds a count. A ticked row
    // without a count shows the default. Emptying the field gives null, which is not passed on, so
    // the last count stays.
    cell: (player) => (
      <NumberInput
        aria-label={`Cards played by ${player.displayName}`}
        min={1}
        max={MAX_CARDS}
        disabled={!player.attending}
        value={player.attending ? (player.cardsPlayed ?? defaultCards) : null}
        onChange={(cards) => cards !== null && onCards(player, cards)}
      />
    ),
  },
];
