import { useRef } from 'react';
import { Button, Dialog, Input, useLastValue } from '../../../ui/index.ts';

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
  const copy = useLastValue(current);
  const field = useRef<HTMLInputElement>(null);
  if (!copy) return null;
  const close = () => onChange(null);
  return (
    <Dialog
      open={current !== null}
      onClose={close}
      onSubmit={onDuplicate}
      focusFirst={field}
      size="small"
      title="Duplicate Playlist"
      footer={
        <>
          <Button onClick={close}>Cancel</Button>
          <Button type="submit" look="main">
            Duplicate
          </Button>
        </>
      }
    >
      <Input
        ref={field}
        aria-label="Playlist name"
        value={copy.newName}
        onChange={(newName) => onChange({ ...copy, newName })}
      />
    </Dialog>
  );
};
