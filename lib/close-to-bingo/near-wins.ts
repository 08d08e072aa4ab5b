import { type CardCell, type CardGrid, isFreeCell } from '../common/cards/grid.ts';
import type { NeededSong } from '../common/game/close-to-bingo.ts';
import { isMarked, type PatternMask, patternLines } from '../common/game/patterns.ts';

export interface DeckCard {
  cardNumber: number;
  grid: CardGrid;
}

export interface Pattern {
  patternType: string;
  customMask: PatternMask | null;
}

/** By card number. */
export interface NearWins {
  bingo: { cardNumber: number }[];
  /** Each with the songs any one of which completes it. */
  oneToGo: { cardNumber: number; needs: NeededSong[] }[];
}

/** A card with its squares in one row, so that a song costs no more than a look at each. */
interface CountedCard {
  cardNumber: number;
  size: number;
  cells: readonly (CardCell | undefined)[];
  marked: boolean[];
  /** Undefined while it lacks more than one square. */
  standing?: 'bingo' | NeededSong[];
}

const countedCard = ({ cardNumber, grid }: DeckCard): CountedCard => {
  const size = grid.length;
  const cells = grid.flatMap((row) => Array.from({ length: size }, (_, column) => row?.[column]));
  return { cardNumber, size, cells, marked: [] };
};

/** The one square that a line lacks; "none" when it is complete, "more" when it lacks several. */
const missingSquare = (line: readonly number[], marked: readonly boolean[]) => {
  let missing: number | undefined;
  for (const square of line) {
    // The cross names the centre of an odd grid twice.
    if (marked[square] || square === missing) continue;
    if (missing !== undefined) return 'more';
    missing = square;
  }
  return missing ?? 'none';
};

const standingOf = ({ cells, marked }: CountedCard, lines: readonly number[][]): CountedCard['standing'] => {
  let needs: Map<string, NeededSong> | undefined;
  for (const line of lines) {
    const missing = missingSquare(line, marked);
    if (missing === 'none') return 'bingo';
    if (missing === 'more') continue;
    needs ??= new Map();
    const cell = cells[missing];
    if (cell?.id) needs.set(cell.id, { id: cell.id, title: cell.title || '', artist: cell.artist || '' });
  }
  return needs && [...needs.values()];
};

const holdersOfSongs = (cards: readonly CountedCard[]) => {
  const holders = new Map<string, CountedCard[]>();
  for (const card of cards) {
    for (const cell of card.cells) {
      if (!cell?.id || isFreeCell(cell)) continue;
      const known = holders.get(cell.id);
      if (known) known.push(card);
      else holders.set(cell.id, [card]);
    }
  }
  return holders;
};

/**
 * Tells which cards of a deck have won or lack one square. It remembers what it was asked last: while the pattern stays and
 * the played list only grows, only the cards that hold a new song are counted again.
 */
export const createTracker = (deck: readonly DeckCard[]) => {
  const cards = deck.map(countedCard);
  const holders = holdersOfSongs(cards);
  let patternKey: string | undefined;
  let lines = new Map<number, number[][]>();
  let played: readonly string[] = [];

  const linesFor = ({ patternType, customMask }: Pattern, size: number) => {
    let known = lines.get(size);
    if (!known) {
      known = patternLines(patternType, size, customMask).map((line) =>
        line.map(([row, column]) => row * size + column),
      );
      lines.set(size, known);
    }
    return known;
  };

  const markAll = (songs: readonly string[]) => {
    const all = new Set(songs);
    for (const card of cards) card.marked = card.cells.map((cell) => isMarked(cell, all));
    return cards;
  };

  const markMore = (songs: readonly string[]) => {
    const changed = new Set<CountedCard>();
    for (const id of songs) {
      for (const card of holders.get(id) ?? []) {
        for (const [square, cell] of card.cells.entries()) if (cell?.id === id) card.marked[square] = true;
        changed.add(card);
      }
    }
    return changed;
  };

  return (pattern: Pattern, playedNow: readonly string[]): NearWins => {
    const key = JSON.stringify(pattern);
    const onlyGrew = key === patternKey && played.every((id, index) => id === playedNow[index]);
    if (key !== patternKey) lines = new Map();
    const changed = onlyGrew ? markMore(playedNow.slice(played.length)) : markAll(playedNow);
    for (const card of changed) card.standing = standingOf(card, linesFor(pattern, card.size));
    patternKey = key;
    played = playedNow;

    const near: NearWins = { bingo: [], oneToGo: [] };
    for (const { cardNumber, standing } of cards) {
      if (standing === 'bingo') near.bingo.push({ cardNumber });
      else if (standing) near.oneToGo.push({ cardNumber, needs: standing });
    }
    return near;
  };
};
