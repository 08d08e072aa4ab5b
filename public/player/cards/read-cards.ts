/** Reads the cards of a game, which came from a store or over the wire and may be anything. */
import type { PhoneCard } from '../../../lib/common/phone-game/protocol.ts';
import { isRecord } from '../../shared/storage/read.ts';

const isRow = (row: unknown, length: number) =>
  Array.isArray(row) && row.length === length && row.every((cell) => isRecord(cell) && typeof cell.id === 'string');

const isCard = (card: unknown): card is PhoneCard =>
  isRecord(card) &&
  typeof card.number === 'number' &&
  Array.isArray(card.grid) &&
  card.grid.length > 0 &&
  card.grid.every((row, _index, grid) => isRow(row, grid.length));

/** A card that could not be drawn is left out. */
export const cardsOf = (value: unknown): PhoneCard[] => (Array.isArray(value) ? value.filter(isCard) : []);

/** Any square mask of at least three rows. Whether it fits a card is seen where it is used. */
export const sanitizeMask = (mask: unknown): boolean[][] | null =>
  Array.isArray(mask) && mask.length >= 3 && mask.every((row) => Array.isArray(row) && row.length === mask.length)
    ? mask
    : null;
