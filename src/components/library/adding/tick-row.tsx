import clsx from 'clsx';
import type { ReactNode } from 'react';
import { Checkbox } from '../../../ui/index.ts';

/** In pixels, for lists that draw only what is on screen. */
export const TICK_ROW_HEIGHT = 44;

/** A row that is ticked wherever it is pressed. */
export const TickRow = ({
  checked,
  onChange,
  disabled,
  tooltip,
  className,
  children,
}: {
  checked: boolean;
  onChange: (checked: boolean) => void;
  disabled?: boolean;
  tooltip: string;
  className?: string;
  children: ReactNode;
}) => (
  <div title={tooltip} className={clsx('rounded-control', !disabled && 'hover:bg-raised')}>
    <Checkbox
      checked={checked}
      onChange={onChange}
      disabled={disabled}
      className={clsx('w-full px-3 py-2.5', className)}
      label={<span className="flex items-center gap-3">{children}</span>}
    />
  </div>
);
