import clsx from 'clsx';
import type { ComponentProps } from 'react';
import { useFieldLink } from './field.tsx';
import { fillable } from './input.tsx';

type Native = Omit<ComponentProps<'textarea'>, 'value' | 'onChange'>;

/** Several lines of text; grows with them. */
export const TextArea = ({
  value,
  onChange,
  className,
  ...rest
}: Native & { value: string; onChange: (value: string) => void }) => (
  <textarea
    {...useFieldLink()}
    {...rest}
    value={value}
    onChange={(event) => onChange(event.target.value)}
    className={clsx(fillable, 'field-sizing-content max-h-72 min-h-24 resize-none px-3 py-2.5', className)}
  />
);
