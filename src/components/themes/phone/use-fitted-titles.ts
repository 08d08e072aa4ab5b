import { type RefObject, useLayoutEffect, useState } from 'react';
import type { DigitalHalf } from '../../../../lib/vendor/card-theme/index.ts';

const SMALLEST = 6;
const LARGEST = 44;

/** The size of a title before it is fitted: phones draw one in proportion to their squares. */
export const baseSize = (size: number, rows: number): number => {
  if (size !== 0) return Math.min(size * 1.6, Math.max(size * 0.8, ((size * 4) / rows) * (300 / 360)));
  if (rows >= 5) return 12;
  return rows === 4 ? 15 : 16;
};

/** Makes each title smaller until it fits its square, as phones do. */
export const useFittedTitles = (
  card: RefObject<HTMLElement | null>,
  titles: unknown,
  { title, fit, grid }: Pick<DigitalHalf, 'title' | 'fit' | 'grid'>,
  rows: number,
) => {
  const [width, setWidth] = useState(0);

  useLayoutEffect(() => {
    const { current } = card;
    if (!current) return;
    const resized = new ResizeObserver(() => setWidth(current.clientWidth));
    resized.observe(current);
    return () => resized.disconnect();
  }, [card]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: fitted anew whenever something that takes room has changed
  useLayoutEffect(() => {
    const base = baseSize(title.size, rows);
    const start = fit.mode === 'max' ? Math.max(base, LARGEST) : base;
    for (const text of card.current?.querySelectorAll<HTMLElement>('[data-title]') ?? []) {
      const square = text.parentElement;
      if (!square) continue;
      if (text.dataset.title === 'free') {
        text.style.fontSize = `${base * 1.4}px`;
        continue;
      }
      let size = start;
      text.style.fontSize = `${size}px`;
      const tooLarge = () => text.scrollWidth > text.clientWidth + 0.5 || text.offsetHeight > square.clientHeight - 2;
      while (size > SMALLEST && tooLarge()) {
        size -= 0.5;
        text.style.fontSize = `${size}px`;
      }
    }
  }, [titles, title.size, title.family, title.bold, title.upper, fit.mode, grid.width, rows, width]);
};
