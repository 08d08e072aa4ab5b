import clsx from 'clsx';
import type { ReactNode } from 'react';

/** The head of a screen: what it is, a line about it, and its actions, the main one last. */
const PageHeader = ({
  title,
  description,
  actions,
}: {
  title: string;
  description?: ReactNode;
  actions?: ReactNode;
}) => (
  <header className="flex flex-wrap items-end justify-between gap-x-6 gap-y-4">
    <div className="min-w-0 flex-1 basis-72">
      <h1 className="wrap-anywhere -mb-1 line-clamp-2 pb-1 font-display text-title">{title}</h1>
      {description && <p className="mt-1 text-muted">{description}</p>}
    </div>
    {actions && <div className="ml-auto flex flex-wrap justify-end gap-3">{actions}</div>}
  </header>
);

/**
 * One screen of the console. It scrolls by itself; with `fill` the content gets what is left of the height instead and
 * scrolls on its own, as a long table does.
 */
export const Screen = ({
  fill,
  children,
  ...header
}: {
  title: string;
  description?: ReactNode;
  actions?: ReactNode;
  fill?: boolean;
  children: ReactNode;
}) => (
  <main className={clsx('h-full min-w-0', !fill && 'overflow-y-auto [scrollbar-gutter:stable]')}>
    <div
      className={clsx(
        'flex flex-col gap-6 py-7',
        // The scrollbar's place counts as margin, so that every screen ends at the same line.
        fill ? 'h-full min-h-0 px-8' : 'mx-auto max-w-6xl pr-5 pl-8 min-[100rem]:pr-9 min-[100rem]:pl-12',
      )}
    >
      <PageHeader {...header} />
      {children}
    </div>
  </main>
);
