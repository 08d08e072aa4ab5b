import { type ReactNode, useLayoutEffect, useRef, useState } from 'react';

/** Below this its titles could not be read. */
const SMALLEST = 0.6;

/** Shows a phone from top to bottom: in a low window it is drawn smaller rather than cut off at its buttons. */
export const WholePhone = ({ children }: { children: ReactNode }) => {
  const place = useRef<HTMLDivElement>(null);
  const phone = useRef<HTMLDivElement>(null);
  const [height, setHeight] = useState(0);
  const [room, setRoom] = useState(0);

  useLayoutEffect(() => {
    const resized = new ResizeObserver(() => {
      setHeight(phone.current?.offsetHeight ?? 0);
      setRoom(place.current?.clientHeight ?? 0);
    });
    for (const { current } of [place, phone]) if (current) resized.observe(current);
    return () => resized.disconnect();
  }, []);

  return (
    <div ref={place} className="relative min-h-0 overflow-hidden" style={{ flex: `0 1 ${height}px` }}>
      <div
        ref={phone}
        className="absolute inset-x-0 top-0 origin-top"
        style={{ scale: height ? Math.max(SMALLEST, Math.min(1, room / height)) : 1 }}
      >
        {children}
      </div>
    </div>
  );
};
