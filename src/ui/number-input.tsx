import clsx from 'clsx';
import { type ComponentProps, type KeyboardEvent, useState } from 'react';
import { useFieldLink } from './field.tsx';
import { fillable } from './input.tsx';

const within = (value: number, min: number, max: number) => Math.min(max, Math.max(min, value));

/**
 * A number that can be typed, or stepped with the arrow keys. `null` is an empty field. What is typed is passed on as it
 * stands; leaving the field brings it within its bounds, unless they are there for `steps` alone.
 */
export const NumberInput = ({
  value,
  onChange,
  min = Number.NEGATIVE_INFINITY,
  max = Number.POSITIVE_INFINITY,
  bounds = 'all',
  step = 1,
  unit,
  onLeave,
  ...native
}: Pick<ComponentProps<'input'>, 'aria-label' | 'disabled' | 'onFocus' | 'placeholder'> & {
  value: number | null;
  onChange: (value: number | null) => void;
  min?: number;
  max?: number;
  bounds?: 'all' | 'steps';
  /** Of the arrow keys. */
  step?: number;
  /** Stands behind the number: "s", "px", "%". */
  unit?: string;
  /** For rules of its own on what may stay in the field. */
  onLeave?: () => void;
}) => {
  const [typed, setTyped] = useState<string | null>(null);
  const link = useFieldLink();

  const type = (text: string) => {
    setTyped(text);
    if (!text.trim()) return onChange(null);
    const number = Number(text.replace(',', '.'));
    if (Number.isFinite(number)) onChange(number);
  };

  const settle = () => {
    setTyped(null);
    onLeave?.();
    if (bounds === 'all' && value !== null && value !== within(value, min, max)) onChange(within(value, min, max));
  };

  const stepBy = (event: KeyboardEvent) => {
    const direction = { ArrowUp: 1, ArrowDown: -1 }[event.key];
    if (!direction) return;
    event.preventDefault();
    setTyped(null);
    const next = (value ?? (Number.isFinite(min) ? min : 0)) + direction * step;
    onChange(within(Number(next.toFixed(6)), min, max));
  };

  return (
    <span className="relative block">
      <input
        {...link}
        {...native}
        role="spinbutton"
        aria-valuenow={value ?? undefined}
        aria-valuemin={Number.isFinite(min) ? min : undefined}
        aria-valuemax={Number.isFinite(max) ? max : undefined}
        inputMode="decimal"
        autoComplete="off"
        value={typed ?? value ?? ''}
        onChange={(event) => type(event.target.value)}
        onKeyDown={stepBy}
        onBlur={settle}
        className={clsx(fillable, 'h-11 px-3 tabular-nums', unit && 'pr-11')}
      />
      {unit && (
        <span className="pointer-events-none absolute inset-y-0 right-3 flex items-center text-muted text-small">
          {unit}
        </span>
      )}
    </span>
  );
};
