/*
 * Frames a part of a screen, with an optional header above its content. The header is drawn only
 * for a title or actions.
 */
import clsx from 'clsx';
import type { ReactNode } from 'react';

/** A part of a screen that stands by itself. */
export const Card = ({
  title,
  description,
  actions,
  className,
  children,
}: {
  title?: string;
  /**
   * Stands inside the header, so it shows only together with a title or actions.
   */
  description?: ReactNode;
  actions?: ReactNode;
  className?: string;
  /**
   * Also decides the gap below the header: a card without content has none.
   */
  children?: ReactNode;
}) => (
  <section className={clsx('min-w-0 rounded-card border border-line bg-surface p-5', className)}>
    {(title || actions) && (
      <header className={clsx('flex flex-wrap items-start justify-between gap-x-4 gap-y-3', children && 'mb-4')}>
        <div className="min-w-0 flex-1">
          {title && <h2 className="wrap-anywhere font-display text-heading">{title}</h2>}
          {description && <p className="mt-1 max-w-3xl text-pretty text-muted">{description}</p>}
        </div>
        {actions && <div className="flex shrink-0 flex-wrap gap-2">{actions}</div>}
      </header>
    )}
    {children}
  </section>
);
