import type { LucideIcon } from 'lucide-react';
import { Plus } from 'lucide-react';
import type { ReactNode } from 'react';
import { Button, EmptyState, FailedState, Skeleton } from '../../ui/index.ts';

/** A part of the Venues screen with a list of its own. */
export const Panel = ({
  title,
  description,
  note,
  add,
  onAdd,
  children,
}: {
  title: string;
  description: string;
  note: ReactNode;
  /** What the button says that makes a new entry. */
  add: string;
  onAdd: () => void;
  children: ReactNode;
}) => (
  <section aria-label={title} className="flex flex-col gap-4 border-line border-t pt-6">
    <header className="flex flex-wrap items-start justify-between gap-x-6 gap-y-3">
      <div className="min-w-0 flex-1 basis-96">
        <h2 className="font-display text-heading">{title}</h2>
        <p className="max-w-3xl text-pretty text-muted">{description}</p>
      </div>
      <Button icon={Plus} onClick={onAdd}>
        {add}
      </Button>
    </header>
    <p className="max-w-3xl text-pretty text-muted text-small">{note}</p>
    {children}
  </section>
);

/** What stands in place of a list: why there is none yet, or none to be had. */
export const ListState = ({
  icon,
  empty,
  failure,
  reading,
  onRetry,
}: {
  icon: LucideIcon;
  empty: string;
  failure: string | null;
  reading: boolean;
  onRetry: () => void;
}) => {
  if (failure) return <FailedState title="The list could not be read" message={failure} onRetry={onRetry} />;
  return reading ? <Skeleton className="h-24" /> : <EmptyState icon={icon} title={empty} />;
};
