/** Long enough to get on, short enough for a press of the host in between. */
const SLICE_MS = 10;
/** Far more than a phone's own page asks at once. */
const MOST_OF_EACH = 20;

/**
 * Does what phones ask for, each one's in the order in which it came and all phones in turn, so that nobody waits behind the
 * one that asks most; what a phone asks above a bounded number is dropped. When there is much of it at once, as when the whole
 * room comes back, whatever else waits for the core gets its turn in between.
 */
export const inTurns = () => {
  /** By phone, the next one first. */
  const lines = new Map<object, (() => void)[]>();
  let running = false;

  const run = () => {
    const end = performance.now() + SLICE_MS;
    try {
      // A phone that is put back at the end comes again in the same loop.
      for (const [phone, line] of lines) {
        lines.delete(phone);
        const work = line.shift();
        if (line.length) lines.set(phone, line);
        work?.();
        if (performance.now() >= end) break;
      }
    } finally {
      running = lines.size > 0;
      if (running) setImmediate(run);
    }
  };

  return (phone: object, work: () => void) => {
    const line = lines.get(phone) ?? [];
    if (line.length >= MOST_OF_EACH) return;
    line.push(work);
    lines.set(phone, line);
    if (running) return;
    running = true;
    setImmediate(run);
  };
};
