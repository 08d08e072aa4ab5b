/** The help assistant. What knows the answers is on the account server; what was said stays on this computer. */
import { serverWords } from '../../lib/account/failure-message.ts';
import { errorMessage } from '../../lib/common/error-message.ts';
import { cleanSources, type HelpAnswer, type HelpQuestion, type HelpStatus } from '../../lib/common/help/help.ts';
import { jsonRequest, recordIn, sendToServer } from '../account/index.ts';
import { handle } from '../shell/index.ts';
import { deleteThread, historyOf, keepAnswer, keepQuestion, listThreads, readThread } from './threads.ts';

/** An answer is being thought about, not only sent. */
const ANSWER_SILENCE_MS = 60_000;
const MOST_HISTORY = 8;

const helpStatus = async (): Promise<HelpStatus> => {
  try {
    const response = await sendToServer('/kb/status');
    const record = (await recordIn(response)) as Partial<HelpStatus>;
    return { available: response.ok && record.available === true };
  } catch {
    // The usual thing in a venue without internet.
    return { available: false, offline: true };
  }
};

const answerIn = (record: object) => {
  const { answer, sources, answered } = record as Readonly<Record<string, unknown>>;
  return {
    answer: typeof answer === 'string' ? answer : '',
    sources: cleanSources(sources),
    answered: answered !== false,
  };
};

/** The question is kept before it is sent: one that vanished because no answer came would read as ignored. */
const ask = async ({ threadId: openThread, question: typed }: HelpQuestion): Promise<HelpAnswer> => {
  const question = typed.trim();
  if (!question) return { success: false, message: 'Ask a question.' };
  const threadId = keepQuestion(openThread, question);
  try {
    const request = jsonRequest({ question, history: historyOf(threadId, MOST_HISTORY) });
    const response = await sendToServer('/kb/ask', request, ANSWER_SILENCE_MS);
    const record = await recordIn(response);
    if (!response.ok) {
      return { success: false, threadId, message: serverWords(record) ?? 'Help could not answer just now.' };
    }
    const { answer, sources, answered } = answerIn(record);
    keepAnswer(threadId, { content: answer, sources, answered });
    return { success: true, threadId, answer, sources, answered };
  } catch (error) {
    console.error('help-ask failed:', errorMessage(error));
    return {
      success: false,
      threadId,
      message: 'Help could not be reached. Check your internet connection and try again.',
    };
  }
};

export const registerHelp = () => {
  handle('help-status', helpStatus);
  handle('help-threads', listThreads);
  handle('help-thread', (_caller, id) => readThread(id));
  handle('help-delete-thread', (_caller, id) => {
    deleteThread(id);
    return { success: true } as const;
  });
  handle('help-ask', (_caller, question) => ask(question));
};
