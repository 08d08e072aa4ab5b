import { useCallback, useEffect, useRef, useState } from 'react';
import { errorMessage } from '../../../../lib/common/error-message.ts';
import type { PreviewPlaylist } from '../../../../lib/common/themes/answers.ts';
import type { ThemeList } from '../../../../lib/common/themes/list.ts';
import { pictureName } from '../../../../lib/common/themes/picture-names.ts';
import {
  type CardTheme,
  CLASSIC_ID,
  type PrintHalf,
  type PrintImageSlot,
  usedImageSlots,
} from '../../../../lib/vendor/card-theme/index.ts';
import { DISCARD_QUESTION, type EditorProps } from '../editor-contract.ts';
import { useDialogs } from '../questions.tsx';
import { exportTheme, importTheme, selectThemeImage } from '../themes-api.ts';

interface Opened {
  readonly id: string;
  readonly saved: CardTheme;
  readonly draft: CardTheme;
  /** The slots that were given a new picture, which the next save keeps. */
  readonly picked: readonly PrintImageSlot[];
}

const bulleted = (lines: readonly string[]) => lines.map((line) => `• ${line}`).join('\n');

/** Which part of the paper half points at a picture. */
const PICTURE_FIELDS = { cardBg: 'card', logo: 'logo', freeSpace: 'free' } as const;

