/*
 * Shows the dialog in which a Pass is added or edited, and keeps no copy of the typed text itself.
 * The caller owns the draft: each keystroke sends a whole new draft up through `onChange`, and
 * null sent the same way closes the dialog. Saving is left to `onSave`, which takes no arguments
 * because the caller already has the latest draft.
 */
import { useRef } from 'react';
import type { PassFields } from '../../../lib/common/players/pass.ts';
import { Button, Dialog, Field, Input, useLastValue } from '../../ui/index.ts';

const LONGEST_NAME = 40;

/** A Pass in the editor; a new one has no id yet. */
export interface PassDraft extends PassFields {
  /**
   * Decides the title here and, in PlayersScreen, whether saving calls `updatePass` or `addPass`.
   */
  id: string | null;
}

/**
 * Shared by every new draft. Edits spread it into a new object and leave this one empty.
 */
export const newPass: PassDraft = { id: null, displayName: '', email: '' };

/** Open exactly while there is a draft. */
export const PlayerEditor = ({
  draft,
  saving,
  onChange,
  onSave,
}: {
  draft: PassDraft | null;
  saving: boolean;
  onChange: (draft: PassDraft | null) => void;
  onSave: () => void;
}) => {
  const name = useRef<HTMLInputElement>(null);
  // The fields need a value even while `draft` is null, so `newPass` stands in when there is no
  // last draft to show.
  const shown = useLastValue(draft) ?? newPass;
  const close = () => onChange(null);
  return (
    <Dialog
      open={draft !== null}
      onClose={close}
      onSubmit={onSave}
      title={shown.id ? 'Edit Player' : 'Add Player'}
      focusFirst={name}
      footer={
        <>
          <Button onClick={close}>Cancel</Button>
          <Button type="submit" look="main" busy={saving}>
            {saving ? 'Saving…' : 'Save'}
          </Button>
        </>
      }
    >
      <div className="flex flex-col gap-5">
        <Field label="Display name">
          <Input
            ref={name}
            value={shown.displayName}
            onChange={(displayName) => onChange({ ...shown, displayName })}
            maxLength={LONGEST_NAME}
            autoComplete="off"
          />
        </Field>
        <Field
          label="Email address"
          hint="Required. One address, one Pass — it is how a player is recognised and how they recover their Pass on a new phone."
        >
          {/* Not of the type "email": the core judges what is typed, and says what is wrong with it. */}
          <Input
            inputMode="email"
            value={shown.email}
            onChange={(email) => onChange({ ...shown, email })}
            autoComplete="off"
            spellCheck={false}
          />
        </Field>
      </div>
    </Dialog>
  );
};
