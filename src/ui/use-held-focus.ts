import { type FocusEvent, type MouseEvent, useState } from 'react';

type Handlers = {
  onClick?: ((event: MouseEvent<HTMLButtonElement>) => void) | undefined;
  onFocus?: ((event: FocusEvent<HTMLButtonElement>) => void) | undefined;
  onBlur?: ((event: FocusEvent<HTMLButtonElement>) => void) | undefined;
};

/**
 * A button that can't be pressed for now. The browser would take the focus from it, so one that is disabled while it has the
 * focus only says that it is, until the focus moves on.
 */
export const useHeldFocus = (disabled: boolean | undefined, { onClick, onFocus, onBlur }: Handlers) => {
  const [focused, setFocused] = useState(false);
  return {
    disabled: disabled && !focused,
    'aria-disabled': disabled || undefined,
    onClick: disabled ? (event: MouseEvent) => event.preventDefault() : onClick,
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