/** The open theme of the paper side, and all that the host does with it. */
export const usePaperEditor = ({ themeId, onThemeChange, onDirtyChange }: EditorProps) => {
  const { alert, confirm } = useDialogs();
  const [list, setList] = useState<(ThemeList & { inPlayId: string; digitalRunning: boolean }) | null>(null);
  const [playlists, setPlaylists] = useState<readonly PreviewPlaylist[]>([]);
  const [opened, setOpened] = useState<Opened | null>(null);
  const [pictureCount, setPictureCount] = useState(0);
  const [busy, setBusy] = useState(false);

  const openId = opened?.id ?? CLASSIC_ID;
  const unsaved =
    opened !== null && (opened.picked.length > 0 || JSON.stringify(opened.draft) !== JSON.stringify(opened.saved));

  useEffect(() => onDirtyChange(unsaved), [unsaved, onDirtyChange]);
  useEffect(() => () => onDirtyChange(false), [onDirtyChange]);

  const readList = useCallback(async () => {
    const answer = await coreAPI.themes.list();
    if (!answer.success) throw new Error(answer.message || 'the library could not be read');
    setList(answer);
    return answer;
  }, []);

  /** A theme that has gone gives way to the built-in one. */
  const open = useCallback(
    async (id: string): Promise<void> => {
      const answer = await coreAPI.themes.get(id);
      if (!answer.success) {
        if (id === CLASSIC_ID) throw new Error(answer.message);
        return open(CLASSIC_ID);
      }
      setOpened({ id, saved: answer.theme, draft: answer.theme, picked: [] });
      onThemeChange(id);
    },
    [onThemeChange],
  );

  const first = useRef(themeId);
  useEffect(() => {
    const load = async () => {
      coreAPI.themes.previewPlaylists().then(setPlaylists, () => {});
      const { themes, defaultThemeId } = await readList();
      const wanted = first.current;
      await open(wanted && themes.some(({ id }) => id === wanted) ? wanted : defaultThemeId);
    };
    load().catch((error) => alert(`The card themes could not be loaded: ${errorMessage(error)}`));
  }, [alert, open, readList]);

  /** One action at a time. What fails in it beyond the core's own words ends it. */
  const act = async (work: () => Promise<void>) => {
    if (busy) return;
    setBusy(true);
    try {
      await work();
    } catch (error) {
      console.error('Card themes:', errorMessage(error));
    } finally {
      setBusy(false);
    }
  };
  const mayDiscard = async () => !unsaved || (await confirm(DISCARD_QUESTION));

  const choose = async (id: string) => {
    if (id !== openId && (await mayDiscard())) await act(() => open(id));
  };

  const duplicate = (id: string, name?: string) =>
    act(async () => {
      if (!(await mayDiscard())) return;
      const answer = await coreAPI.themes.duplicate({ id, ...(name !== undefined && { name }) });
      if (!answer.success) return alert(answer.message || 'The theme could not be created.');
      await readList();
      await open(answer.theme.id);
    });

  const save = () =>
    act(async () => {
      if (!opened) return;
      const { draft, picked } = opened;
      const answer = await coreAPI.themes.savePrint({ theme: draft, pendingImages: picked });
      if (!answer.success) return alert(answer.message || 'The theme could not be saved.');
      await readList();
      await open(answer.theme.id);
      const stillThere = answer.theme.id === draft.id;
      const lost = stillThere ? [] : usedImageSlots({ ...draft, digital: null }).map(pictureName);
      if (lost.length > 0) {
        await alert(
          `This theme had been deleted meanwhile. It was saved as a new one, "${answer.theme.name}", without these pictures:\n\n${bulleted(lost)}\n\nAdd them again.`,
        );
      }
    });

  const revert = () => setOpened((now) => now && { ...now, draft: now.saved, picked: [] });

  const remove = () =>
    act(async () => {
      if (!opened || !list) return;
      const inPlay = list.digitalRunning && list.inPlayId === openId;
      const question = [
        `Delete the theme "${opened.saved.name}"? Its look on players' phones is deleted too. This cannot be undone.`,
        ...(inPlay
          ? ['The game running now is using this theme: its phones will go back to the standard look at once.']
          : []),
      ];
      if (!(await confirm(question.join('\n\n')))) return;
      const answer = await coreAPI.themes.remove(openId);
      if (!answer.success) return alert(answer.message || 'The theme could not be deleted.');
      await open((await readList()).defaultThemeId);
    });

  const setDefault = () =>
    act(async () => {
      const answer = await coreAPI.themes.setDefault(openId);
      if (!answer.success) await alert(answer.message || 'The default theme could not be changed.');
      await readList();
    });

  const exportFile = () =>
    act(async () => {
      if (unsaved) return alert('Save your changes first, so the exported file matches what you see.');
      const answer = await exportTheme(openId);
      if (!answer.success) return answer.message ? alert(answer.message) : undefined;
      const { problems } = answer;
      await alert(
        problems.length === 0
          ? 'Theme exported.'
          : `Theme exported, without its ${problems.join(' and ')}: that could not be prepared for the file.`,
      );
    });

  const importFile = () =>
    act(async () => {
      if (!(await mayDiscard())) return;
      const answer = await importTheme();
      if (!answer.success) return answer.message ? alert(answer.message) : undefined;
      const { theme, problems } = answer;
      await readList();
      await open(theme.id);
      if (problems.length === 0) return;
      await alert(
        `Theme imported as "${theme.name}". Some of its settings could not be used and were set to the default:\n\n${bulleted(problems)}`,
      );
    });

  const addDesigner = () =>
    act(async () => {
      const answer = await coreAPI.themes.addDesigner();
      if (!answer.success) return alert(answer.message || 'The designer themes could not be added.');
      const { added, skipped } = answer;
      await readList();
      if (added.length === 0) return alert('You already have themes with these names, so nothing was added.');
      const parts = [
        `Added ${added.length} designer theme${added.length === 1 ? '' : 's'}:`,
        bulleted(added),
        'They are yours to edit, rename or delete.',
        ...(skipped.length
          ? [`Not added, because you already have a theme with the same name: ${skipped.join(', ')}.`]
          : []),
      ];
      await alert(parts.join('\n\n'));
    });

  const rename = (name: string) => setOpened((now) => now && { ...now, draft: { ...now.draft, name } });

  const change = <Part extends keyof PrintHalf>(part: Part, values: Partial<PrintHalf[Part]>) =>
    setOpened((now) => {
      if (!now) return now;
      const print = { ...now.draft.print, [part]: { ...now.draft.print[part], ...values } };
      return { ...now, draft: { ...now.draft, print } };
    });

  const pickPicture = (slot: PrintImageSlot) =>
    act(async () => {
      const answer = await selectThemeImage(openId, slot);
      if (!answer.success) return answer.message ? alert(answer.message) : undefined;
      change(PICTURE_FIELDS[slot], { image: slot });
      setOpened((now) => now && { ...now, picked: [...new Set([...now.picked, slot])] });
      // The field may have held a picture before: the preview is to show the new one.
      setPictureCount((count) => count + 1);
    });

  return {
    list,
    playlists,
    opened,
    openId,
    isClassic: openId === CLASSIC_ID,
    unsaved,
    busy,
    pictureCount,
    choose,
    duplicate,
    save,
    revert,
    remove,
    setDefault,
    exportFile,
    importFile,
    addDesigner,
    rename,
    change,
    pickPicture,
  };
};

export type PaperEditor = ReturnType<typeof usePaperEditor>;
