import clsx from 'clsx';
import { Check } from 'lucide-react';
import type { ReactNode, Ref } from 'react';

/** A box to tick, with its label beside it; in a table row the label is only spoken (`aria-label`). */
export const Checkbox = ({
  ref,
  checked,
  onChange,
  label,
  hint,
  disabled,
  className,
  tabIndex,
  'aria-label': spoken,
}: {
  ref?: Ref<HTMLInputElement>;
  checked: boolean;
  onChange: (checked: boolean) => void;
  label?: ReactNode;
  hint?: ReactNode;
  disabled?: boolean;
  className?: string;
  /** -1 in a row that is ticked by the keyboard itself. */
  tabIndex?: number;
  'aria-label'?: string;
}) => (
  <label className={clsx('inline-flex items-start gap-3', disabled && 'opacity-50', className)}>
    <span className="relative inline-flex size-6 shrink-0">
      <input
        ref={ref}
        type="checkbox"
        aria-label={spoken}
        tabIndex={tabIndex}
        disabled={disabled}
        checked={checked}
        onChange={(event) => onChange(event.target.checked)}
        className="peer size-6 appearance-none rounded-small border-2 border-edge bg-well checked:border-accent-edge checked:bg-accent hover:border-ink"
      />
      <Check
        aria-hidden
        strokeWidth={3.5}
        className="pointer-events-none absolute inset-1 hidden size-4 text-on-accent peer-checked:block"
      />
    </span>
    {label && (
      <span className="min-w-0">
        {label}
        {hint && <span className="block max-w-3xl text-pretty text-muted text-small">{hint}</span>}
      </span>
    )}
  </label>
);
