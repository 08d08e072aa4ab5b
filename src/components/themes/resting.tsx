import { type ComponentProps, useLayoutEffect, useRef } from 'react';

/**
 * Controls that rest for as long as the core works, since what the host changes meanwhile would be lost. They look as ever, as
 * it takes but a moment, and the one with the keyboard has it again afterwards.
 */
export const Resting = ({ while: busy, ...rest }: ComponentProps<'div'> & { while: boolean }) => {
  const box = useRef<HTMLDivElement>(null);

  useLayoutEffect(() => {
    const focused = document.activeElement;
    if (!busy || !(focused instanceof HTMLElement) || !box.current?.contains(focused)) return;
    return () => {
      if (document.activeElement === document.body) focused.focus({ preventScroll: true });
    };
  }, [busy]);

  return <div {...rest} ref={box} inert={busy} />;
};
