import clsx from 'clsx';
import type { ComponentProps } from 'react';
import { useFieldLink } from './field.tsx';
import { fillable } from './input.tsx';

/** Some lines of text. */
export const TextArea = ({
  value,
  onChange,
  className,
  ...rest
}: Omit<ComponentProps<'textarea'>, 'value' | 'onChange'> & { value: string; onChange: (value: string) => void }) => (
  <textarea
    {...useFieldLink()}
    dir="auto"
    {...rest}
    value={value}
    onChange={(event) => onChange(event.target.value)}
    className={clsx(fillable, 'resize-none px-3 py-2.5', className)}
  />
);
