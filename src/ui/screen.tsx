import clsx from 'clsx';
import type { LucideIcon } from 'lucide-react';
import type { ReactNode } from 'react';

/** The head of a screen: what it is, a line about it, and its actions, the main one last. */
const PageHeader = ({
  icon: Icon,
  title,
  description,
  actions,
}: {
  icon?: LucideIcon;
  title: string;
  description?: ReactNode;
  actions?: ReactNode;
}) => (
  <header className="flex flex-wrap items-end justify-between gap-x-6 gap-y-4">
    {Icon && <Icon aria-hidden className="-mr-2 size-9 self-start text-muted" />}
    <div className="min-w-0 flex-1 basis-48 self-start">
      <h1 className="wrap-anywhere -mb-1 line-clamp-2 pb-1 font-display text-title">{title}</h1>
      {description && <p className="mt-1 text-muted">{description}</p>}
    </div>
    {actions && <div className="ml-auto flex flex-wrap justify-end gap-2.5">{actions}</div>}
  </header>
);

/** The keys then scroll the new screen, and Tab goes on in it instead of in the sidebar. */
const takeFocus = (screen: HTMLElement | null) => screen?.focus({ preventScroll: true });

/** The place of a screen. One that lays itself out, as Play Game does, fills it; the line below belongs to the toasts. */
export const ScreenFrame = ({
  title,
  scrolls,
  children,
}: {
  title: string;
  scrolls?: boolean;
  children: ReactNode;
}) => (
  <main
    ref={takeFocus}
    tabIndex={-1}
    aria-label={title}
    className={clsx(
      'h-[calc(100%-var(--message-line))] min-w-0 border-line border-b outline-none [anchor-name:--screen] [scrollbar-gutter:stable]',
      scrolls ? 'overflow-y-auto' : 'overflow-hidden',
    )}
  >
    {children}
  </main>
);

/**
 * One screen of the console. It scrolls by itself; with `fill` the content gets what is left of the height instead and
 * scrolls on its own, as a long table does.
 */
export const Screen = ({
  fill,
  wide,
  headless,
  children,
  ...header
}: {
  icon?: LucideIcon;
  title: string;
  description?: ReactNode;
  actions?: ReactNode;
  fill?: boolean;
  /** It scrolls and takes the whole width, as a list does. */
  wide?: boolean;
  /** The content brings its own heading. */
  headless?: boolean;
  children: ReactNode;
}) => (
  <ScreenFrame title={header.title} scrolls={!fill}>
    {/*
     * The scrollbar's place counts as margin and is kept by every screen, so that all begin at the same line. A list takes
     * the whole width; text and fields stay as narrow as an eye can follow.
     */}
    <div
      className={clsx(
        'flex flex-col gap-6 pt-7 pr-5 pl-8',
        fill ? 'h-full min-h-0 pb-4' : 'pb-7',
        !fill && !wide && 'max-w-[68rem]',
      )}
    >
      {!headless && <PageHeader {...header} />}
      {children}
    </div>
  </ScreenFrame>
);
