import { alikeWarning, printedWarning } from '../../lib/cards/checks/deck-texts.ts';
import { songsAlike } from '../../lib/cards/songs-alike.ts';
import type { DeckAnswer, DeckRequest } from '../../lib/common/cards/deck.ts';
import { isPrintableGrid } from '../../lib/common/cards/grid.ts';
import { deckPrintedAt } from '../library/index.ts';
import { type ExportHost, warn } from './export-host.ts';
import { generateCardsForPlaylist, planDeck } from './generate.ts';
import { cardSettings } from './settings.ts';

const CANCELLED = { success: false } as const;

/** Players' phones show no artists. */
const ON_PHONES = 'Title Only';

/**
 * Generates a deck as the host asks for it, once they know that their printed cards lose their worth, unless they were just told,
 * and which songs nobody could tell apart on the new ones.
 */
export const replaceDeck = async (
  ask: ExportHost['ask'],
  { playlistId, gridSize, hasFreeSpace }: DeckRequest,
  { knowsOfPrint = false } = {},
): Promise<DeckAnswer> => {
  const plan = planDeck(playlistId, gridSize, hasFreeSpace);
  if (!plan.success) return plan;

  const printedAt = knowsOfPrint ? null : deckPrintedAt(playlistId);
  if (printedAt && (await warn(ask, printedWarning(printedAt), ['Replace Cards', 'Keep Cards'])) > 0) return CANCELLED;
  const alike = songsAlike(plan.songs, isPrintableGrid(plan.size) ? cardSettings().display_option : ON_PHONES);
  if (alike.length && (await warn(ask, alikeWarning(alike), ['Generate Anyway', 'Cancel'])) > 0) return CANCELLED;
  return generateCardsForPlaylist(playlistId, gridSize, hasFreeSpace);
};
