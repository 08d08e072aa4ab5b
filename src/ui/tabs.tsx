import { Tabs as Radix } from 'radix-ui';
import type { ReactNode } from 'react';

export interface Tab<Id extends string = string> {
  readonly id: Id;
  readonly label: string;
}

/** The panel of the current tab is the child: only that one is drawn. */
export const Tabs = <Id extends string>({
  tabs,
  current,
  onChange,
  label,
  className,
  children,
}: {
  tabs: readonly Tab<Id>[];
  current: Id;
  onChange: (id: Id) => void;
  label: string;
  className?: string;
  children: ReactNode;
}) => (
  <Radix.Root value={current} onValueChange={(id) => onChange(id as Id)} className={className}>
    <Radix.List aria-label={label} className="flex gap-1 border-line border-b">
      {tabs.map(({ id, label: text }) => (
        <Radix.Trigger
          key={id}
          value={id}
          className="-mb-px h-11 rounded-t-control border-transparent border-b-3 px-4 font-semibold text-muted hover:text-ink data-[state=active]:border-accent-edge data-[state=active]:text-ink"
        >
          {text}
        </Radix.Trigger>
      ))}
    </Radix.List>
    <Radix.Content value={current} tabIndex={-1} className="pt-5 outline-none">
      {children}
    </Radix.Content>
  </Radix.Root>
);
