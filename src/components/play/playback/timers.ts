/** Timers of a song or of a gap between two: none fires once its signal is aborted. */
export const every = (milliseconds: number, work: () => void, signal: AbortSignal) => {
  if (signal.aborted) return;
  const timer = setInterval(work, milliseconds);
  signal.addEventListener('abort', () => clearInterval(timer), { once: true });
};

export const after = (milliseconds: number, work: () => void, signal: AbortSignal) => {
  if (signal.aborted) return;
  const timer = setTimeout(work, milliseconds);
  signal.addEventListener('abort', () => clearTimeout(timer), { once: true });
};

/** Tells a second press on the same thing, too soon to be meant. */
export const pressGuard = <Press extends string>(rests: Readonly<Record<Press, number>>) => {
  const resting = new Map<Press, ReturnType<typeof setTimeout>>();
  const forget = (press: Press) => {
    clearTimeout(resting.get(press));
    resting.delete(press);
  };
  return {
    /** Whether the press counts; the next one then has to wait. */
    accept: (press: Press): boolean => {
      if (resting.has(press)) return false;
      resting.set(
        press,
        setTimeout(() => resting.delete(press), rests[press]),
      );
      return true;
    },
    forget,
  };
};
