import { type FocusEvent, type MouseEvent, useState } from 'react';

type Handlers = {
  onClick?: ((event: MouseEvent<HTMLButtonElement>) => void) | undefined;
  onFocus?: ((event: FocusEvent<HTMLButtonElement>) => void) | undefined;
  onBlur?: ((event: FocusEvent<HTMLButtonElement>) => void) | undefined;
};

/**
 * A button that can't be pressed for now. The browser would take the focus from it: one that has it, or whose work is running
 * and that the host comes back to, only says that it is disabled.
 */
export const useHeldFocus = (
  disabled: boolean | undefined,
  { onClick, onFocus, onBlur }: Handlers,
  busy: boolean | undefined = false,
) => {
  const [focused, setFocused] = useState(false);
  const unpressable = disabled || busy || undefined;
  return {
    disabled: disabled && !busy && !focused,
    'aria-disabled': unpressable,
    onClick: unpressable ? (event: MouseEvent) => event.preventDefault() : onClick,
    onFocus: (event: FocusEvent<HTMLButtonElement>) => {
      setFocused(true);
      onFocus?.(event);
    },
    onBlur: (event: FocusEvent<HTMLButtonElement>) => {
      setFocused(false);
      onBlur?.(event);
    },
  };
};
