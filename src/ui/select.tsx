import clsx from 'clsx';
import { useFieldLink } from './field.tsx';
import { fillable } from './input.tsx';

export interface Option<Value extends string = string> {
  readonly value: Value;
  readonly label: string;
  readonly disabled?: boolean;
}

export interface OptionGroup<Value extends string = string> {
  readonly group: string;
  readonly options: readonly Option<Value>[];
}

const OptionRow = ({ value, label, disabled }: Option) => (
  <option value={value} disabled={disabled}>
    {label}
  </option>
);

/** One choice of many, in the browser's own list: type-ahead and keys come with it. */
export const Select = <Value extends string>({
  value,
  options,
  onChange,
  placeholder,
  disabled,
  required,
  className,
  'aria-label': label,
}: {
  value: Value | null;
  options: readonly (Option<Value> | OptionGroup<Value>)[];
  onChange: (value: Value) => void;
  /** Shown while nothing is chosen. */
  placeholder?: string;
  disabled?: boolean;
  required?: boolean;
  className?: string;
  'aria-label'?: string;
}) => (
  <select
    {...useFieldLink()}
    aria-label={label}
    disabled={disabled}
    required={required}
    value={value ?? ''}
    onChange={(event) => onChange(event.target.value as Value)}
    className={clsx(fillable, 'choice-list h-11 px-3', className)}
  >
    {value === null && (
      <option value="" disabled hidden>
        {placeholder}
      </option>
    )}
    {options.map((entry) =>
      'group' in entry ? (
        <optgroup key={entry.group} label={entry.group}>
          {entry.options.map((option) => (
            <OptionRow key={option.value} {...option} />
          ))}
        </optgroup>
      ) : (
        <OptionRow key={entry.value} {...entry} />
      ),
    )}
  </select>
);
