import clsx from 'clsx';
import type { ComponentProps } from 'react';
import { useFieldLink } from './field.tsx';

/** The frame of everything that can be filled in. */
export const fillable =
  'w-full rounded-control border border-edge bg-well text-ink placeholder:text-muted ' +
  'hover:border-ink focus-visible:border-focus focus-visible:outline-offset-0 ' +
  'aria-invalid:border-danger-ink disabled:pointer-events-none disabled:opacity-50';

type Native = Omit<ComponentProps<'input'>, 'value' | 'onChange' | 'size'>;

/** Blanks alone are no answer to what must be answered. */
const SOMETHING = '.*\\S.*';

/** One line of text; `type` as the browser knows it ("email", "password", "date", "time"). */
export const Input = ({
  value,
  onChange,
  className,
  ...rest
}: Native & { value: string; onChange: (value: string) => void }) => (
  <input
    {...useFieldLink()}
    dir="auto"
    pattern={rest.required && rest.type !== 'password' ? SOMETHING : undefined}
    {...rest}
    value={value}
    onChange={(event) => onChange(event.target.value)}
    className={clsx(fillable, 'h-11 px-3', className)}
  />
);
