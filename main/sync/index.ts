export { queueSync, quietly, storeOutcomes } from './outbox.ts';
export { queuePass, withPassCode } from './queue-records.ts';
