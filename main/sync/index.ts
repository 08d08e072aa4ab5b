export { queueSync, quietly, storeOutcomes } from './outbox.ts';
