/*
 * Lets the user browse the theme library in a full-window dialog, narrow it by category and
 * search, look at one theme large and install it. The loading and installing live in
 * useThemeLibrary; the view state kept here is the category, the search text and the theme being
 * previewed. Each render works out the visible cards afresh: first the themes that match the
 * search, then those of them in the current category. A new opening resets the view state.
 */
import { LoaderCircle, X } from 'lucide-react';
import { useEffect, useMemo, useRef, useState } from 'react';
import { counted } from '../../../../lib/common/counted.ts';
import { matches, type ShownLibraryTheme, searchWords } from '../../../../lib/common/themes/library.ts';
import { Button, Dialog, FailedState, IconButton, SearchField, useLastValue } from '../../../ui/index.ts';
import { LibraryThemeCard, Previews } from './library-theme-card.tsx';
import { useThemeLibrary } from './use-theme-library.ts';

/**
 * Stands beside the library's own categories but is not one of them: isIn lets every theme through
 * for this id without looking at the theme's categories.
 */
const ALL = { id: 'all', name: 'All themes' };

const DESCRIPTION =
  "Free themes for printed cards and players' phones. Install adds one to your Card Themes; add your own logo after. Every theme works with 4×4, 5×5 and 5×5 with a free space.";

/**
 * Width for one unit of height, so a height times this gives a width: [3, 4] gives 0.75, which is
 * 600px at 800px high. LargePreview adds the ratios of paper and phone to cap its width by the
 * window's height: 0.75 and 0.5 at 800px allow 1000px.
 */
const ratio = ([width, height]: readonly [number, number]) => width / height;

/** One theme, as large as the window. Escape and any press close it, and leave the library open. */
const LargePreview = ({ theme, onClose }: { theme: ShownLibraryTheme | null; onClose: () => void }) => {
  // Whether the dialog is open follows theme, but its contents follow this value, so title and
  // pictures do not need theme to be set while it closes. Nothing is drawn as long as there is no
  // value at all.
  const shown = useLastValue(theme);
  return (
    shown && (
      <Dialog open={theme !== null} onClose={onClose} title={shown.name} size="full">
        <button
          type="button"
          aria-label="Close preview"
          onClick={onClose}
          className="mx-auto block w-full cursor-zoom-out"
          style={{ maxWidth: `calc((100vh - 14rem) * ${ratio(shown.paper) + ratio(shown.phone)})` }}
        >
          <Previews theme={shown} captions />
        </button>
      </Dialog>
    )
  );
};

