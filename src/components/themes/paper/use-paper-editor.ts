/*
 * Adds to the shared theme editor what only the paper side needs: saving, choosing the default,
 * exporting, adding designer themes and picking pictures. The shared hook owns the opened theme
 * and its draft; each action here runs inside its act wrapper, asks the core, and goes on only if
 * succeeded accepts the answer. Actions that change stored themes then read them afresh through
 * show or readList. Picked pictures are remembered by slot beside the draft, so that saving and
 * previewing can name them.
 */
import { useCallback } from 'react';
import { counted } from '../../../../lib/common/counted.ts';
import { pictureName } from '../../../../lib/common/themes/picture-names.ts';
import {
  type CardTheme,
  type PrintHalf,
  type PrintImageSlot,
  usedImageSlots,
} from '../../../../lib/vendor/card-theme/index.ts';
import { useDialogs } from '../questions.tsx';
import { exportTheme, selectThemeImage } from '../themes-api.ts';
import { type EditorProps, type Notice, type Opened, type Side, useThemeEditor } from '../use-theme-editor.ts';

/**
 * Two lines "a" and "b" become "• a" and "• b", one under the other.
 */
const bulleted = (lines: readonly string[]) => lines.map((line) => `• ${line}`).join('\n');

/**
 * Kept outside the hook, so the shared editor is handed the same object on every render.
 */
const PAPER: Side<PrintHalf> = {
  halfOf: ({ theme }) => theme.print,
  firstOf: ({ defaultThemeId }) => defaultThemeId,
  deletedToo: "Its look on players' phones is deleted too.",
  // Null means there is nothing to tell: an import is reported only if some of its settings were
  // replaced.
  imported: (name, problems) =>
    problems.length === 0
      ? null
      : {
          text: `Theme imported as "${name}". Some of its settings could not be used and were set to the default:\n\n${bulleted(problems)}`,
        },
};

/** Which part of the paper half points at a picture. */
export const PICTURE_PARTS = { cardBg: 'card', logo: 'logo', freeSpace: 'free' } as const;

/**
 * A slot is listed here once a picture has been picked for it. The only value is true, so the keys
 * alone carry the news.
 */
export type OpenedPaper = Opened<PrintHalf, { readonly [Slot in PrintImageSlot]?: true }>;

/** The theme as the host has it on screen. */
export const paperTheme = ({ stored, name, half }: OpenedPaper): CardTheme => ({ ...stored.theme, name, print: half });

export const pickedPictures = ({ pictures }: OpenedPaper) => Object.keys(pictures) as PrintImageSlot[];

/** The open theme of the paper side, and what the host does with it there alone. */
export const usePaperEditor = (props: EditorProps) => {
  const { alert } = useDialogs();
  // Kept the same between renders as long as alert is, and a null notice opens no dialog.
  const tell = useCallback((notice: Notice | null) => void (notice && alert(notice.text)), [alert]);
  const editor = useThemeEditor<PrintHalf, OpenedPaper['pictures']>(props, PAPER, tell);
  const { opened, unsaved, act, succeeded, show, edit, change } = editor;

  const save = () =>
    act(async () => {
      if (!opened) return;
      const draft = paperTheme(opened);
      const answer = await coreAPI.themes.savePrint({ theme: draft, pendingImages: pickedPictures(opened) });
      if (!succeeded(answer, 'The theme could not be saved.')) return;
      await show(answer.theme.id);
      // A different id in the answer means that the theme was stored as a new one, without the
      // pictures of the old.
      const stillThere = answer.theme.id === draft.id;
      // The phone half is taken out first, so that only pictures of the paper half are named as
      // lost.
      const lost = stillThere ? [] : usedImageSlots({ ...draft, digital: null }).map(pictureName);
      if (lost.length === 0) return;
      await alert(
        `This theme had been deleted meanwhile. It was saved as a new one, "${answer.theme.name}", without these pictures:\n\n${bulleted(lost)}\n\nAdd them again.`,
      );
    });

  const setDefault = () =>
    act(async () => {
      if (!opened) return;
      const answer = await coreAPI.themes.setDefault(opened.id);
      if (succeeded(answer, 'The default theme could not be changed.')) await show(opened.id);
    });

  const exportFile = () =>
    act(async () => {
      if (!opened) return;
      // Export sends only the id and so works from the stored theme, which would lack the changes
      // on screen.
      if (unsaved) return alert('Save your changes first, so the exported file matches what you see.');
      const answer = await exportTheme(opened.id);
      if (!succeeded(answer, 'The theme could not be exported.')) return;
      const { problems } = answer;
      await alert(
        problems.length === 0
          ? 'Theme exported.'
          : `Theme exported, without its ${problems.join(' and ')}: that could not be prepared for the file.`,
      );
    });

  const addDesigner = () =>
    act(async () => {
      const answer = await coreAPI.themes.addDesigner();
      if (!succeeded(answer, 'The designer themes could not be added.')) return;
      const { added, skipped } = answer;
      // The list is read again before either message, so it is up to date behind the dialog.
      await editor.readList();
      if (added.length === 0) return alert('You already have themes with these names, so nothing was added.');
      const parts = [
        `Added ${counted(added.length, 'designer theme')}:`,
        bulleted(added),
        'They are yours to edit, rename or delete.',
        ...(skipped.length
          ? [`Not added, because you already have a theme with the same name: ${skipped.join(', ')}.`]
          : []),
      ];
      await alert(parts.join('\n\n'));
    });

  const pickPicture = (slot: PrintImageSlot) =>
    act(async () => {
      if (!opened) return;
      const answer = await selectThemeImage(opened.id, slot);
      if (!succeeded(answer, 'That picture could not be used.')) return;
      // Both steps are needed: the first points the draft at the slot, the second marks the slot
      // as pending for save and preview. A failed choice has returned before either.
      change(PICTURE_PARTS[slot], { image: slot });
      edit(({ pictures }) => ({ pictures: { ...pictures, [slot]: true } }));
    });

  // The shared editor is spread first, so the actions named after it win over any of the same
  // name.
  return { ...editor, save, setDefault, exportFile, addDesigner, pickPicture };
};

export type PaperEditor = ReturnType<typeof usePaperEditor>;
