import { type ReactNode, useLayoutEffect, useRef, useState } from 'react';

/** Below this its titles could not be read. */
const SMALLEST = 0.6;

/** Shows a phone from top to bottom: in a low window it is drawn smaller rather than cut off at its buttons. */
export const WholePhone = ({ children }: { children: ReactNode }) => {
  const place = useRef<HTMLDivElement>(null);
  const phone = useRef<HTMLDivElement>(null);
  const [scale, setScale] = useState(1);

  useLayoutEffect(() => {
    const resized = new ResizeObserver(() => {
      const room = place.current?.clientHeight ?? 0;
      const height = phone.current?.offsetHeight ?? 0;
      if (room && height) setScale(Math.max(SMALLEST, Math.min(1, room / height)));
    });
    for (const { current } of [place, phone]) if (current) resized.observe(current);
    return () => resized.disconnect();
  }, []);

  return (
    <div ref={place} className="relative min-h-0 flex-1 overflow-hidden">
      <div ref={phone} className="absolute inset-x-0 top-0 origin-top" style={{ scale }}>
        {children}
      </div>
    </div>
  );
};
