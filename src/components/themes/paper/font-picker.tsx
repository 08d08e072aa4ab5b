/*
 * Shows the chosen font on a button that opens a searchable list, with each row drawn in its own
 * font. The parent holds the choice and hears of a new one through onChange; the open state and
 * the search text live here. An empty string means the standard font throughout: as the value, as
 * the first row and as what onChange receives.
 */
import { Check, ChevronDown } from 'lucide-react';
import { Popover } from 'radix-ui';
import { useState } from 'react';
import { Field, SearchField } from '../../../ui/index.ts';
import { moveAlongRows } from '../row-keys.ts';

/**
 * Limits how many fonts are drawn at once. The standard row comes on top of it, so the list has at
 * most 81 rows.
 */
const MOST_SHOWN = 80;
/**
 * A label for display only; the value behind it is the empty string.
 */
const STANDARD = 'Default (Arimo)';

/** Quoted, a family's name is never anything else in a style. */
const inFamily = (family: string) => (family ? { fontFamily: JSON.stringify(family) } : {});

/** A font for the printed card, each drawn in itself. An empty family is the application's own. */
export const FontPicker = ({
  label,
  family,
  fonts,
  disabled,
  onChange,
}: {
  label: string;
  family: string;
  /** Null while they are read. */
  fonts: readonly string[] | null;
  disabled: boolean;
  onChange: (family: string) => void;
}) => {
  const [open, setOpen] = useState(false);
  const [search, setSearch] = useState('');
  const wanted = search.trim().toLowerCase();
  // Filters before cutting, so with 200 fonts the list starts with the first 80, yet a search
  // still reaches the last one. An empty search matches every name, and fonts not yet read count
  // as none.
  const found = (fonts ?? []).filter((name) => name.toLowerCase().includes(wanted)).slice(0, MOST_SHOWN);

  // Closes the list itself, since the rows are plain buttons. The search text remains until the
  // next opening clears it.
  const choose = (name: string) => {
    onChange(name);
    setOpen(false);
  };
  return (
    <Field label={label}>
      <Popover.Root
        open={open}
        onOpenChange={(next) => {
          // Clearing on each change, opening included, also covers a list that was closed by
          // choosing a font.
          setOpen(next);
          setSearch('');
        }}
      >
        <Popover.Trigger
          disabled={disabled}
          aria-label={`${label}: ${family || STANDARD}`}
          className="flex h-11 w-full items-center justify-between gap-2 rounded-control border border-edge bg-well px-3 text-left hover:border-ink disabled:opacity-50"
        >
          <span className="truncate" style={inFamily(family)}>
            {family || STANDARD}
          </span>
          <ChevronDown aria-hidden className="size-4 shrink-0 text-muted" />
        </Popover.Trigger>
        <Popover.Portal>
          <Popover.Content
            align="start"
            sideOffset={4}
            collisionPadding={8}
            onKeyDown={moveAlongRows}
            className="z-50 flex max-h-[min(24rem,var(--radix-popover-content-available-height))] w-80 flex-col gap-2 rounded-card border border-edge bg-raised p-2 shadow-float"
          >
            <SearchField
              label={fonts === null ? 'Loading fonts…' : 'Search fonts'}
              value={search}
              onChange={setSearch}
            />
            <ul className="-m-1 min-h-0 overflow-y-auto p-1">
              {['', ...found].map((name) => (
                <li key={name}>
                  <button
                    type="button"
                    onClick={() => choose(name)}
                    className="flex h-9 w-full items-center justify-between gap-2 rounded-control px-2.5 text-left hover:bg-pressed"
                  >
                    <span className="truncate" style={inFamily(name)}>
                      {name || STANDARD}
                    </span>
                    {name === family && <Check role="img" aria-label="Chosen" className="size-4 shrink-0" />}
                  </button>
                </li>
              ))}
              {fonts !== null && found.length === 0 && <li className="px-2.5 py-2 text-muted">No fonts match.</li>}
            </ul>
          </Popover.Content>
        </Popover.Portal>
      </Popover.Root>
    </Field>
  );
};
