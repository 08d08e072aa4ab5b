/*
 * Adds or edits one media entry in a dialog. The entry belongs to the caller: typing, choosing a
 * file and the switches all send a change function through `onChange`, and the new entry comes
 * back as a prop. Saving checks the name and file first, then hands the entry to `onSave`.
 */
import clsx from 'clsx';
import { useEffect, useRef, useState } from 'react';
import { chosenFile } from '../chosen-file.ts';
import { Button, Dialog, Field, Input, REQUIRED, toast, useLastValue } from '../index.ts';
import type { MediaKind } from './media-entries.tsx';
import { type MediaEntry, withFile } from './media-entry.ts';

/** Open exactly while there is an entry. */
export const MediaEditor = <Entry extends MediaEntry>({
  kind,
  entry,
  onChange,
  onClose,
  onSave,
}: {
  kind: MediaKind<Entry>;
  entry: Entry | null;
  /**
   * Gets a function of the current entry, not a finished one, so that a late change builds on what
   * is there by then.
   */
  onChange: (change: (entry: Entry | null) => Entry | null) => void;
  onClose: () => void;
  onSave: (entry: Entry) => Promise<void>;
}) => {
  const [saving, setSaving] = useState(false);
  // Set by a save that lacked something. The error marks also test the values themselves, so each
  // goes as soon as its own gap is filled.
  const [refused, setRefused] = useState(false);
  const nameField = useRef<HTMLInputElement>(null);
  const fileButton = useRef<HTMLButtonElement>(null);
  // Never null, so the closing dialog still has something to draw when `entry` is gone.
  const shown = useLastValue(entry) ?? kind.newEntry;

  const open = entry !== null;
  // Hangs on `open`, not on `entry`: each edit brings a new entry, and would otherwise wipe the
  // marks while the host is still filling the gaps.
  useEffect(() => {
    if (open) setRefused(false);
  }, [open]);

  /** A chooser can answer after the editor was closed. */
  const edit = (change: (entry: Entry) => Entry) => onChange((current) => current && change(current));

  // The dialog gets this promise from `onSubmit` and stays shut to changes and closing until it
  // settles.
  const save = async () => {
    // " Rain " is saved as "Rain"; blanks alone count as no name.
    const name = shown.name.trim();
    if (!name || !shown.file) {
      setRefused(true);
      // With both missing, the name field comes first.
      (name ? fileButton : nameField).current?.focus();
      return toast({ title: kind.incompleteText, variant: 'destructive' });
    }
    setSaving(true);
    // Nothing here closes the dialog afterwards: it goes when the caller sets `entry` to null.
    await onSave({ ...shown, name });
    setSaving(false);
  };

  const chooseFile = async () => {
    const file = await chosenFile(kind.chooseFile);
    // A cancelled choice gives no path and leaves the earlier file in place.
    if (file) edit((current) => withFile(current, file));
  };

  return (
    <Dialog
      open={open}
      onClose={onClose}
      onSubmit={save}
      title={`${shown.id ? 'Edit' : 'Add'} ${kind.noun}`}
      focusFirst={nameField}
      footer={
        <>
          <Button onClick={onClose}>Cancel</Button>
          <Button type="submit" look="main" busy={saving}>
            {shown.id ? 'Save Changes' : `Add ${kind.noun}`}
          </Button>
        </>
      }
    >
      <div className="flex flex-col gap-5">
        <Field label="Name" error={refused && !shown.name.trim() ? REQUIRED : null}>
          <Input
            ref={nameField}
            value={shown.name}
            onChange={(name) => edit((current) => ({ ...current, name }))}
            autoComplete="off"
          />
        </Field>
        <fieldset>
          <legend className="font-semibold text-small">{kind.fileLabel}</legend>
          <div className="mt-1.5 flex items-center gap-4">
            <p
              className={clsx(
                'wrap-anywhere min-w-0 flex-1 select-text',
                refused && !shown.file ? 'font-semibold text-danger-ink' : 'text-muted',
              )}
            >
              {shown.file || 'No file selected'}
            </p>
            <Button ref={fileButton} onClick={chooseFile}>
              Choose…
            </Button>
          </div>
        </fieldset>
        <div className="flex flex-wrap gap-x-8 gap-y-3">
          {kind.switches(shown, (changes) => edit((current) => ({ ...current, ...changes })))}
        </div>
      </div>
    </Dialog>
  );
};
