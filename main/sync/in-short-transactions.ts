import { setImmediate } from 'node:timers/promises';
import { transaction } from '../database/index.ts';

/** With what writing it to the disk takes, still short enough for a press of the host in between. */
const TRANSACTION_MS = 30;

const AT_ONCE = 500;

/** Works through a long list in several transactions, between which the core does whatever else there is to do. */
export const inShortTransactions = async <Item>(
  items: readonly Item[],
  work: (items: readonly Item[]) => void,
  goesOn = () => true,
) => {
  let done = 0;
  while (done < items.length && goesOn()) {
    const end = performance.now() + TRANSACTION_MS;
    transaction(() => {
      do {
        work(items.slice(done, done + AT_ONCE));
        done += AT_ONCE;
      } while (done < items.length && performance.now() < end);
    });
    await setImmediate();
  }
};
