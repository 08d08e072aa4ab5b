/*
 * Draws a card as a list of squares and colours those that count as marked by the songs played.
 * The rows are flattened into one list and wrapped by CSS into as many columns as there are rows,
 * so the card must be square: 5 rows of 5 become 25 items in 5 columns.
 */
import clsx from 'clsx';
import { type CardGrid, isFreeCell } from '../../../../lib/common/cards/grid.ts';
import { isMarked } from '../../../../lib/common/game/patterns.ts';

/** A card as the player holds it, with the songs that were played. */
export const CardGridView = ({ grid, playedVideoIds }: { grid: CardGrid; playedVideoIds: readonly string[] }) => {
  const played = new Set(playedVideoIds);
  return (
    <ul
      aria-label="The card"
      className="grid gap-1.5"
      style={{ gridTemplateColumns: `repeat(${grid.length}, minmax(0, 1fr))` }}
    >
      {grid.flat().map((cell, square) => {
        // Sets both the colours and the hidden "(played)" text, so that a screen reader tells what
        // others see by colour. Free squares go through the same test, and differ only in showing
        // a star.
        const marked = isMarked(cell, played);
        return (
          <li
            // biome-ignore lint/suspicious/noArrayIndexKey: a square is its place
            key={square}
            className={clsx(
              'flex h-18 min-w-0 flex-col justify-center rounded-small border px-1.5 text-center text-small leading-4.5',
              marked ? 'border-accent-edge bg-accent text-on-accent' : 'border-line bg-raised',
            )}
          >
            {isFreeCell(cell) ? (
              <span className="text-dialog">★</span>
            ) : (
              <>
                <span className="wrap-anywhere line-clamp-2 font-semibold">{cell.title}</span>
                {cell.artist && <span className="truncate">{cell.artist}</span>}
              </>
            )}
            {marked && <span className="sr-only">(played)</span>}
          </li>
        );
      })}
    </ul>
  );
};
