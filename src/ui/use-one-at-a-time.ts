import { useRef } from 'react';

/** Leaves out every call that comes while an earlier one runs: a second press in a hurry means the same as the first. */
export const useOneAtATime = <Values extends readonly unknown[]>(work: (...values: Values) => Promise<void>) => {
  const running = useRef(false);
  return async (...values: Values): Promise<void> => {
    if (running.current) return;
    running.current = true;
    try {
      await work(...values);
    } finally {
      running.current = false;
    }
  };
};
