/*
 * Shows the paper or the phone editor for one theme, with the theme library as a dialog on top.
 * The page owns what must outlive an editor: the chosen side, the id of the open theme and whether
 * there are unsaved changes. The editors report the last two through callbacks into refs, and the
 * page reads them when the host switches sides, opens the library or leaves. Switching sides
 * mounts the other editor, and closing the library after an install remounts the current one; both
 * start from the kept id.
 */
import clsx from 'clsx';
import { Library } from 'lucide-react';
import { useCallback, useEffect, useRef, useState } from 'react';
import { Button } from '../../ui/index.ts';
import { Screen } from '../../ui/screen.tsx';
import { setLeaveGuard } from '../shell/leave-guard.ts';
import { ThemeLibraryDialog } from './library/theme-library-dialog.tsx';
import { PrintThemeEditor } from './paper/print-theme-editor.tsx';
import { PhoneThemeEditor } from './phone/phone-theme-editor.tsx';
import { DialogProvider, useDialogs } from './questions.tsx';

type Side = 'paper' | 'digital';

const SIDES = [
  { side: 'paper', label: 'Paper' },
  { side: 'digital', label: 'Digital' },
] as const;

const SIDE_KEY = 'card_themes_mode';

/**
 * Anything but "digital" counts as paper, including nothing stored and a storage that throws.
 */
const storedSide = (): Side => {
  try {
    return localStorage.getItem(SIDE_KEY) === 'digital' ? 'digital' : 'paper';
  } catch {
    return 'paper';
  }
};

const keepSide = (side: Side) => {
  try {
    localStorage.setItem(SIDE_KEY, side);
  } catch {
    // It holds for this visit.
  }
};

const ModeSwitch = ({ side, onChange }: { side: Side; onChange: (side: Side) => void }) => (
  <fieldset
    aria-label="Which cards this theme is being set for"
    className="grid grid-cols-2 gap-1 rounded-control border border-edge p-1"
  >
    {SIDES.map((choice) => (
      <button
        key={choice.side}
        type="button"
        aria-pressed={choice.side === side}
        onClick={() => onChange(choice.side)}
        className={clsx(
          'h-9 rounded-small font-semibold',
          choice.side === side ? 'bg-pressed text-ink' : 'text-muted hover:bg-raised hover:text-ink',
        )}
      >
        {choice.label}
      </button>
    ))}
  </fieldset>
);

const LEAVE_QUESTION = 'This theme has changes that are not saved. Leave and discard them?';

const CardThemes = () => {
  const { confirm } = useDialogs();
  const [side, setSide] = useState(storedSide);
  const [libraryOpen, setLibraryOpen] = useState(false);
  /** The editor starts anew when it changes. */
  const [generation, setGeneration] = useState(0);
  // Refs rather than state: a report from an editor must not render the page again, and the value
  // is read only when needed.
  const openTheme = useRef<string | null>(null);
  const installed = useRef<string | null>(null);
  const unsaved = useRef(false);

  // The guard looks at the ref at the moment it is asked, so setting it once is enough. What
  // setLeaveGuard returns becomes the effect's cleanup.
  useEffect(
    () =>
      setLeaveGuard(() =>
        unsaved.current ? { title: 'Confirm', text: LEAVE_QUESTION, confirm: 'Yes', cancel: 'No' } : null,
      ),
    [],
  );
  // The same function on each render, so an editor may list it among an effect's dependencies
  // without running that effect again.
  const keepTheme = useCallback((id: string) => {
    openTheme.current = id;
  }, []);
  const keepUnsaved = useCallback((now: boolean) => {
    unsaved.current = now;
  }, []);

  // Asks only if something is unsaved; confirm resolves to whether the host agreed.
  const mayLeave = async () => !unsaved.current || (await confirm(LEAVE_QUESTION));

  const changeSide = async (next: Side) => {
    if (next === side || !(await mayLeave())) return;
    // The edits go with the old editor, so the flag must not remain for the new one. The theme id
    // is kept, and the other side opens the same theme.
    unsaved.current = false;
    setSide(next);
    keepSide(next);
  };
  const openLibrary = async () => {
    if (!(await mayLeave())) return;
    // Forgets an earlier install, which would otherwise be opened again on closing. The editor
    // stays mounted behind the dialog.
    installed.current = null;
    setLibraryOpen(true);
  };
  // Without an install the editor is left as it is. After one, the id is set before the new key,
  // because the editor made by that render reads it.
  const closeLibrary = () => {
    setLibraryOpen(false);
    if (!installed.current) return;
    openTheme.current = installed.current;
    setGeneration((count) => count + 1);
  };

  const editor = {
    themeId: openTheme.current,
    onThemeChange: keepTheme,
    onDirtyChange: keepUnsaved,
    modeSwitch: <ModeSwitch side={side} onChange={changeSide} />,
    libraryButton: (busy: boolean) => (
      <Button size="compact" icon={Library} disabled={busy || libraryOpen} onClick={openLibrary}>
        Card Themes Library
      </Button>
    ),
  };
  return (
    <Screen fill title="Card Themes" headless>
      <div className="-m-1 grid min-h-0 flex-1 grid-cols-[clamp(13.5rem,17vw,19rem)_minmax(20rem,1fr)_minmax(16rem,clamp(21rem,70vh-11rem,36rem))] gap-6 overflow-x-auto p-1">
        {side === 'paper' ? (
          <PrintThemeEditor key={generation} {...editor} />
        ) : (
          <PhoneThemeEditor key={generation} {...editor} />
        )}
      </div>
      <ThemeLibraryDialog
        open={libraryOpen}
        onOpenChange={(open) => !open && closeLibrary()}
        onInstalled={(id) => {
          // Only noted here and opened when the library closes. After several installs the last
          // one wins.
          installed.current = id;
        }}
      />
    </Screen>
  );
};

/** Where the host makes and manages the looks of cards, on paper and on phones. */
export const CardThemesPage = () => (
  <DialogProvider>
    <CardThemes />
  </DialogProvider>
);
