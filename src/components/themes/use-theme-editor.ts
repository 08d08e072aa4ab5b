import { type ReactNode, useCallback, useEffect, useRef, useState } from 'react';
import { errorMessage } from '../../../lib/common/error-message.ts';
import type { OpenedTheme, PreviewPlaylist } from '../../../lib/common/themes/answers.ts';
import type { ThemeList } from '../../../lib/common/themes/list.ts';
import { CLASSIC_ID } from '../../../lib/vendor/card-theme/index.ts';
import { useOneAtATime } from '../../ui/index.ts';
import { useDialogs } from './questions.tsx';
import { importTheme } from './themes-api.ts';

/** What the Card Themes page gives the editor of either side. */
export interface EditorProps {
  /** Opened if it is still there; else the side's own first one. */
  readonly themeId: string | null;
  readonly onThemeChange: (id: string) => void;
  /** Whether there are changes that are not saved. */
  readonly onDirtyChange: (unsaved: boolean) => void;
  readonly modeSwitch: ReactNode;
  readonly libraryButton: (busy: boolean) => ReactNode;
}

export interface Notice {
  readonly text: string;
  readonly warn?: boolean;
}

/** What tells the paper side from the phone side where both do the same. */
export interface Side<Half> {
  /** The half of a theme that is edited here. */
  readonly halfOf: (stored: OpenedTheme) => Half;
  /** The theme that opens when no other is asked for. */
  readonly firstOf: (list: ThemeList) => string;
  /** What else goes with a theme that is deleted here. */
  readonly deletedToo: string;
  readonly imported: (name: string, problems: readonly string[]) => Notice | null;
}

/** A theme as it is stored, and as the host has changed it since. */
export interface Opened<Half, Pictures> {
  readonly id: string;
  readonly stored: OpenedTheme;
  readonly name: string;
  readonly half: Half;
  /** Those that were picked and wait for the next save. */
  readonly pictures: Pictures;
}

const DISCARD_QUESTION = 'This theme has changes that are not saved. Discard them?';

type Answer = { success: boolean; message?: string | undefined; cancelled?: boolean | undefined };

