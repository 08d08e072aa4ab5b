import clsx from 'clsx';
import { Pencil, Trash2 } from 'lucide-react';
import type { ReactNode } from 'react';
import { IconButton } from './icon-button.tsx';

/** A few dozen things of the host's own, beside each other where there is room. A table is for more than that. */
export const EntryList = ({ label, wide, children }: { label: string; wide?: boolean; children: ReactNode }) => (
  <ul
    aria-label={label}
    // Takes the focus of an entry that was deleted.
    tabIndex={-1}
    className={clsx(
      'grid gap-2.5',
      wide
        ? 'grid-cols-[repeat(auto-fill,minmax(min(100%,36rem),1fr))]'
        : 'grid-cols-[repeat(auto-fill,minmax(min(100%,19rem),1fr))]',
    )}
  >
    {children}
  </ul>
);

/** Deleting acts at the first press, so it stands apart. */
export const Entry = ({
  picture,
  name,
  tags,
  actions,
  onEdit,
  onDelete,
  children,
}: {
  picture?: ReactNode;
  name: string;
  /** Beside the name. */
  tags?: ReactNode;
  /** Before Edit. */
  actions?: ReactNode;
  onEdit: () => void;
  onDelete: () => void;
  /** A line about it. */
  children?: ReactNode;
}) => (
  <li className="flex min-w-0 items-center gap-3 rounded-control border border-line bg-surface py-2 pr-1.5 pl-4">
    {picture}
    <div className="min-w-0 flex-1 select-text">
      <div className="flex min-w-0 flex-wrap items-center gap-x-2 gap-y-0.5">
        <span className="max-w-full truncate font-semibold">{name}</span>
        {tags}
      </div>
      <p className="wrap-anywhere text-muted text-small">{children}</p>
    </div>
    <div className="flex shrink-0">
      {actions}
      <IconButton compact icon={Pencil} label="Edit" of={name} onClick={onEdit} />
      <IconButton compact icon={Trash2} label="Delete" of={name} destructive className="ml-3" onClick={onDelete} />
    </div>
  </li>
);
