/** Long enough to get on, short enough for a press of the host in between. */
const SLICE_MS = 10;

/**
 * Runs work one after another, in the order in which it comes. When there is much of it at once, as when every phone of the room
 * comes back, whatever else waits for the core gets its turn in between.
 */
export const inSlices = () => {
  let waiting: (() => void)[] = [];
  const run = () => {
    const end = performance.now() + SLICE_MS;
    let done = 0;
    try {
      while (done < waiting.length && performance.now() < end) waiting[done++]?.();
    } finally {
      waiting = waiting.slice(done);
      if (waiting.length) setImmediate(run);
    }
  };
  return (work: () => void) => {
    if (waiting.push(work) === 1) setImmediate(run);
  };
};
