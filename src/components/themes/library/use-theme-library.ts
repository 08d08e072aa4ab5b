/*
 * Loads the library list together with the user's own themes, and installs one theme at a time in
 * two steps, libraryInstall and then finishThemeImport. The dialog draws from the state kept here.
 * Work that waits notes a counter beforehand and compares it afterwards, to tell whether its
 * opening or load is still the current one.
 */
import { useEffect, useRef, useState } from 'react';
import { errorMessage } from '../../../../lib/common/error-message.ts';
import type { LibraryListAnswer, ShownLibraryTheme } from '../../../../lib/common/themes/library.ts';
import { finishThemeImport } from '../themes-api.ts';

/**
 * Only the successful answer is ever stored, so its readers need not check again.
 */
type Library = Extract<LibraryListAnswer, { success: true }>;

export interface InstallNotice {
  readonly text: string;
  /**
   * Also true for an install that worked but had to drop some settings.
   */
  readonly warn: boolean;
}

/**
 * Installed themes are recognised by name, not by id: " Summer Party " and "summer party" count as
 * the same.
 */
const keyOf = (name: string) => name.trim().toLowerCase();

/** The online library for one opening of its dialog, and the installing of its themes. */
export const useThemeLibrary = (open: boolean, onInstalled: (themeId: string) => void) => {
  const [library, setLibrary] = useState<Library | null>(null);
  const [error, setError] = useState<string | null>(null);
  const [installed, setInstalled] = useState<ReadonlySet<string>>(new Set());
  const [installingId, setInstallingId] = useState<string | null>(null);
  const [finishing, setFinishing] = useState(false);
  const [notice, setNotice] = useState<InstallNotice | null>(null);
  /** Counts openings and loads: an answer to an earlier one is dropped. */
  const opening = useRef(0);
  // Rises with every retry as well as on closing, while opening rises on closing alone.
  const load = useRef(0);

  const read = async () => {
    load.current += 1;
    const mine = load.current;
    setError(null);
    setLibrary(null);
    try {
      // Failing to list the user's own themes is tolerated: the library still shows, with nothing
      // marked as installed. A failure of the library list ends the load.
      const [answer, own] = await Promise.all([coreAPI.themes.libraryList(), coreAPI.themes.list().catch(() => null)]);
      if (mine !== load.current) return;
      if (!answer.success) return setError(answer.message || 'The Card Themes Library could not be reached.');
      setLibrary(answer);
      setInstalled(new Set(own?.success ? own.themes.map(({ name }) => keyOf(name)) : []));
    } catch (failure) {
      if (mine === load.current) setError(`The Card Themes Library could not be opened: ${errorMessage(failure)}`);
    }
  };

  // biome-ignore lint/correctness/useExhaustiveDependencies: each opening begins anew, and nothing else does
  useEffect(() => {
    if (!open) return;
    setInstallingId(null);
    setFinishing(false);
    setNotice(null);
    read();
    // Runs on closing and on unmounting, and makes answers still under way out of date.
    return () => {
      opening.current += 1;
      load.current += 1;
    };
  }, [open]);

  const install = async ({ id, name }: ShownLibraryTheme) => {
    // One install at a time; the id is released in the finally block below.
    if (installingId !== null) return;
    const mine = opening.current;
    const isCurrent = () => mine === opening.current;
    const fail = (text: string) => isCurrent() && setNotice({ text, warn: true });
    setInstallingId(id);
    setNotice(null);
    try {
      const held = await coreAPI.themes.libraryInstall(id);
      // Closed in the meantime, so the second step is never begun.
      if (!isCurrent()) return;
      setFinishing(true);
      const answer = await finishThemeImport(held);
      // A success that carries no theme counts as a failure here.
      if (!answer.success || !('theme' in answer)) {
        return fail(('message' in answer && answer.message) || `"${name}" could not be installed.`);
      }
      // Stores the library's name for the theme, since that is what the cards ask isInstalled
      // about.
      setInstalled((names) => new Set([...names, keyOf(name)]));
      onInstalled(answer.theme.id);
      const done = `Installed "${answer.theme.name}". It is in your Card Themes now; add your own logo to it.`;
      const left = answer.problems.length
        ? ` Some of its settings could not be used and were set to the standard look: ${answer.problems.join(', ')}.`
        : '';
      setNotice({ text: done + left, warn: left !== '' });
    } catch (failure) {
      fail(`"${name}" could not be installed: ${errorMessage(failure)}`);
    } finally {
      // An install from an earlier opening must not release one that belongs to the present
      // opening.
      if (isCurrent()) {
        setInstallingId(null);
        setFinishing(false);
      }
    }
  };

  return {
    library,
    error,
    read,
    isInstalled: (name: string) => installed.has(keyOf(name)),
    installingId,
    finishing,
    notice,
    dismiss: () => setNotice(null),
    install,
  };
};
