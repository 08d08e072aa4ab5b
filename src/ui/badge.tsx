import clsx from 'clsx';
import type { ReactNode } from 'react';

const tones = {
  plain: 'text-muted',
  accent: 'text-accent-ink',
  good: 'text-good-ink',
  warning: 'text-warning-ink',
  danger: 'text-danger-ink',
};

/** A state in one or two words, beside the thing it belongs to. */
export const Badge = ({
  tone = 'plain',
  className,
  children,
}: {
  tone?: keyof typeof tones;
  className?: string;
  children: ReactNode;
}) => (
  <span
    className={clsx(
      'inline-flex h-6 shrink-0 items-center gap-1.5 whitespace-nowrap rounded-full border border-current px-2.5 font-semibold text-small',
      tones[tone],
      className,
    )}
  >
    {children}
  </span>
);
