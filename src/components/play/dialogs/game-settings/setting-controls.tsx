import type { ReactNode } from 'react';
import { Checkbox, Field, NumberInput, Select } from '../../../../ui/index.ts';
import { isOn, type SettingsDraft } from './settings-draft.ts';

/** What every tab gets: the settings as they are being edited, and how to change some of them. */
export interface TabProps {
  readonly draft: SettingsDraft;
  readonly change: (changes: SettingsDraft) => void;
}

/** A field that the core refused to save, with its words. */
export interface RefusedField {
  readonly field: 'clip_seconds' | 'digital_auto_mark_delay_seconds';
  readonly error: string;
}

/** The columns that hold a number. */
type NumberColumn = {
  [Column in keyof SettingsDraft]-?: number extends SettingsDraft[Column] ? Column : never;
}[keyof SettingsDraft];

/** A tick box of a column of 0 and 1; what a column that holds nothing means is `unset`. */
export const Switch = ({
  draft,
  change,
  column,
  unset = 0,
  ...box
}: TabProps & { column: NumberColumn; unset?: 0 | 1; label: string; hint?: string }) => (
  <Checkbox
    {...box}
    checked={isOn(draft[column] ?? unset)}
    onChange={(checked) => change({ [column]: checked ? 1 : 0 })}
  />
);

/** A switch with what it shows, and where, at its right. */
export const SettingRow = ({ children }: { children: ReactNode }) => (
  <div className="grid min-h-11 grid-cols-[minmax(0,1fr)_12rem] items-center gap-6">{children}</div>
);

/** A list of texts that say themselves what they stand for. */
export const Choice = <Value extends string>({
  label,
  value,
  values,
  onChange,
}: {
  label: string;
  value: Value;
  values: readonly Value[];
  onChange: (value: Value) => void;
}) => (
  <Select
    aria-label={label}
    value={value}
    options={values.map((each) => ({ value: each, label: each }))}
    onChange={onChange}
  />
);

/** A number as it is typed; an emptied field stores 0. The bounds are those of the arrow keys. */
export const NumberField = ({
  draft,
  change,
  column,
  unset,
  label,
  hint,
  error,
  ...steps
}: TabProps & {
  column: NumberColumn;
  unset: number;
  label: string;
  hint?: string | false;
  error?: string | undefined;
  min?: number;
  max?: number;
  unit?: string;
}) => (
  <Field label={label} hint={hint} error={error}>
    <NumberInput
      {...steps}
      bounds="steps"
      value={Number(draft[column] ?? unset)}
      onChange={(value) => change({ [column]: value ?? 0 })}
    />
  </Field>
);

export const SettingsHeading = ({ children }: { children: ReactNode }) => (
  <h3 className="mt-2 border-line border-t pt-5 font-display text-heading first:mt-0 first:border-0 first:pt-0">
    {children}
  </h3>
);
