/*
 * Draws a miniature card with two cells as inline SVG from five colours alone, hidden from screen
 * readers.
 */
import type { ThemeSwatch as Colours } from '../../../lib/common/themes/list.ts';

/**
 * Left edges of the cells: 3 + 10.5 = 13.5 leaves a gap of 1 before 14.5, and 25 leaves 3 at the
 * right.
 */
const SQUARES = [3, 14.5];

/** A card theme's printed colours as a small picture, beside its name. */
export const ThemeSwatch = ({ colours: { card, cell, grid, artist, title } }: { colours: Colours }) => (
  <svg
    aria-hidden="true"
    viewBox="0 0 28 20"
    className="h-5 w-7 shrink-0 rounded-[3px] outline outline-[rgb(128_128_128/0.45)]"
  >
    <rect width="28" height="20" fill={card} />
    {SQUARES.map((left) => (
      <g key={left}>
        <rect x={left} y="5" width="10.5" height="12" fill={cell} stroke={grid} />
        <rect x={left + 2} y="8.5" width="6.5" height="1.6" fill={artist} />
        <rect x={left + 2} y="12" width="6.5" height="2.2" fill={title} />
      </g>
    ))}
  </svg>
);
