/*
 * Draws the app's text buttons from two tables of classes, one for the look and one for the size.
 * `Button` passes other props on to the native element, with `type="button"` first, so that a
 * caller's `type="submit"` replaces it.
 */
import clsx from 'clsx';
import { LoaderCircle, type LucideIcon } from 'lucide-react';
import type { ComponentProps } from 'react';
import { useHeldFocus } from './use-held-focus.ts';

/**
 * Each look sets a border colour, even a transparent one, since the shared classes always draw a
 * border: all looks keep the same measure.
 */
const looks = {
  /** What the screen is for: one a screen, one a dialog. */
  main: 'border-accent-edge bg-accent text-on-accent hover:bg-accent-strong font-bold',
  secondary: 'border-edge bg-surface text-ink hover:bg-raised active:bg-pressed font-semibold',
  quiet: 'border-transparent text-ink hover:bg-raised active:bg-pressed font-semibold',
  destructive: 'border-danger bg-danger text-white hover:bg-danger-strong font-bold',
};

const sizes = {
  compact: 'h-9 px-3 gap-2 text-small',
  normal: 'h-11 px-4 gap-2',
  large: 'h-14 px-6 gap-3 text-lead',
};

export type ButtonLook = keyof typeof looks;

export const Button = ({
  look = 'secondary',
  size = 'normal',
  icon: Icon,
  busy,
  disabled,
  className,
  children,
  ...rest
}: ComponentProps<'button'> & {
  look?: ButtonLook;
  size?: keyof typeof sizes;
  icon?: LucideIcon;
  /** Its work is running: the button turns and can't be pressed again. */
  busy?: boolean;
}) => {
  // Running work puts the turning sign in the icon's place, or adds one where there was no icon.
  const Sign = busy ? LoaderCircle : Icon;
  // `disabled` was taken out of `rest`, so it reaches the element only through this result, which
  // is spread last and wins over the caller's props.
  const held = useHeldFocus(disabled, rest, busy);
  return (
    <button
      type="button"
      {...rest}
      {...held}
      aria-busy={busy || undefined}
      className={clsx(
        'inline-flex shrink-0 items-center justify-center whitespace-nowrap rounded-control border transition-colors duration-100 aria-disabled:pointer-events-none',
        !busy && 'aria-disabled:opacity-45',
        looks[look],
        sizes[size],
        className,
      )}
    >
      {Sign && <Sign aria-hidden className={clsx(size === 'compact' ? 'size-4' : 'size-5', busy && 'animate-turn')} />}
      {children}
    </button>
  );
};

/** A way on that is read as text: "Forgot password?". */
export const TextButton = ({ className, ...rest }: ComponentProps<'button'>) => (
  <button
    type="button"
    {...rest}
    className={clsx(
      'rounded-control text-accent-ink underline decoration-1 underline-offset-4 hover:decoration-2',
      className,
    )}
  />
);
