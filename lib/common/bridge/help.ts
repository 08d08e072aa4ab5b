import { as, type LaterRequest, request } from './define.ts';

/** The help assistant's questions and threads. */
export const help = {
  status: request('help-status', as<LaterRequest>()),
  threads: request('help-threads', as<LaterRequest>()),
  thread: request('help-thread', as<LaterRequest>()),
  deleteThread: request('help-delete-thread', as<LaterRequest>()),
  ask: request('help-ask', as<LaterRequest>()),
};
