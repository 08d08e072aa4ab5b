import clsx from 'clsx';
import type { ReactNode } from 'react';

/** Keeps the place of what comes and goes, so that nothing around it moves under the host's hand. */
export const Reserved = ({
  shown,
  className,
  children,
}: {
  shown: boolean;
  className?: string;
  children: ReactNode;
}) => <div className={clsx(!shown && 'invisible', className)}>{children}</div>;
