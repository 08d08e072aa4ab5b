import { Copy, FileDown, Star, Trash2 } from 'lucide-react';
import type { ThemeListEntry } from '../../../../lib/common/themes/list.ts';
import { CLASSIC_ID } from '../../../../lib/vendor/card-theme/index.ts';
import { Badge, Button, Field, IconButton, Input } from '../../../ui/index.ts';
import type { EditorProps } from '../editor-contract.ts';
import { useInstalledFonts } from '../installed-fonts.ts';
import { StarButton } from '../star-button.tsx';
import { ThemeColumn } from '../theme-column.tsx';
import { ThemeSwatch } from '../theme-swatch.tsx';
import { PaperPreview } from './paper-preview.tsx';
import { PaperSettings } from './paper-settings.tsx';
import { type PaperEditor, usePaperEditor } from './use-paper-editor.ts';

const englishList = new Intl.ListFormat('en-US', { type: 'conjunction' });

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

const NameRow = ({ editor }: { editor: PaperEditor }) => {
  const { opened, openId, isClassic, unsaved, busy, list } = editor;
  const isDefault = list?.themes.some(({ id, isDefault }) => id === openId && isDefault) ?? false;
  return (
    <div className="flex flex-col gap-3 border-line border-b pb-4">
      <div className="flex items-end gap-3">
        <Field label="Theme name" className="flex-1">
          <Input value={opened?.draft.name ?? ''} maxLength={60} disabled={isClassic} onChange={editor.rename} />
        </Field>
        {isClassic && <Badge className="mb-2.5">Built in</Badge>}
      </div>
      <div className="flex flex-wrap items-center gap-2">
        {isClassic ? (
          <Button look="main" icon={Copy} disabled={busy} onClick={() => editor.duplicate(CLASSIC_ID)}>
            Duplicate to edit
          </Button>
        ) : (
          <>
            <Button look={unsaved ? 'main' : 'secondary'} disabled={busy || !unsaved} onClick={editor.save}>
              Save
            </Button>
            <Button disabled={busy || !unsaved} onClick={editor.revert}>
              Revert
            </Button>
          </>
        )}
        {!isClassic && (
          <>
            <IconButton
              icon={Copy}
              label="Duplicate"
              disabled={busy || unsaved}
              onClick={() => editor.duplicate(openId)}
            />
            <IconButton icon={FileDown} label="Export theme file" disabled={busy} onClick={editor.exportFile} />
            <IconButton
              icon={Trash2}
              label="Delete theme"
              destructive
              disabled={busy}
              onClick={editor.remove}
              className="mx-3"
            />
          </>
        )}
        <StarButton starred={isDefault} disabled={busy || unsaved} onStar={editor.setDefault}>
          {isDefault ? 'Default' : 'Set as default'}
        </StarButton>
      </div>
      {isClassic && (
        <p className="text-muted text-small">
          Tavelo Classic is the standard card and cannot be changed. Duplicate it to make your own theme.
        </p>
      )}
    </div>
  );
};

const swatchOf = ({ swatch }: ThemeListEntry) => <ThemeSwatch colours={swatch} />;
const starOf = ({ isDefault }: ThemeListEntry) => (isDefault ? 'Default theme' : null);

/** The paper side of the Card Themes page. */
export const PrintThemeEditor = (props: EditorProps) => {
  const editor = usePaperEditor(props);
  const fonts = useInstalledFonts();
  const { list, opened, openId, isClassic, busy } = editor;
  return (
    <>
      <ThemeColumn
        modeSwitch={props.modeSwitch}
        libraryButton={props.libraryButton(busy)}
        busy={busy}
        onNew={() => editor.duplicate(CLASSIC_ID, 'New theme')}
        onImport={editor.importFile}
        offer={
          list?.designerThemesAvailable && (
            <DesignerOffer names={list.designerThemeNames} busy={busy} onAdd={editor.addDesigner} />
          )
        }
        themes={list?.themes ?? []}
        openId={openId}
        onOpen={editor.choose}
        swatch={swatchOf}
        star={starOf}
        footnote={
          <>
            The default theme <Star aria-hidden className="inline size-3.5 fill-accent text-accent-edge" /> is used for
            every PDF unless you pick another when creating it.
          </>
        }
      />
      <div className="flex min-h-0 flex-col">
        {opened && (
          <>
            <NameRow editor={editor} />
            <div className="min-h-0 flex-1 overflow-y-auto py-4 pr-1">
              <PaperSettings
                print={opened.draft.print}
                change={editor.change}
                fonts={fonts}
                disabled={isClassic}
                busy={busy}
                pickPicture={editor.pickPicture}
              />
            </div>
          </>
        )}
      </div>
      <PaperPreview editor={editor} />
    </>
  );
};
