/*
 * Edits the host's card settings: the count, the cell display, the header text and two pictures.
 * The parent holds the edited values and gets a complete new object through onChange on each
 * change; the dialog itself keeps only whether a save is running. Saving checks the count, reads
 * the stored row afresh, writes the edits over it and closes. A failure leaves the dialog open
 * with the edits still in the parent.
 */
import { useRef, useState } from 'react';
import {
  type CardSettings,
  DISPLAY_OPTIONS,
  FEWEST_CARDS,
  isCardCount,
  MOST_CARDS,
} from '../../../lib/common/cards/settings.ts';
import { errorMessage } from '../../../lib/common/error-message.ts';
import { chosenFile } from '../../ui/chosen-file.ts';
import { Button, Dialog, Field, Input, NumberInput, Select, toast } from '../../ui/index.ts';

/** The host's own choices among the settings; the rest is the system's. */
export type EditedSettings = Pick<
  CardSettings,
  'display_option' | 'header_text' | 'logo_image_file' | 'image_2_file'
> & { number_of_cards: number | null };

const PictureField = ({
  label,
  path,
  onChange,
}: {
  label: string;
  /**
   * Null when no picture is set; the Remove button then disappears.
   */
  path: string | null;
  onChange: (path: string | null) => void;
}) => {
  // Kept so that remove can move the focus here.
  const chooseButton = useRef<HTMLButtonElement>(null);
  const choose = async () => {
    const file = await chosenFile(() => coreAPI.dialogs.selectImage());
    // Without a chosen file the present path stays, so backing out of the choice does not clear
    // the picture.
    if (file) onChange(file);
  };
  const remove = () => {
    onChange(null);
    // The Remove button goes away once the path is null, and keyboard focus would be lost with it,
    // so it moves to the button that stays.
    chooseButton.current?.focus();
  };
  return (
    <fieldset>
      <legend className="mb-1.5 font-semibold text-small">{label}</legend>
      <div className="flex items-center gap-3">
        <p className="wrap-anywhere min-w-0 flex-1 select-text text-muted text-small">{path || 'None selected'}</p>
        {path && (
          <Button size="compact" aria-label={`Remove ${label.toLowerCase()}`} onClick={remove}>
            Remove
          </Button>
        )}
        <Button ref={chooseButton} size="compact" aria-label={`Choose ${label.toLowerCase()}`} onClick={choose}>
          Choose…
        </Button>
      </div>
    </fieldset>
  );
};

export const SettingsDialog = ({
  open,
  settings,
  onChange,
  onClose,
}: {
  open: boolean;
  settings: EditedSettings;
  onChange: (settings: EditedSettings) => void;
  onClose: () => void;
}) => {
  const [saving, setSaving] = useState(false);
  const { number_of_cards: count } = settings;
  // Spreads over the settings of this render, so two changes to be made together belong in one
  // call; a second call would start from the same old values and undo the first.
  const set = (changes: Partial<EditedSettings>) => onChange({ ...settings, ...changes });

  const save = async () => {
    // The count may be null or out of range while the host types. The field already shows the
    // error, so submitting does nothing, and past this line the count is a real number.
    if (!isCardCount(count)) return;
    setSaving(true);
    try {
      // Over the row as it is now: the colours in it are not this dialog's.
      const stored = await coreAPI.cards.getGenerationSettings();
      // The order matters: edited values win over stored ones, and fields that the dialog does not
      // edit survive. The count comes last because it has been checked and can no longer be null.
      await coreAPI.cards.updateGenerationSettings({ ...stored, ...settings, number_of_cards: count });
      onClose();
      toast({ title: 'Card settings saved' });
    } catch (error) {
      toast({ title: 'Card settings not saved', description: errorMessage(error), variant: 'destructive' });
    }
    // Reached after success and failure alike, since the catch does not return; otherwise the Save
    // button would stay busy after an error.
    setSaving(false);
  };

  return (
    <Dialog
      open={open}
      onClose={onClose}
      onSubmit={save}
      title="Card Settings"
      footer={
        <>
          <Button onClick={onClose}>Cancel</Button>
          <Button look="main" type="submit" busy={saving}>
            Save
          </Button>
        </>
      }
    >
      <div className="flex flex-col gap-5">
        <div className="grid grid-cols-2 gap-4">
          <Field
            label="Number of cards"
            hint={`${FEWEST_CARDS} to ${MOST_CARDS}`}
            error={isCardCount(count) ? null : `A whole number from ${FEWEST_CARDS} to ${MOST_CARDS}`}
          >
            <NumberInput
              value={count}
              min={FEWEST_CARDS}
              max={MOST_CARDS}
              bounds="steps"
              onChange={(number_of_cards) => set({ number_of_cards })}
            />
          </Field>
          <Field label="Cell display">
            <Select
              value={settings.display_option}
              options={DISPLAY_OPTIONS.map((value) => ({ value, label: value }))}
              onChange={(display_option) => set({ display_option })}
            />
          </Field>
        </div>
        <Field label="Header text">
          <Input value={settings.header_text ?? ''} onChange={(header_text) => set({ header_text })} />
        </Field>
        <PictureField
          label="Logo image"
          path={settings.logo_image_file}
          onChange={(logo_image_file) => set({ logo_image_file })}
        />
        <PictureField
          label="Second image"
          path={settings.image_2_file}
          onChange={(image_2_file) => set({ image_2_file })}
        />
      </div>
    </Dialog>
  );
};
