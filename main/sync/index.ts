export { askBusiness } from './ask-business.ts';
export { beforeFirstDrain, drainSyncOutbox, registerSync, startSyncLoop, stopSyncLoop } from './loop.ts';
export { queueSync, quietly, storeItem, storeOutcomes, storeSelected } from './outbox.ts';
export { type RecordKind, registerRecordKinds } from './record-kinds.ts';
export { unsentPayload } from './unsent.ts';
