/*
 * Shows the card on which the host styles the texts of the venue screen, and opens the Screen
 * Check from it. `OVERLAY_SECTIONS` decides which fields appear; `StyleControl` picks the input
 * for each and reports an edit as a change to one column. `useSettings` gathers these edits and
 * gets the functions that read and write the record. A save stores the settings first and then
 * passes them to the game's window.
 */
import { MonitorCheck } from 'lucide-react';
import { useState } from 'react';
import type { DisplaySettings } from '../../../lib/common/account/settings.ts';
import {
  Button,
  Card,
  ColourInput,
  FailedState,
  Field,
  Input,
  NumberInput,
  SaveButton,
  Skeleton,
} from '../../ui/index.ts';
import { ScreenCheckDialog } from '../play/dialogs/screen-check/screen-check-dialog.tsx';
import { OVERLAY_SECTIONS, type StyleField } from './display-styles.ts';
import { useSettings } from './use-settings.ts';

/**
 * Kept outside the component, like `writeDisplay`, so `useSettings` gets the same function at each
 * render.
 */
const readDisplay = () => coreAPI.settings.getDisplay();

/** The room sees the new look from the next song on. */
const writeDisplay = async (settings: DisplaySettings) => {
  // Awaited first: if storing fails, the line below is not reached and the window keeps its old
  // look.
  await coreAPI.settings.updateDisplay(settings);
  coreAPI.game.sendToWindow('update-display-settings', settings);
};

const StyleControl = ({
  field,
  settings,
  onChange,
}: {
  field: StyleField;
  settings: DisplaySettings;
  onChange: (changes: Partial<DisplaySettings>) => void;
}) => {
  // The check on `kind` also tells TypeScript that `column` holds a number here and a text further
  // down.
  if (field.kind === 'measure') {
    // Both a column that is null and an emptied input count as 0. With `bounds` set to steps,
    // `max` limits the arrow keys, so a font of 300 px can still be typed.
    const { column, min, max, unit } = field;
    return (
      <NumberInput
        value={settings[column] ?? 0}
        onChange={(value) => onChange({ [column]: value ?? 0 })}
        min={min}
        max={max}
        bounds="steps"
        unit={unit}
      />
    );
  }
  const { kind, column } = field;
  const Control = kind === 'colour' ? ColourInput : Input;
  // A text column that is null shows as an empty input.
  return <Control value={settings[column] ?? ''} onChange={(value) => onChange({ [column]: value })} />;
};

export const BroadcastDisplay = () => {
  const { settings, changed, failure, saving, reload, change, save } = useSettings(
    readDisplay,
    writeDisplay,
    'Display settings saved',
  );

  // Separate from the settings: opening the check neither changes nor saves them.
  const [checkingScreens, setCheckingScreens] = useState(false);

  const groups = () => {
    // Failure is asked first, then whether the settings are there, so the fields below can count
    // on a record. While it loads, each section has one placeholder.
    if (failure) return <FailedState title="The settings could not be read" message={failure} onRetry={reload} />;
    if (!settings) return OVERLAY_SECTIONS.map(({ title }) => <Skeleton key={title} className="my-5 h-27" />);
    // Four columns fit the four fields of `look` in one row. The header text of the played songs
    // spans a whole row, which leaves its three other measures for a last one.
    return OVERLAY_SECTIONS.map(({ title, fields }) => (
      <fieldset key={title} className="border-line border-t py-5">
        <legend className="float-left mb-3 w-full font-semibold text-lead">{title}</legend>
        <div className="clear-both grid grid-cols-4 gap-4">
          {fields.map((field) => (
            <Field key={field.column} label={field.label} className={field.kind === 'text' ? 'col-span-full' : ''}>
              <StyleControl field={field} settings={settings} onChange={change} />
            </Field>
          ))}
        </div>
      </fieldset>
    ));
  };

  return (
    <Card title="Broadcast Display">
      <div className="mb-5 flex items-center gap-6">
        <p className="min-w-0 flex-1">
          Is the game going to your TV or projector? Check which screen it uses, show a test card, and fix it.
        </p>
        <Button icon={MonitorCheck} onClick={() => setCheckingScreens(true)}>
          Screen Check
        </Button>
      </div>
      <ScreenCheckDialog open={checkingScreens} onOpenChange={setCheckingScreens} />
      <div className="flex flex-col">{groups()}</div>
      <SaveButton changed={changed} busy={saving} disabled={!settings} onClick={save}>
        Save Display Settings
      </SaveButton>
    </Card>
  );
};
