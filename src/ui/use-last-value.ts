import { useRef } from 'react';

/** The value, or the last one there was: a dialog that closes keeps showing what it was about. */
export const useLastValue = <Value>(value: Value | null | undefined): Value | null => {
  const last = useRef<Value | null>(null);
  if (value !== null && value !== undefined) last.current = value;
  return last.current;
};
