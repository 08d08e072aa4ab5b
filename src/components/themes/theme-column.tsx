import clsx from 'clsx';
import { FileUp, Plus, Star } from 'lucide-react';
import { type ReactNode, useEffect, useMemo, useRef } from 'react';
import type { ThemeListEntry } from '../../../lib/common/themes/list.ts';
import { Button } from '../../ui/index.ts';
import { moveAlongRows } from './row-keys.ts';

interface RowsProps {
  readonly themes: readonly ThemeListEntry[];
  readonly openId: string;
  readonly busy: boolean;
  readonly onOpen: (id: string) => void;
  readonly swatch: (theme: ThemeListEntry) => ReactNode;
  readonly tag?: (theme: ThemeListEntry) => ReactNode;
  /** What the star on a theme means, for those that have one. */
  readonly star: (theme: ThemeListEntry) => string | null;
}

const ThemeRows = ({ themes, openId, busy, onOpen, swatch, tag, star }: RowsProps) => {
  const rows = useRef<HTMLUListElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a theme that was opened may stand anywhere in a long list
  useEffect(() => {
    rows.current?.querySelector('[aria-current]')?.scrollIntoView({ block: 'nearest' });
  }, [openId, themes]);
  const open = useRef(onOpen);
  open.current = onOpen;
  // There may be hundreds, and the editor is drawn anew at each move of a slider.
  const drawn = useMemo(
    () =>
      themes.map((theme) => {
        const starred = star(theme);
        const isOpen = theme.id === openId;
        return (
          <li key={theme.id}>
            <button
              type="button"
              aria-current={isOpen || undefined}
              // Not `disabled`, which would take the keyboard from the row that was just opened.
              aria-disabled={busy || undefined}
              tabIndex={isOpen ? 0 : -1}
              onClick={() => busy || open.current(theme.id)}
              className={clsx(
                'flex min-h-11 w-full items-center gap-3 rounded-control px-2.5 py-1 text-left',
                isOpen ? 'bg-pressed font-semibold' : 'hover:bg-raised',
              )}
            >
              {swatch(theme)}
              <span className="wrap-anywhere line-clamp-2 min-w-0 flex-1 leading-tight">{theme.name}</span>
              {tag?.(theme)}
              {starred && (
                <Star role="img" aria-label={starred} className="size-4 shrink-0 fill-accent text-accent-edge" />
              )}
            </button>
          </li>
        );
      }),
    [themes, openId, busy, swatch, tag, star],
  );
  return (
    <ul ref={rows} aria-label="Themes" onKeyDown={moveAlongRows}>
      {drawn}
    </ul>
  );
};

/** The left column of both editors: which cards are edited, the ways to a new theme, and the themes there are. */
export const ThemeColumn = ({
  modeSwitch,
  libraryButton,
  onNew,
  onImport,
  offer,
  footnote,
  ...list
}: RowsProps & {
  modeSwitch: ReactNode;
  libraryButton: ReactNode;
  onNew: () => void;
  onImport: () => void;
  /** Above the list: what could be added to it. */
  offer?: ReactNode;
  footnote: ReactNode;
}) => (
  <div className="flex min-h-0 flex-col gap-3">
    <h1 className="font-display text-title">Card Themes</h1>
    {modeSwitch}
    <div className="grid grid-cols-2 gap-2">
      <Button size="compact" icon={Plus} disabled={list.busy} onClick={onNew}>
        New
      </Button>
      <Button size="compact" icon={FileUp} disabled={list.busy} onClick={onImport}>
        Import
      </Button>
    </div>
    {libraryButton}
    <div className="-mx-1 flex min-h-24 flex-1 flex-col gap-3 overflow-y-auto p-1">
      {offer}
      <ThemeRows {...list} />
    </div>
    <p className="text-muted text-small">{footnote}</p>
  </div>
);