/** The open theme of either side, and all that the host does with themes on both. */
export const useThemeEditor = <Half extends object, Pictures extends object>(
  { themeId, onThemeChange, onDirtyChange }: EditorProps,
  side: Side<Half>,
  /** Shows the host a notice, or takes away the last one. */
  tell: (notice: Notice | null) => void,
) => {
  const { confirm } = useDialogs();
  const [list, setList] = useState<(ThemeList & { inPlayId: string; digitalRunning: boolean }) | null>(null);
  const [playlists, setPlaylists] = useState<readonly PreviewPlaylist[]>([]);
  const [opened, setOpened] = useState<Opened<Half, Pictures> | null>(null);
  const [failure, setFailure] = useState<string | null>(null);
  const [busy, setBusy] = useState(false);

  const unsaved =
    opened !== null &&
    (opened.name !== opened.stored.theme.name ||
      Object.keys(opened.pictures).length > 0 ||
      JSON.stringify(opened.half) !== JSON.stringify(side.halfOf(opened.stored)));
  const inPlay = list?.digitalRunning === true && list.inPlayId === opened?.id;
  useEffect(() => onDirtyChange(unsaved), [unsaved, onDirtyChange]);
  useEffect(() => () => onDirtyChange(false), [onDirtyChange]);

  const readList = useCallback(async () => {
    const answer = await coreAPI.themes.list();
    if (!answer.success) throw new Error(answer.message);
    setList(answer);
    return answer;
  }, []);

  /** Reads the themes anew and opens one. One that has gone gives way to the side's first. */
  const show = useCallback(
    async (id: string | null) => {
      const list = await readList();
      const wanted = list.themes.find((theme) => theme.id === id)?.id ?? side.firstOf(list);
      const stored = await coreAPI.themes.get(wanted);
      if (!stored.success) throw new Error(stored.message);
      setOpened({
        id: wanted,
        stored,
        name: stored.theme.name,
        half: side.halfOf(stored),
        pictures: {} as Pictures,
      });
      onThemeChange(wanted);
    },
    [side, onThemeChange, readList],
  );

  const first = useRef(themeId);
  const load = useCallback(async () => {
    try {
      await show(first.current);
      setFailure(null);
    } catch (error) {
      setFailure(errorMessage(error));
    }
  }, [show]);
  useEffect(() => {
    load();
    coreAPI.themes.previewPlaylists().then(setPlaylists, () => {});
  }, [load]);

  /** One action at a time; a second press while it runs is none. */
  const act = useOneAtATime(async (work: () => Promise<unknown>) => {
    setBusy(true);
    tell(null);
    try {
      await work();
    } catch (error) {
      tell({ text: errorMessage(error), warn: true });
    } finally {
      setBusy(false);
    }
  });

  /** Tells why the core refused. What the host called off needs no word. */
  const succeeded = <Given extends Answer>(
    answer: Given,
    otherwise: string,
  ): answer is Extract<Given, { success: true }> => {
    if (!answer.success && !answer.cancelled) tell({ text: answer.message || otherwise, warn: true });
    return answer.success;
  };

  const mayDiscard = async () => !unsaved || (await confirm(DISCARD_QUESTION));

  const choose = (id: string) =>
    act(async () => {
      if (id !== opened?.id && (await mayDiscard())) await show(id);
    });

  const duplicate = (id: string, name?: string) =>
    act(async () => {
      if (!(await mayDiscard())) return;
      const answer = await coreAPI.themes.duplicate({ id, ...(name !== undefined && { name }) });
      if (succeeded(answer, 'The theme could not be created.')) await show(answer.theme.id);
    });

  const importFile = () =>
    act(async () => {
      if (!(await mayDiscard())) return;
      const answer = await importTheme();
      if (!succeeded(answer, 'The theme file could not be read.') || !('theme' in answer)) return;
      await show(answer.theme.id);
      tell(side.imported(answer.theme.name, answer.problems));
    });

  const remove = () =>
    act(async () => {
      if (!opened) return;
      const question = [
        `Delete the theme "${opened.stored.theme.name}"? ${side.deletedToo} This cannot be undone.`,
        ...(inPlay
          ? ['The game running now is using this theme: its phones will go back to the standard look at once.']
          : []),
      ];
      if (!(await confirm(question.join('\n\n')))) return;
      if (succeeded(await coreAPI.themes.remove(opened.id), 'The theme could not be deleted.')) await show(null);
    });

  const edit = useCallback(
    (changes: (now: Opened<Half, Pictures>) => Partial<Opened<Half, Pictures>>) =>
      setOpened((now) => now && { ...now, ...changes(now) }),
    [],
  );

  const change = useCallback(
    <Part extends keyof Half>(part: Part, values: Partial<Half[Part]>) => {
      tell(null);
      edit(({ half }) => ({ half: { ...half, [part]: { ...half[part], ...values } } }));
    },
    [edit, tell],
  );

  return {
    list,
    playlists,
    opened,
    isClassic: opened?.id === CLASSIC_ID,
    unsaved,
    /** Players' phones show it now. */
    inPlay,
    busy,
    failure,
    load,
    readList,
    show,
    act,
    succeeded,
    choose,
    duplicate,
    importFile,
    remove,
    edit,
    change,
    rename: (name: string) => edit(() => ({ name })),
    revert: () =>
      edit(({ stored }) => ({ name: stored.theme.name, half: side.halfOf(stored), pictures: {} as Pictures })),
  };
};

/** What does not depend on the side. */
export type ThemeEditing = Omit<ReturnType<typeof useThemeEditor<object, object>>, 'edit' | 'change'>;
