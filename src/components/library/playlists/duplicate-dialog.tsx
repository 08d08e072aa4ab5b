/*
 * Asks for the name of a playlist's copy. The owner holds the copy: typing hands up a new object
 * with the changed name, closing hands up null, and submitting passes nothing, since the owner
 * already has the name.
 */
import { useRef } from 'react';
import { Field, FormDialog, Input, useLastValue } from '../../../ui/index.ts';

export interface PlaylistCopy {
  readonly id: string;
  readonly newName: string;
}

export const DuplicateDialog = ({
  copy: current,
  onChange,
  onDuplicate,
}: {
  /** The dialog is open while there is one. */
  copy: PlaylistCopy | null;
  onChange: (copy: PlaylistCopy | null) => void;
  onDuplicate: () => void;
}) => {
  // Outlasts the owner's null, so the name stays in the field while the dialog closes. It is null
  // only as long as there has been no copy yet.
  const copy = useLastValue(current);
  const field = useRef<HTMLInputElement>(null);
  if (!copy) return null;
  const close = () => onChange(null);
  return (
    <FormDialog
      open={current !== null}
      onClose={close}
      onSubmit={onDuplicate}
      focusFirst={field}
      size="small"
      title="Duplicate Playlist"
      submit="Duplicate"
    >
      <Field label="Playlist name" labelHidden>
        <Input required ref={field} value={copy.newName} onChange={(newName) => onChange({ ...copy, newName })} />
      </Field>
    </FormDialog>
  );
};