/** Ready-made themes from the web. */
export const ThemeLibraryDialog = ({
  open,
  onOpenChange,
  onInstalled,
}: {
  open: boolean;
  /**
   * Called here with false alone; opening is up to the parent.
   */
  onOpenChange: (open: boolean) => void;
  /** Called for each theme that was installed. */
  onInstalled: (themeId: string) => void;
}) => {
  const { library, error, read, isInstalled, installingId, finishing, notice, dismiss, install } = useThemeLibrary(
    open,
    onInstalled,
  );
  // Holds an id, which may not be among the listed categories; current below settles what is
  // really shown.
  const [category, setCategory] = useState(ALL.id);
  const [search, setSearch] = useState('');
  const [preview, setPreview] = useState<ShownLibraryTheme | null>(null);
  // The element around the search field, not the input itself; focusSearch looks for the input
  // inside it.
  const field = useRef<HTMLDivElement>(null);

  // State outlives a closing while the component stays mounted, so each opening starts from all
  // themes, no search and no preview. It is reset on opening and not on closing, which leaves the
  // contents as they were while the dialog goes.
  useEffect(() => {
    if (!open) return;
    setCategory(ALL.id);
    setSearch('');
    setPreview(null);
  }, [open]);

  // The search words of a theme depend on the library alone, so they are built once per load and
  // not at each key press. The list is empty until the library is there.
  const words = useMemo(
    () => library?.themes.map((theme) => ({ theme, words: searchWords(theme, library.categories) })) ?? [],
    [library],
  );
  // Taken over all categories, since the counts beside the categories and the offer to show
  // matches in all themes need more than the current one.
  const found = words.filter((entry) => matches(entry.words, search)).map(({ theme }) => theme);
  // Takes the id first and returns a test for themes, so the same rule serves some() and filter().
  const isIn = (id: string) => (theme: ShownLibraryTheme) => id === ALL.id || theme.categories.includes(id);
  // Leaves out categories that no theme belongs to. This asks the whole library, not the search
  // results, so a category stays in place during a search and merely counts 0.
  const categories = [ALL, ...(library?.categories ?? []).filter(({ id }) => library?.themes.some(isIn(id)))];
  // Falls back to all themes when the chosen id is not listed, for instance after a reload that
  // brought no theme for it.
  const current = categories.find(({ id }) => id === category) ?? ALL;
  const shown = found.filter(isIn(current.id));
  // Spaces alone do not count as a search.
  const searching = search.trim() !== '';
  const focusSearch = () => field.current?.querySelector('input')?.focus();

  // With 4 matches in the library but none in the current category, this offers "Show 4 in all
  // themes" next to clearing the search. In all themes that button would lead nowhere, and with no
  // match anywhere it would show 0, so both cases leave it out.
  const nothingFound = (
    <div className="flex flex-col items-center gap-4 py-16 text-center">
      <p>
        {searching
          ? `No themes match “${search.trim()}”${current.id === ALL.id ? '' : ` in ${current.name}`}.`
          : 'No themes here yet.'}
      </p>
      {searching && (
        <div className="flex gap-3">
          {current.id !== ALL.id && found.length > 0 && (
            <Button
              onClick={() => {
                // The search text stays, so its matches from all categories appear. They replace
                // this button, and focus would go with it if it were not moved to the search
                // field.
                setCategory(ALL.id);
                focusSearch();
              }}
            >
              Show {found.length} in all themes
            </Button>
          )}
          <Button
            onClick={() => {
              // Keeps the category and clears just the text; this button disappears too, so focus
              // moves in the same way.
              setSearch('');
              focusSearch();
            }}
          >
            Clear search
          </Button>
        </div>
      )}
    </div>
  );

  // The error is tested first because a failed load also leaves library null, and would otherwise
  // look like one that is still loading. Retrying clears the error, which brings the loading line
  // back.
  const content = () => {
    if (error) {
      return <FailedState title="The library is not there" message={error} retryLabel="Try again" onRetry={read} />;
    }
    if (!library) {
      return (
        <p className="flex items-center justify-center gap-3 py-32 text-muted">
          <LoaderCircle aria-hidden className="size-6 animate-turn" />
          Loading the library…
        </p>
      );
    }
    return (
      <div className="grid h-full grid-cols-[14rem_minmax(0,1fr)] gap-6">
        <nav aria-label="Theme categories" className="flex min-h-0 flex-col gap-3 overflow-y-auto p-1">
          <div ref={field}>
            <SearchField label="Search themes" value={search} onChange={setSearch} />
          </div>
          <h3 className="font-semibold text-muted text-small">Categories</h3>
          <ul>
            {categories.map(({ id, name }) => (
              <li key={id}>
                <button
                  type="button"
                  aria-current={id === current.id || undefined}
                  onClick={() => setCategory(id)}
                  className="flex min-h-9 w-full items-center justify-between gap-2 rounded-control px-2.5 text-left hover:bg-raised aria-[current]:bg-pressed aria-[current]:font-semibold"
                >
                  <span className="min-w-0 truncate">{name}</span>
                  <span className="text-muted text-small tabular-nums">{found.filter(isIn(id)).length}</span>
                </button>
              </li>
            ))}
          </ul>
        </nav>
        <section aria-label={current.name} className="flex min-h-0 flex-col gap-3">
          <header className="flex items-baseline gap-3">
            <h2 className="font-display text-heading">{current.name}</h2>
            <p aria-live="polite" className="text-muted">
              {counted(shown.length, 'theme')}
              {searching && ' found'}
            </p>
          </header>
          <div className="min-h-0 flex-1 overflow-y-auto p-1">
            {shown.length === 0 ? (
              nothingFound
            ) : (
              <ul className="grid grid-cols-[repeat(auto-fill,minmax(300px,1fr))] gap-4">
                {shown.map((theme) => (
                  <LibraryThemeCard
                    key={theme.id}
                    theme={theme}
                    installed={isInstalled(theme.name)}
                    installing={installingId === theme.id}
                    waiting={installingId !== null && installingId !== theme.id}
                    onInstall={() => install(theme)}
                    onPreview={() => setPreview(theme)}
                  />
                ))}
              </ul>
            )}
          </div>
        </section>
      </div>
    );
  };

  // The lock holds from the answer of the first install step until the second has ended; before
  // that, closing the dialog abandons the install.
  return (
    <Dialog
      open={open}
      onClose={() => onOpenChange(false)}
      locked={finishing}
      title="Card Themes Library"
      description={DESCRIPTION}
      size="full"
    >
      <div className="flex h-[calc(100vh-16rem)] flex-col gap-3">
        {notice && (
          <div
            role={notice.warn ? 'alert' : 'status'}
            className="flex items-center gap-3 rounded-card border border-line bg-raised py-1.5 pr-2 pl-4"
          >
            <p className={notice.warn ? 'flex-1 text-warning-ink' : 'flex-1'}>{notice.text}</p>
            <IconButton icon={X} compact label="Dismiss" onClick={dismiss} />
          </div>
        )}
        <div className="min-h-0 flex-1">{content()}</div>
      </div>
      <LargePreview theme={preview} onClose={() => setPreview(null)} />
    </Dialog>
  );
};
