/*
 * Lays out the editor for printed card themes by filling the slots of the shared theme editor. One
 * editor object from the paper hook goes to the list column, the settings and the preview alike,
 * so an edit made in the settings reaches the preview before it is saved. The settings and the
 * export button are switched off by separate flags: the first by the classic theme, the second by
 * work in progress.
 */
import { FileDown, Star } from 'lucide-react';
import type { ThemeListEntry } from '../../../../lib/common/themes/list.ts';
import { Button, IconButton } from '../../../ui/index.ts';
import { useInstalledFonts } from '../installed-fonts.ts';
import { ThemeEditor } from '../theme-editor.tsx';
import { ThemeSwatch } from '../theme-swatch.tsx';
import type { EditorProps } from '../use-theme-editor.ts';
import { PaperPreview } from './paper-preview.tsx';
import { PaperSettings } from './paper-settings.tsx';
import { usePaperEditor } from './use-paper-editor.ts';

/**
 * Joins names as prose: two give "A and B", three give "A, B, and C".
 */
const englishList = new Intl.ListFormat('en-US', { type: 'conjunction' });

/**
 * Holds no state of its own: adding is left to the editor, whose busy flag keeps a second click
 * from starting it again meanwhile.
 */
const DesignerOffer = ({ names, busy, onAdd }: { names: readonly string[]; busy: boolean; onAdd: () => void }) => (
  <div className="flex flex-col gap-3 rounded-card border border-line bg-raised p-3 text-small">
    <p>
      <b>{names.length} designer themes</b> are included: {englishList.format(names)}.
    </p>
    <Button size="compact" disabled={busy} onClick={onAdd}>
      Add designer themes
    </Button>
  </div>
);

const FOOTNOTE = (
  <>
    The default theme <Star aria-hidden className="inline size-3.5 fill-accent text-accent-edge" /> is used for every
    PDF unless you pick another when creating it.
  </>
);

const swatchOf = ({ swatch }: ThemeListEntry) => <ThemeSwatch colours={swatch} />;
const starOf = ({ isDefault }: ThemeListEntry) => (isDefault ? 'Default theme' : null);

/** The paper side of the Card Themes page. */
export const PrintThemeEditor = (props: EditorProps) => {
  const editor = usePaperEditor(props);
  const fonts = useInstalledFonts();
  // While no theme is open, opened is empty and the settings slot stays empty too. An unsaved
  // theme can be saved but not made the default, since setting the default sends only the id of
  // the stored theme.
  const { list, opened, isClassic, unsaved, busy, change, pickPicture } = editor;
  const isDefault = list?.defaultThemeId === opened?.id;
  return (
    <ThemeEditor
      {...props}
      editor={editor}
      column={{
        swatch: swatchOf,
        star: starOf,
        footnote: FOOTNOTE,
        offer: list?.designerThemesAvailable && (
          <DesignerOffer names={list.designerThemeNames} busy={busy} onAdd={editor.addDesigner} />
        ),
      }}
      saveable={unsaved}
      star={{
        starred: isDefault,
        disabled: unsaved,
        onStar: editor.setDefault,
        children: isDefault ? 'Default' : 'Set as default',
      }}
      actions={<IconButton icon={FileDown} label="Export theme file" disabled={busy} onClick={editor.exportFile} />}
      notes={
        isClassic && (
          <p className="text-muted text-small">
            Tavelo Classic is the standard card and cannot be changed. Duplicate it to make your own theme.
          </p>
        )
      }
      settings={
        opened && (
          <PaperSettings
            print={opened.half}
            change={change}
            fonts={fonts}
            disabled={isClassic}
            pickPicture={pickPicture}
          />
        )
      }
      preview={<PaperPreview editor={editor} />}
    />
  );
};
