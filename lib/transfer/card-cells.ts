import { FREE_CELL_ID } from '../common/cards/grid.ts';

type Cell = Record<string, unknown>;

const isCell = (value: unknown): value is Cell & { id: unknown } =>
  typeof value === 'object' && value !== null && 'id' in value && Boolean(value.id);

/**
 * A card's grid with its cells pointed at this library's songs. `songs` gives the song here for a song's id in the file; the
 * titles of cells that name no song of the file go into `unmapped`. A text that is no grid is kept as it is.
 */
export const remapGrid = (grid: unknown, songs: ReadonlyMap<unknown, string>, unmapped: Set<string>): unknown => {
  const remapCell = (cell: unknown): unknown => {
    if (!isCell(cell) || cell.id === FREE_CELL_ID) return cell;
    const id = songs.get(cell.id);
    if (id !== undefined) return { ...cell, id };
    unmapped.add(String(cell.title || cell.id));
    return cell;
  };
  try {
    const cells: unknown = JSON.parse(String(grid));
    if (!Array.isArray(cells) || cells.length === 0 || !cells.every(Array.isArray)) return grid;
    return JSON.stringify(cells.map((line) => line.map(remapCell)));
  } catch {
    return grid;
  }
};
