import type { KeyboardEvent } from 'react';

const STEPS: Readonly<Record<string, (row: number, last: number) => number>> = {
  ArrowDown: (row) => row + 1,
  ArrowUp: (row) => row - 1,
  Home: () => 0,
  End: (_row, last) => last,
};

/**
 * The arrow keys go from button to button in a list of many, and into it from a field above it. With Tab alone the way past
 * the list would lead through every one.
 */
export const moveAlongRows = (event: KeyboardEvent<HTMLElement>) => {
  const rows = [...event.currentTarget.querySelectorAll<HTMLElement>('li > button')];
  const now = rows.indexOf(event.target as HTMLElement);
  if (now === -1 && event.key !== 'ArrowDown') return;
  const next = rows[STEPS[event.key]?.(now, rows.length - 1) ?? -1];
  if (!next) return;
  event.preventDefault();
  next.focus();
};
