import clsx from 'clsx';
import { Tabs as Radix } from 'radix-ui';
import type { ReactNode } from 'react';

/** A few pages in one place; the arrow keys go from tab to tab. The content keeps the height that its class gives it. */
export const Tabs = <Id extends string>({
  label,
  tabs,
  value,
  onChange,
  className,
  children,
}: {
  label: string;
  tabs: readonly { readonly id: Id; readonly label: string }[];
  value: Id;
  onChange: (tab: Id) => void;
  /** Of the shown page. */
  className?: string;
  children: ReactNode;
}) => (
  <Radix.Root value={value} onValueChange={(tab) => onChange(tab as Id)} className="flex min-h-0 flex-col">
    <Radix.List aria-label={label} className="flex shrink-0 gap-1 border-line border-b">
      {tabs.map((tab) => (
        <Radix.Trigger
          key={tab.id}
          value={tab.id}
          className="-mb-px h-11 whitespace-nowrap rounded-t-control border-transparent border-b-3 px-4 font-semibold text-muted hover:text-ink data-[state=active]:border-accent data-[state=active]:text-ink"
        >
          {tab.label}
        </Radix.Trigger>
      ))}
    </Radix.List>
    <Radix.Content value={value} tabIndex={-1} className={clsx('outline-none', className)}>
      {children}
    </Radix.Content>
  </Radix.Root>
);
