import clsx from 'clsx';
import type { ComponentProps } from 'react';
import { useFieldLink } from './field.tsx';
import { fillable } from './input.tsx';

export interface Option<Value extends string = string> {
  readonly value: Value;
  readonly label: string;
  /** Shown, but not to be chosen again. */
  readonly disabled?: boolean;
  /** A heading in the list, for the options that stand together and share it. */
  readonly group?: string;
}

const Choices = ({ options }: { options: readonly Option[] }) =>
  options.map(({ value, label, disabled }) => (
    <option key={value} value={value} disabled={disabled}>
      {label}
    </option>
  ));

/** Escape closes the open list alone, not also the dialog around it. */
addEventListener(
  'keydown',
  (event) => {
    if (event.key === 'Escape' && document.querySelector('select:open')) event.stopPropagation();
  },
  true,
);

/** One choice of many, in the browser's own list: type-ahead and keys come with it. */
export const Select = <Value extends string>({
  value,
  options,
  onChange,
  className,
  ...rest
}: Omit<ComponentProps<'select'>, 'value' | 'onChange' | 'children'> & {
  value: Value;
  options: readonly Option<Value>[];
  onChange: (value: Value) => void;
}) => (
  <select
    {...useFieldLink()}
    {...rest}
    value={value}
    onChange={(event) => onChange(event.target.value as Value)}
    className={clsx(fillable, 'choice-list h-11 px-3', className)}
  >
    {[...Map.groupBy(options, ({ group }) => group)].map(([group, members]) =>
      group ? (
        <optgroup key={group} label={group}>
          <Choices options={members} />
        </optgroup>
      ) : (
        <Choices key="" options={members} />
      ),
    )}
  </select>
);
