import { type ReactNode, useEffect, useRef, useState } from 'react';

const STEP = 40;

/** A list that may be as long as the library, in a dialog that scrolls: more of it is drawn as its end comes into view. */
export const GrowingList = <Row extends { readonly id: string }>({
  rows,
  className,
  rowClassName,
  children,
}: {
  rows: readonly Row[];
  className: string;
  rowClassName?: string;
  children: (row: Row) => ReactNode;
}) => {
  const [drawn, setDrawn] = useState(STEP);
  const end = useRef<HTMLLIElement>(null);

  // Observed anew after each step, since an end that stays in view is reported only once.
  useEffect(() => {
    if (!end.current || drawn >= rows.length) return;
    const watcher = new IntersectionObserver(([seen]) => seen?.isIntersecting && setDrawn(drawn + STEP));
    watcher.observe(end.current);
    return () => watcher.disconnect();
  }, [drawn, rows.length]);

  return (
    <ul className={className}>
      {rows.slice(0, drawn).map((row) => (
        <li key={row.id} className={rowClassName}>
          {children(row)}
        </li>
      ))}
      {drawn < rows.length && <li ref={end} aria-hidden className="h-px" />}
    </ul>
  );
};
