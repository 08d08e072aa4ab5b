import { type RefObject, useLayoutEffect, useState } from 'react';

const beyondTheEdge = 8;

/** Which rows of a long list its scroller shows, with a few more on both sides; all rows are equally high. */
export const useVisibleRows = (scroller: RefObject<HTMLElement | null>, count: number, rowHeight: number) => {
  const [span, setSpan] = useState({ first: 0, last: 30 });

  useLayoutEffect(() => {
    const box = scroller.current;
    if (!box) return;
    const measure = () => {
      const first = Math.max(0, Math.floor(box.scrollTop / rowHeight) - beyondTheEdge);
      const last = Math.ceil((box.scrollTop + box.clientHeight) / rowHeight) + beyondTheEdge;
      setSpan((was) => (was.first === first && was.last === last ? was : { first, last }));
    };
    measure();
    box.addEventListener('scroll', measure, { passive: true });
    const resized = new ResizeObserver(measure);
    resized.observe(box);
    return () => {
      box.removeEventListener('scroll', measure);
      resized.disconnect();
    };
  }, [scroller, rowHeight]);

  return { first: Math.min(span.first, Math.max(0, count - 1)), last: Math.min(span.last, count) };
};
