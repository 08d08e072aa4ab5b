/*
 * Draws a dropdown menu from a list of entries on top of Radix, which keeps the open state and
 * handles the keys. Through `asChild` the child itself becomes the trigger, so it must be a single
 * element that accepts the props and the ref Radix gives it.
 */
import clsx from 'clsx';
import type { LucideIcon } from 'lucide-react';
import { DropdownMenu } from 'radix-ui';
import type { ReactElement } from 'react';

export interface MenuEntry {
  /**
   * Serves as the React key too, so two entries of one menu must not share a label.
   */
  readonly label: string;
  readonly icon?: LucideIcon;
  /**
   * Radix closes the menu after this call, and does not make it for a disabled entry.
   */
  readonly onSelect: () => void;
  readonly disabled?: boolean;
  readonly destructive?: boolean;
  /** A line above this entry. */
  readonly apart?: boolean;
}

/** Further actions behind a button, which is the child. */
export const Menu = ({
  entries,
  align = 'end',
  children,
}: {
  entries: readonly MenuEntry[];
  align?: 'start' | 'end';
  children: ReactElement;
}) => (
  <DropdownMenu.Root>
    <DropdownMenu.Trigger asChild>{children}</DropdownMenu.Trigger>
    <DropdownMenu.Portal>
      <DropdownMenu.Content
        align={align}
        sideOffset={4}
        collisionPadding={8}
        className="z-50 min-w-52 animate-fade rounded-control border border-edge bg-raised p-1 shadow-float"
      >
        {entries.map(({ label, icon: Icon, onSelect, disabled, destructive, apart }) => (
          <div key={label}>
            {apart && <DropdownMenu.Separator className="my-1 h-px bg-line" />}
            <DropdownMenu.Item
              disabled={disabled}
              onSelect={onSelect}
              className={clsx(
                'flex h-10 items-center gap-3 rounded-small px-3 outline-none data-disabled:opacity-45 data-highlighted:bg-pressed',
                destructive && 'text-danger-ink',
              )}
            >
              {Icon && <Icon aria-hidden className="size-5 shrink-0" />}
              {label}
            </DropdownMenu.Item>
          </div>
        ))}
      </DropdownMenu.Content>
    </DropdownMenu.Portal>
  </DropdownMenu.Root>
);
