import { type CardCell, type CardGrid, isFreeCell } from '../common/cards/grid.ts';

export interface SongText {
  title: string | null;
  artist: string | null;
}

/** Grids are read from storage and may be damaged: what is no list has no cells. */
const cellsOf = (grid: CardGrid): CardCell[] =>
  Array.isArray(grid) ? grid.flatMap((cells) => (Array.isArray(cells) ? cells : [])) : [];

export const songIdsIn = (grids: readonly CardGrid[]): Set<string> => {
  const ids = new Set<string>();
  for (const grid of grids) {
    for (const cell of cellsOf(grid)) if (cell?.id && !isFreeCell(cell)) ids.add(cell.id);
  }
  return ids;
};

/** A copy of the grid with the songs' wording of today; a song that has left the library keeps its stored text. */
export const hydrateCardGrid = (grid: CardGrid, songs: ReadonlyMap<string, SongText>): CardGrid => {
  if (!Array.isArray(grid)) return grid;
  const refresh = (cell: CardCell): CardCell => {
    const song = isFreeCell(cell) ? undefined : songs.get(cell?.id);
    if (!song) return cell;
    const title = song.title ?? cell.title;
    const artist = song.artist ?? cell.artist;
    return title === cell.title && artist === cell.artist ? cell : { ...cell, title, artist };
  };
  return grid.map((cells) => (Array.isArray(cells) ? cells.map(refresh) : cells));
};
