import { setTimeout as delay } from 'node:timers/promises';

/** Long enough for a machine that runs every test at once; a test that passes never waits for it. */
export const PATIENCE = 60_000;

/** Looks again and again until there is something to find. */
export const until = async <Value>(look: () => Value | undefined | Promise<Value | undefined>, what: string) => {
  const end = performance.now() + PATIENCE;
  do {
    const found = await look();
    if (found) return found;
    await delay(50);
  } while (performance.now() < end);
  throw new Error(`Waited in vain for ${what}`);
};
