/*
 * Lists past help threads as rows with two sibling buttons, one to open and one to delete; it
 * keeps no state and reports the id to its parent.
 */
import clsx from 'clsx';
import { Trash2 } from 'lucide-react';
import type { HelpThread } from '../../../lib/common/help/help.ts';
import { IconButton } from '../../ui/index.ts';

/**
 * The delete button is only transparent until hover or keyboard focus, so it keeps its place and
 * can still be reached with Tab.
 */
export const ThreadList = ({
  threads,
  openId,
  onOpen,
  onDelete,
}: {
  threads: readonly HelpThread[];
  /**
   * Null while a new conversation is showing, and then no row is highlighted.
   */
  openId: string | null;
  onOpen: (id: string) => void;
  onDelete: (id: string) => void;
}) => {
  // Also seen before the first read finishes, as useHelp starts with an empty list.
  if (!threads.length) return <p className="text-muted text-small">Your past questions are kept on this computer.</p>;
  return (
    <ul className="flex flex-col gap-1">
      {threads.map(({ id, title }) => (
        <li
          key={id}
          className={clsx('group flex items-start rounded-control', id === openId ? 'bg-pressed' : 'hover:bg-raised')}
        >
          <button
            type="button"
            aria-current={id === openId || undefined}
            onClick={() => onOpen(id)}
            className="min-w-0 flex-1 rounded-control px-3 py-2 text-left text-small"
          >
            <span className="wrap-anywhere line-clamp-2">{title}</span>
          </button>
          <IconButton
            icon={Trash2}
            label="Delete"
            of={title}
            compact
            destructive
            className="opacity-0 focus-visible:opacity-100 group-hover:opacity-100"
            onClick={() => onDelete(id)}
          />
        </li>
      ))}
    </ul>
  );
};
