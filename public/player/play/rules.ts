/** What counts on the player's cards. The host alone judges a call; this decides what the phone shows and which card it names. */
import { isFreeCell } from '../../../lib/common/cards/grid.ts';
import { checkWinner, isMarked, patternLines } from '../../../lib/common/game/patterns.ts';
import type { PhoneCard } from '../../../lib/common/phone-game/protocol.ts';
import { state } from '../state.ts';

/** The player marks the squares, and the phone never tells them that they have won. */
export const paperRules = () => state.hostProtocol >= 2 && !state.hostAutoMark;

/** Card numbers are whole numbers, so the first "-" ends them. */
export const markKey = (cardNumber: number, songId: string) => `${cardNumber}-${songId}`;
const songOf = (key: string) => key.slice(key.indexOf('-') + 1);

const markedByPlayer = (cardNumber: number, songId: string) =>
  state.manualOverrides.get(markKey(cardNumber, songId)) === true;

/** A song that the host played with auto-mark off counts where the player has found it. */
const countsOnCard = (cardNumber: number, songId: string) =>
  !state.unmarkedVideos.has(songId) || markedByPlayer(cardNumber, songId);

export const markState = (cardNumber: number, songId: string): boolean =>
  state.manualOverrides.get(markKey(cardNumber, songId)) ??
  (state.autoMark &&
    state.playedVideos.has(songId) &&
    !state.pendingVideos.has(songId) &&
    !state.unmarkedVideos.has(songId));

/** By every song that has started: Call Bingo lights before the squares may show it. */
export const cardHasWon = ({ grid, number }: PhoneCard): boolean => {
  const counts = paperRules() ? markedByPlayer : countsOnCard;
  const played = [...state.playedVideos].filter((songId) => counts(number, songId));
  return checkWinner(grid, played, state.patternType, state.customPatternMask);
};

export const isAnyCardWinning = () => state.cardsData.some(cardHasWon);

/** The songs the player may see: a held one only if they have found it themselves. */
export const shownVideos = (): ReadonlySet<string> => {
  if (state.pendingVideos.size === 0) return state.playedVideos;
  const found = new Set([...state.manualOverrides].flatMap(([key, marked]) => (marked ? [songOf(key)] : [])));
  return new Set([...state.playedVideos].filter((songId) => !state.pendingVideos.has(songId) || found.has(songId)));
};

/** The squares of a card, counted row by row, that the phone points out. */
interface CardHints {
  /** In a complete line; the free square keeps its own look. */
  winning: Set<number>;
  /** The last one missing from a line. */
  required: Set<number>;
}

export const cardHints = ({ grid, number }: PhoneCard, shown: ReadonlySet<string>): CardHints => {
  const hints: CardHints = { winning: new Set(), required: new Set() };
  if (paperRules()) return hints;
  const counted = new Set([...shown].filter((songId) => countsOnCard(number, songId)));
  for (const line of patternLines(state.patternType, grid.length, state.customPatternMask)) {
    const squares = line.map(([row, column]) => ({ index: row * grid.length + column, cell: grid[row]?.[column] }));
    // As a set, since a cross names its centre twice.
    const missing = new Set(squares.filter(({ cell }) => !isMarked(cell, counted)).map(({ index }) => index));
    if (missing.size === 0) {
      for (const { index, cell } of squares) if (!isFreeCell(cell)) hints.winning.add(index);
    } else if (missing.size === 1) {
      for (const index of missing) hints.required.add(index);
    }
  }
  if (!state.showNextRequired || shown.size === 0) hints.required.clear();
  return hints;
};

/** Songs that fill more than one square of the whole hand. */
export const doubledSongs = (): Set<string> => {
  const seen = new Set<string>();
  const doubled = new Set<string>();
  for (const cell of state.cardsData.flatMap(({ grid }) => grid.flat())) {
    if (seen.has(cell.id) && !isFreeCell(cell)) doubled.add(cell.id);
    seen.add(cell.id);
  }
  return doubled;
};
