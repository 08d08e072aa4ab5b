/*
 * Draws an on/off control over a real checkbox, which keeps the browser's keys and focus while its
 * own look is removed. The state belongs to the caller: a press passes the wanted value to
 * `onChange`, and the knob stays moved only if `checked` comes back changed.
 */
import clsx from 'clsx';
import type { ReactNode } from 'react';

/** Something that is on or off at once; a choice that waits for "Save" is a `Checkbox`. */
export const Switch = ({
  checked,
  onChange,
  label,
  hint,
  disabled,
  className,
}: {
  checked: boolean;
  onChange: (checked: boolean) => void;
  label: ReactNode;
  /**
   * Lies inside the label, so pressing it switches too, and it is read out as part of the name.
   */
  hint?: ReactNode;
  disabled?: boolean;
  className?: string;
}) => (
  <label className={clsx('flex items-center justify-between gap-6', disabled && 'opacity-50', className)}>
    <span className="min-w-0">
      <span className="font-semibold">{label}</span>
      {hint && <span className="block text-muted text-small">{hint}</span>}
    </span>
    <span className="relative inline-flex h-7 w-12 shrink-0">
      <input
        type="checkbox"
        role="switch"
        aria-checked={checked}
        disabled={disabled}
        checked={checked}
        onChange={(event) => onChange(event.target.checked)}
        className="peer h-7 w-12 appearance-none rounded-full border-2 border-edge bg-ground transition-colors checked:border-accent-edge checked:bg-accent hover:border-ink"
      />
      <span className="pointer-events-none absolute top-1.5 left-1.5 size-4 rounded-full bg-muted transition-transform peer-checked:translate-x-5 peer-checked:bg-on-accent" />
    </span>
  </label>
);
