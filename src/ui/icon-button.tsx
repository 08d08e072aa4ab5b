import clsx from 'clsx';
import { LoaderCircle, type LucideIcon } from 'lucide-react';
import type { ComponentProps } from 'react';
import { Tooltip } from './tooltip.tsx';
import { useHeldFocus } from './use-held-focus.ts';

/** A button that is only a picture: its label is spoken and shown beside the pointer. */
export const IconButton = ({
  icon,
  label,
  of,
  'aria-label': spoken,
  compact,
  busy,
  destructive,
  disabled,
  tooltipSide,
  className,
  ...rest
}: Omit<ComponentProps<'button'>, 'children'> & {
  icon: LucideIcon;
  label: string;
  /** What it acts on, where a list has the same button many times over: spoken after the label. */
  of?: string;
  compact?: boolean;
  busy?: boolean;
  destructive?: boolean;
  tooltipSide?: 'top' | 'right' | 'bottom' | 'left';
}) => {
  const Icon = busy ? LoaderCircle : icon;
  const held = useHeldFocus(disabled, rest, busy);
  return (
    <Tooltip text={label} side={tooltipSide}>
      <button
        type="button"
        {...rest}
        {...held}
        aria-label={spoken ?? (of ? `${label} ${of}` : label)}
        className={clsx(
          'inline-flex shrink-0 items-center justify-center rounded-control transition-colors duration-100 hover:bg-raised active:bg-pressed aria-disabled:pointer-events-none aria-disabled:opacity-45',
          compact ? 'size-9' : 'size-11',
          'text-muted',
          destructive ? 'hover:text-danger-ink' : 'hover:text-ink',
          className,
        )}
      >
        <Icon aria-hidden className={clsx('size-5', busy && 'animate-turn')} />
      </button>
    </Tooltip>
  );
};
