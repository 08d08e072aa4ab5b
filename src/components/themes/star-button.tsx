import clsx from 'clsx';
import { Star } from 'lucide-react';
import type { ReactNode } from 'react';
import { Button } from '../../ui/index.ts';

/** Takes the open theme into use. One that is in use says so, with its star lit. */
export const StarButton = ({
  starred,
  disabled,
  onStar,
  children,
}: {
  starred: boolean;
  disabled?: boolean | undefined;
  onStar: () => void;
  children: ReactNode;
}) => (
  <Button
    icon={Star}
    disabled={starred || disabled}
    onClick={onStar}
    className={clsx(
      starred &&
        'border-transparent! bg-transparent! px-2! aria-disabled:opacity-100! [&>svg]:fill-accent [&>svg]:text-accent-edge',
    )}
  >
    {children}
  </Button>
);
