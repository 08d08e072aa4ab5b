import clsx from 'clsx';
import { LoaderCircle } from 'lucide-react';

/** Something is under way and nobody knows how long; with a share known, take a `ProgressBar`. */
export const Spinner = ({ label, className }: { label?: string; className?: string }) => (
  <span role="status" className={clsx('inline-flex items-center gap-2 text-muted', className)}>
    <LoaderCircle aria-hidden className="size-5 animate-turn" />
    {label}
  </span>
);
