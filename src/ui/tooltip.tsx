import { Tooltip as Radix } from 'radix-ui';
import type { ReactElement } from 'react';

/** Whether the host walks with the keyboard. A dialog that closes also brings the focus back, and that needs no word. */
let walking = false;
addEventListener('keydown', ({ key }) => (walking = key === 'Tab' || key.startsWith('Arrow')), true);
addEventListener('pointerdown', () => (walking = false), true);

/** Names what has no text of its own. `side` is where there is room. */
export const Tooltip = ({
  text,
  side = 'top',
  children,
}: {
  text: string;
  side?: 'top' | 'right' | 'bottom' | 'left';
  children: ReactElement;
}) => (
  <Radix.Root>
    <Radix.Trigger asChild onFocus={(event) => !walking && event.preventDefault()}>
      {children}
    </Radix.Trigger>
    <Radix.Portal>
      <Radix.Content
        side={side}
        sideOffset={8}
        collisionPadding={8}
        className="z-50 max-w-72 animate-fade rounded-control bg-ink px-3 py-1.5 font-semibold text-ground text-small shadow-float"
      >
        {text}
      </Radix.Content>
    </Radix.Portal>
  </Radix.Root>
);
