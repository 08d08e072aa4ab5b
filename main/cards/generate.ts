import { columnRuns, dealCard, FREE_CELL, songsNeeded } from '../../lib/cards/deal.ts';
import type { DeckAnswer } from '../../lib/common/cards/deck.ts';
import { type CardCell, gridLabel, isGridSize } from '../../lib/common/cards/grid.ts';
import { CARD_COUNT_MESSAGE, isCardCount } from '../../lib/common/cards/settings.ts';
import { rows } from '../database/index.ts';
import { announce } from '../events.ts';
import { roundRefusal } from '../game/index.ts';
import { storeDeck } from '../library/index.ts';
import { cardSettings } from './settings.ts';

const STANDARD_SIZE = 4;

/** The playlist's songs in the order of their titles, each once however often it is listed. One without a title never plays. */
const songsOf = (playlistId: string) =>
  rows<CardCell>(
    `SELECT DISTINCT videos.id, videos.title, videos.artist
     FROM playlist_videos JOIN videos ON videos.id = playlist_videos.videoId
     WHERE playlist_videos.playlistId = ? AND videos.title <> '' ORDER BY videos.title`,
    playlistId,
  );

const refusal = (message: string) => ({ success: false, message }) as const;

/** What a playlist's new deck would be dealt from, or why it can have none. */
export const planDeck = (playlistId: string, gridSize?: number, freeSquare?: unknown) => {
  const inPlay = roundRefusal('generate the cards', playlistId);
  if (inPlay) return refusal(inPlay.error);
  const size = gridSize || STANDARD_SIZE;
  if (!isGridSize(size)) return refusal('Cards have from 3×3 to 6×6 squares.');
  const free = !!freeSquare;
  const cardCount = cardSettings().number_of_cards;
  if (!isCardCount(cardCount)) {
    return refusal(`${CARD_COUNT_MESSAGE} Change it in Card Settings, then generate again.`);
  }
  const songs = songsOf(playlistId);
  const needed = songsNeeded(size, free);
  if (songs.length < needed) {
    return refusal(`Playlist must have at least ${needed} unique songs to generate ${gridLabel(size, free)} cards.`);
  }
  return { success: true, songs, size, free, cardCount } as const;
};

/**
 * Replaces a playlist's deck by a new one, or leaves the old one untouched. It runs to its end at once, so that a caller
 * can make a playlist and its deck in one transaction of its own.
 */
export const generateCardsForPlaylist = (playlistId: string, gridSize?: number, freeSquare?: unknown): DeckAnswer => {
  const plan = planDeck(playlistId, gridSize, freeSquare);
  if (!plan.success) return plan;
  const { songs, size, free, cardCount } = plan;

  // A square's text is the same on every card, so it is written once and the cards are put together from it.
  const cellTexts = songs.map(({ id, title, artist }) => JSON.stringify({ id, title, artist }));
  const runs = columnRuns(cellTexts, size, free);
  const freeText = free ? JSON.stringify(FREE_CELL) : undefined;
  const gridText = () => `[${dealCard(runs, freeText).map((cells) => `[${cells.join(',')}]`)}]`;

  storeDeck(playlistId, Array.from({ length: cardCount }, gridText), { gridSize: size, freeSquare: free });
  announce('round-changed');
  return { success: true };
};
