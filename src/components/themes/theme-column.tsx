import clsx from 'clsx';
import { FileUp, Plus, Star } from 'lucide-react';
import type { ReactNode } from 'react';
import type { ThemeListEntry } from '../../../lib/common/themes/list.ts';
import { Button } from '../../ui/index.ts';

/** The left column of both editors: which cards are edited, the ways to a new theme, and the themes there are. */
export const ThemeColumn = ({
  modeSwitch,
  libraryButton,
  busy,
  onNew,
  onImport,
  offer,
  themes,
  openId,
  onOpen,
  swatch,
  tag,
  star,
  footnote,
}: {
  modeSwitch: ReactNode;
  libraryButton: ReactNode;
  busy: boolean;
  onNew: () => void;
  onImport: () => void;
  /** Above the list: what could be added to it. */
  offer?: ReactNode;
  themes: readonly ThemeListEntry[];
  openId: string;
  onOpen: (id: string) => void;
  swatch: (theme: ThemeListEntry) => ReactNode;
  tag?: (theme: ThemeListEntry) => ReactNode;
  /** What the star on a theme means, for those that have one. */
  star: (theme: ThemeListEntry) => string | null;
  footnote: ReactNode;
}) => (
  <div className="flex min-h-0 flex-col gap-3 overflow-y-auto pr-1">
    <h1 className="font-display text-title">Card Themes</h1>
    {modeSwitch}
    <div className="grid grid-cols-2 gap-2">
      <Button size="compact" icon={Plus} disabled={busy} onClick={onNew}>
        New
      </Button>
      <Button size="compact" icon={FileUp} disabled={busy} onClick={onImport}>
        Import
      </Button>
    </div>
    {libraryButton}
    {offer}
    <ul aria-label="Themes" className="-mx-1 min-h-52 flex-1 overflow-y-auto px-1 py-1">
      {themes.map((theme) => {
        const starred = star(theme);
        return (
          <li key={theme.id}>
            <button
              type="button"
              aria-current={theme.id === openId || undefined}
              disabled={busy}
              onClick={() => onOpen(theme.id)}
              className={clsx(
                'flex h-11 w-full items-center gap-3 rounded-control px-2.5 text-left hover:bg-raised',
                theme.id === openId && 'bg-pressed font-semibold',
              )}
            >
              {swatch(theme)}
              <span className="min-w-0 flex-1 truncate">{theme.name}</span>
              {tag?.(theme)}
              {starred && (
                <Star role="img" aria-label={starred} className="size-4 shrink-0 fill-accent text-accent-edge" />
              )}
            </button>
          </li>
        );
      })}
    </ul>
    <p className="text-muted text-small">{footnote}</p>
  </div>
);
