/*
 * Lays out an editor from state that its caller holds: the list of themes, the open theme's name
 * row above its settings, and a preview. Everything about the open theme comes in through
 * `editor`, and presses go back to that object's methods, so nothing is kept here. Until both the
 * list and a theme have been read, only the heading, the mode switch and a possible failure are
 * drawn. `busy` then rests the fields and disables the buttons while an action runs.
 */
import { Copy, Trash2 } from 'lucide-react';
import type { ComponentProps, ReactNode } from 'react';
import { CLASSIC_ID, MAX_NAME } from '../../../lib/vendor/card-theme/index.ts';
import { Badge, Button, FailedState, Field, IconButton, Input } from '../../ui/index.ts';
import { Resting } from './resting.tsx';
import { StarButton } from './star-button.tsx';
import { ThemeColumn } from './theme-column.tsx';
import type { EditorProps, ThemeEditing } from './use-theme-editor.ts';

interface NameRowProps {
  /**
   * `useThemeEditor` returns no `save`, so each side has to add its own before passing the editor
   * on.
   */
  readonly editor: ThemeEditing & { readonly save: () => void };
  /** The next save has something to keep. */
  readonly saveable: boolean;
  /** Takes the theme into use. */
  readonly star: ComponentProps<typeof StarButton>;
  /** Actions that only one side has. */
  readonly actions?: ReactNode;
  /** What the host should know of the open theme. */
  readonly notes: ReactNode;
}

const NameRow = ({ editor, saveable, star, actions, notes }: NameRowProps) => {
  // `opened` may be null by its type, hence the fallbacks below, though `ThemeEditor` draws this
  // row only once a theme is open.
  const { opened, isClassic, unsaved, busy } = editor;
  // The built-in theme gets a single way forward, a copy that can be edited. For others, Save goes
  // by `saveable` and Revert by `unsaved`, which the caller may let differ. Duplicate waits for a
  // save or revert, since the core is given only an id to copy and would not see the changes. On
  // the star, `disabled` comes after the spread so that `busy` is not overwritten.
  return (
    <div className="flex flex-col gap-3 border-line border-b pb-4">
      <div className="flex items-end gap-3">
        <Resting while={busy} className="flex-1">
          <Field label="Theme name">
            <Input value={opened?.name ?? ''} maxLength={MAX_NAME} disabled={isClassic} onChange={editor.rename} />
          </Field>
        </Resting>
        {isClassic && <Badge className="mb-2.5">Built in</Badge>}
      </div>
      <div className="flex flex-wrap items-center gap-2">
        {isClassic ? (
          <Button look="main" icon={Copy} disabled={busy} onClick={() => editor.duplicate(CLASSIC_ID)}>
            Duplicate to edit
          </Button>
        ) : (
          <>
            <Button look={saveable ? 'main' : 'secondary'} disabled={busy || !saveable} onClick={editor.save}>
              Save
            </Button>
            <Button disabled={busy || !unsaved} onClick={editor.revert}>
              Revert
            </Button>
            <IconButton
              icon={Copy}
              aria-label="Duplicate theme"
              label={unsaved ? 'Save or revert your changes before duplicating' : 'Duplicate'}
              disabled={busy || unsaved}
              onClick={() => editor.duplicate(opened?.id ?? CLASSIC_ID)}
            />
            {actions}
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
        <StarButton {...star} disabled={busy || star.disabled} />
      </div>
      {notes}
    </div>
  );
};

/**
 * What the two sides fill in differently; `ThemeEditor` supplies the column's other props from
 * `editor`.
 */
type Column = Pick<ComponentProps<typeof ThemeColumn>, 'offer' | 'swatch' | 'tag' | 'star' | 'footnote'>;

/** The frame of both editors: the themes, the open one with its settings, and how it looks. */
export const ThemeEditor = ({
  modeSwitch,
  libraryButton,
  column,
  settings,
  preview,
  ...nameRow
}: NameRowProps &
  Pick<EditorProps, 'modeSwitch' | 'libraryButton'> & {
    readonly column: Column;
    readonly settings: ReactNode;
    readonly preview: ReactNode;
  }) => {
  const { list, opened, isClassic, busy, failure, load, choose, duplicate, importFile } = nameRow.editor;
  // A failure is shown only here, while there is nothing to edit. Its retry runs `load`, which
  // asks for the same first theme again.
  if (!list || !opened) {
    return (
      <>
        <div className="flex flex-col gap-3">
          <h1 className="font-display text-title">Card Themes</h1>
          {modeSwitch}
        </div>
        {failure !== null && (
          <FailedState
            title="The card themes could not be loaded"
            message={failure}
            onRetry={load}
            className="col-span-2"
          />
        )}
      </>
    );
  }
  // New is a copy of the built-in theme under another name, so it takes the same path as
  // Duplicate, with its question about unsaved changes.
  return (
    <>
      <ThemeColumn
        {...column}
        modeSwitch={modeSwitch}
        libraryButton={libraryButton(busy)}
        busy={busy}
        onNew={() => duplicate(CLASSIC_ID, 'New theme')}
        onImport={importFile}
        themes={list.themes}
        openId={opened.id}
        onOpen={choose}
      />
      <div className="flex min-h-0 flex-col">
        <NameRow {...nameRow} />
        <Resting
          while={busy}
          // Of the built-in theme nothing can have the keyboard, which is to scroll it all the same.
          {...(isClassic && { role: 'region', 'aria-label': 'Settings', tabIndex: 0 })}
          className="min-h-0 flex-1 overflow-y-auto contain-strict py-4 pr-1"
        >
          {settings}
        </Resting>
      </div>
      {preview}
    </>
  );
};
