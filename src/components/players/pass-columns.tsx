/*
 * Builds the column definitions for the table of Player Passes: who the player is, what they have
 * played, and the buttons of the row. The columns hold no state. A press hands the whole pass back
 * through one of the three callbacks, and the caller does the work. A set `deleted_at` drives both
 * the "removed" badge and the choice of buttons, so the two agree.
 */
import { Pencil, RotateCcw, Trash2 } from 'lucide-react';
import { counted } from '../../../lib/common/counted.ts';
import type { ListedPass } from '../../../lib/common/players/pass.ts';
import { Badge, type Column, formatDisplayDate, IconButton } from '../../ui/index.ts';

/**
 * An empty string counts as no address, just like null, because of `||`. A pass with no email and
 * `email_redacted` of 1 reads "no address (imported without one)"; with 0 it reads plain "no
 * address".
 */
const addressOf = ({ email, email_redacted }: ListedPass): string =>
  email || (email_redacted ? 'no address (imported without one)' : 'no address');

interface Actions {
  onEdit: (pass: ListedPass) => void;
  onRemove: (pass: ListedPass) => void;
  onRestore: (pass: ListedPass) => void;
}

export const passColumns = ({ onEdit, onRemove, onRestore }: Actions): readonly Column<ListedPass>[] => [
  {
    id: 'player',
    title: 'Player',
    cell: (pass) => (
      <span className="select-text">
        <span className="flex items-center gap-2">
          <span className="truncate font-semibold">{pass.display_name}</span>
          <Badge>{pass.code}</Badge>
          {pass.deleted_at && <Badge tone="warning">removed</Badge>}
        </span>
        <span className="block truncate text-muted text-small">{addressOf(pass)}</span>
      </span>
    ),
  },
  {
    id: 'played',
    title: 'Played',
    width: '16rem',
    align: 'end',
    // Three games, 54 cards and 2 wins read "3 games · 54 cards · 2 wins". Without `last_seen`
    // there is no date to format, so the second line says "not played yet".
    cell: ({ games_played, cards_played, wins, last_seen }) => (
      <>
        <span className="block">
          {[counted(games_played, 'game'), counted(cards_played, 'card'), counted(wins, 'win')].join(' · ')}
        </span>
        <span className="block text-muted text-small">
          {last_seen ? `last played ${formatDisplayDate(last_seen)}` : 'not played yet'}
        </span>
      </>
    ),
  },
  {
    id: 'actions',
    title: 'Actions',
    head: ' ',
    width: '6.5rem',
    // A removed pass can only be restored: Edit and Remove are left out until `deleted_at` is
    // empty again.
    cell: (pass) => (
      <span className="flex justify-end">
        {pass.deleted_at ? (
          <IconButton icon={RotateCcw} label="Restore" of={pass.display_name} onClick={() => onRestore(pass)} />
        ) : (
          <>
            <IconButton icon={Pencil} label="Edit" of={pass.display_name} onClick={() => onEdit(pass)} />
            <IconButton
              icon={Trash2}
              label="Remove"
              of={pass.display_name}
              destructive
              className="ml-4"
              onClick={() => onRemove(pass)}
            />
          </>
        )}
      </span>
    ),
  },
];
