import { staleDeckWarning } from '../../lib/cards/checks/deck-texts.ts';
import { deckChanges } from '../../lib/cards/deck-changes.ts';
import type { DeckAnswer } from '../../lib/common/cards/deck.ts';
import { row, rows } from '../database/index.ts';
import { deckPrintedAt } from '../library/index.ts';
import type { DeckToPrint } from './deck-to-print.ts';
import { type ExportHost, warn } from './export-host.ts';
import { planDeck } from './generate.ts';
import { replaceDeck } from './replace-deck.ts';

/** The grid of a playlist whose songs were changed after its deck was dealt. */
const staleGrid = (playlistId: string) =>
  row<{ gridSize: number; hasFreeSpace: number }>(
    `SELECT ifnull(grid_size, 4) AS gridSize, ifnull(has_free_space, 0) AS hasFreeSpace
     FROM playlists WHERE id = ? AND cardsUpdated = 0`,
    playlistId,
  );

const songsIn = (playlistId: string) =>
  new Set(
    rows<{ id: string }>('SELECT videoId AS id FROM playlist_videos WHERE playlistId = ?', playlistId).map(
      ({ id }) => id,
    ),
  );

/**
 * Offers a new deck in place of one that no longer fits its playlist. Answers what came of it, or nothing when the deck is to be
 * printed as it is.
 */
export const offerNewDeck = async (
  ask: ExportHost['ask'],
  { playlistId, cards }: DeckToPrint,
): Promise<DeckAnswer | undefined> => {
  const grid = staleGrid(playlistId);
  if (!grid) return undefined;
  const changes = deckChanges(
    cards.map((card) => card.grid),
    songsIn(playlistId),
  );
  // The host may have put everything back.
  if (!changes.gone.length && !changes.missing) return undefined;

  const request = { playlistId, gridSize: grid.gridSize, hasFreeSpace: !!grid.hasFreeSpace };
  const canBeNew = planDeck(playlistId, grid.gridSize, grid.hasFreeSpace).success;
  const buttons = [...(canBeNew ? ['Generate New Cards'] : []), 'Print Anyway', 'Cancel'];
  const text = staleDeckWarning(changes, canBeNew ? deckPrintedAt(playlistId) : null);
  switch (buttons[await warn(ask, text, buttons)]) {
    case 'Generate New Cards':
      return replaceDeck(ask, request, { knowsOfPrint: true });
    case 'Print Anyway':
      return undefined;
    default:
      return { success: false };
  }
};
