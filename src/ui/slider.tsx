import clsx from 'clsx';
import type { CSSProperties } from 'react';
import { useFieldLink } from './field.tsx';

/** A value on a line. Say the value in the label beside it: the handle alone can't be read in the dark. */
export const Slider = ({
  value,
  onChange,
  onCommit,
  min = 0,
  max = 100,
  step = 1,
  disabled,
  className,
  'aria-label': label,
}: {
  value: number;
  onChange: (value: number) => void;
  /** Once the handle is let go: the moment to save. */
  onCommit?: (value: number) => void;
  min?: number;
  max?: number;
  step?: number;
  disabled?: boolean;
  className?: string;
  'aria-label'?: string;
}) => {
  const filled = max > min ? ((value - min) / (max - min)) * 100 : 0;
  const commit = onCommit && (() => onCommit(value));
  return (
    <input
      {...useFieldLink()}
      type="range"
      aria-label={label}
      min={min}
      max={max}
      step={step}
      disabled={disabled}
      value={value}
      onChange={(event) => onChange(event.target.valueAsNumber)}
      onPointerUp={commit}
      onKeyUp={commit}
      style={{ '--filled': `${filled}%` } as CSSProperties}
      className={clsx('slider disabled:opacity-50', className)}
    />
  );
};
