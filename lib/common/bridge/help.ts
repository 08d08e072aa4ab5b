import type { HelpAnswer, HelpConversation, HelpQuestion, HelpStatus, HelpThread } from '../help/help.ts';
import { as, request } from './define.ts';

/** The help assistant's questions and threads. */
export const help = {
  status: request('help-status', as<() => HelpStatus>()),
  threads: request('help-threads', as<() => HelpThread[]>()),
  thread: request('help-thread', as<(id: string) => HelpConversation | null>()),
  deleteThread: request('help-delete-thread', as<(id: string) => { success: true }>()),
  ask: request('help-ask', as<(question: HelpQuestion) => HelpAnswer>()),
};
