import { setTimeout as delay } from 'node:timers/promises';

/** Looks again and again until there is something to find. */
export const until = async <Value>(look: () => Value | undefined | Promise<Value | undefined>, what: string) => {
  for (let attempt = 0; attempt < 300; attempt++) {
    const found = await look();
    if (found) return found;
    await delay(50);
  }
  throw new Error(`Waited in vain for ${what}`);
};
