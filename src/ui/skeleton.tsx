import clsx from 'clsx';

/** Holds the place of what is being read, in its size, so that nothing jumps when it comes. */
export const Skeleton = ({ className }: { className?: string }) => (
  <div aria-hidden className={clsx('animate-glow rounded-control bg-raised', className)} />
);
