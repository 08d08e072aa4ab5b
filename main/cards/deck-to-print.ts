import { setImmediate as nextTurn } from 'node:timers/promises';
import type { DrawnCard } from '../../lib/cards/direct/draw-cards.ts';
import { type CardGrid, isPrintableGrid } from '../../lib/common/cards/grid.ts';
import type { CardSettings } from '../../lib/common/cards/settings.ts';
import { type CardTheme, classicCopy } from '../../lib/vendor/card-theme/index.ts';
import { row, rows } from '../database/index.ts';
import { resolvePrintTheme } from '../themes/index.ts';
import { withCurrentSongTextAll } from './current-songs.ts';
import { storedCardSettings } from './settings.ts';

/** Everything that a card PDF is made of. */
export interface DeckToPrint {
  playlistId: string;
  playlistName: string;
  /** In the order of their numbers, with the songs' wording of today. */
  cards: DrawnCard[];
  settings: CardSettings;
  theme: CardTheme;
  /** When the wording was read: whatever changes after it is not on the paper. */
  readAt: string;
}

/** A damaged card is left without squares, which whoever draws it reports by its number. */
const readGrid = (text: string): CardGrid => {
  try {
    return JSON.parse(text);
  } catch {
    return [];
  }
};

/** So many cards are read at a time: the core answers in between. */
const TURN = 100;

const readCards = async (playlistId: string): Promise<DrawnCard[]> => {
  const stored = rows<{ cardNumber: number; grid: string }>(
    'SELECT cardNumber, grid FROM cards WHERE playlistId = ? ORDER BY cardNumber',
    playlistId,
  );
  const grids: CardGrid[] = [];
  for (const { grid } of stored) {
    grids.push(readGrid(grid));
    if (grids.length % TURN === 0) await nextTurn();
  }
  const current = withCurrentSongTextAll(grids);
  await nextTurn();
  return stored.map(({ cardNumber }, i) => ({ cardNumber, grid: current[i] ?? [] }));
};

const readTheme = (themeId?: string): CardTheme => {
  try {
    return resolvePrintTheme(themeId);
  } catch (error) {
    console.error('create-pdf: could not read the card theme, printing Tavelo Classic:', error);
    return classicCopy();
  }
};

const refusal = (message: string) => ({ success: false, message }) as const;

/** The deck of a playlist, or why there is nothing to print. Without a theme it has the default one's look. */
export const readDeckToPrint = async (
  playlistId: string,
  themeId?: string,
): Promise<DeckToPrint | ReturnType<typeof refusal>> => {
  const playlist = row<{ name: string; grid_size: number | null }>(
    'SELECT name, grid_size FROM playlists WHERE id = ?',
    playlistId,
  );
  if (!playlist) return refusal('Playlist not found.');
  if (!isPrintableGrid(playlist.grid_size ?? 4)) {
    return refusal('3×3 grids are digital-only. PDF generation is not available for this playlist.');
  }
  const readAt = new Date().toISOString();
  const cards = await readCards(playlistId);
  if (!cards.length) return refusal('No cards generated for this playlist.');
  const settings = storedCardSettings();
  if (!settings) return refusal('Card settings not found. Open Card Settings, save them, and try again.');
  return { playlistId, playlistName: playlist.name, cards, settings, theme: readTheme(themeId), readAt };
};
