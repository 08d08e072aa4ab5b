import type { ComponentProps } from 'react';
import { Button } from './button.tsx';

/** Keeps what the fields above it hold. While they differ from what is kept, it is the next step and says so. */
export const SaveButton = ({
  changed,
  ...button
}: Omit<ComponentProps<typeof Button>, 'look'> & { changed: boolean }) => (
  <div className="flex flex-wrap items-center gap-x-4 gap-y-2">
    <Button {...button} look={changed ? 'main' : 'secondary'} />
    <p role="status" className="font-semibold text-warning-ink">
      {changed && 'Not saved yet'}
    </p>
  </div>
);
