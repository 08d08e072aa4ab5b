/*
 * Wraps the browser's range input, with its value held by the caller.
 */
import { useFieldLink } from './field.tsx';

/** A whole number that is set by feel rather than typed. */
export const Slider = ({
  value,
  min = 0,
  max = 100,
  step = 1,
  disabled,
  onChange,
}: {
  value: number;
  min?: number;
  max?: number;
  /**
   * Counted from `min`: with a `min` of 5 and a step of 10 the stops are 5, 15, 25.
   */
  step?: number;
  disabled?: boolean | undefined;
  onChange: (value: number) => void;
}) => (
  <input
    {...useFieldLink()}
    type="range"
    min={min}
    max={max}
    step={step}
    disabled={disabled}
    value={value}
    onChange={(event) => onChange(event.target.valueAsNumber)}
    className="h-11 w-full cursor-pointer accent-accent"
  />
);
