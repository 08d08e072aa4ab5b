/** What was asked and answered, kept on this computer so that nobody has to ask twice. */
import { randomUUID } from 'node:crypto';
import { cleanSources, type HelpConversation, type HelpMessage, type HelpThread } from '../../lib/common/help/help.ts';
import { shortText } from '../../lib/common/short-text.ts';
import { insertRow, row, rows, run, transaction, updateRow } from '../database/index.ts';

const MOST_THREADS = 100;
const MAX_TITLE = 80;

const now = () => new Date().toISOString();

interface StoredMessage {
  id: string;
  role: HelpMessage['role'];
  content: string;
  sources: string | null;
  answered: number;
  created_at: string;
}

export const listThreads = (): HelpThread[] =>
  rows<HelpThread>('SELECT * FROM help_threads ORDER BY updated_at DESC LIMIT ?', MOST_THREADS);

const findThread = (id: string) => row<HelpThread>('SELECT * FROM help_threads WHERE id = ?', id);

const messagesOf = (threadId: string) =>
  rows<StoredMessage>(
    `SELECT id, role, content, sources, answered, created_at FROM help_messages WHERE thread_id = ?
     ORDER BY created_at, rowid`,
    threadId,
  );

export const readThread = (id: string): HelpConversation | null => {
  const thread = findThread(id);
  if (!thread) return null;
  const messages = messagesOf(id).map((message) => ({
    ...message,
    sources: cleanSources(JSON.parse(message.sources ?? '[]')),
    answered: message.answered !== 0,
  }));
  return { ...thread, messages };
};

/** The messages are named, since a table from before there were foreign keys would keep them. */
export const deleteThread = (id: string) =>
  transaction(() => {
    run('DELETE FROM help_messages WHERE thread_id = ?', id);
    run('DELETE FROM help_threads WHERE id = ?', id);
  });

const addMessage = (threadId: string, message: Omit<StoredMessage, 'id'>) =>
  insertRow('help_messages', { id: randomUUID(), thread_id: threadId, ...message });

/** Keeps a question, in a new thread unless it belongs to one that is there, and answers the thread's id. */
export const keepQuestion = (threadId: string | null, question: string): string =>
  transaction(() => {
    const created_at = now();
    const id = (threadId && findThread(threadId)?.id) || randomUUID();
    if (id !== threadId) {
      insertRow('help_threads', { id, title: shortText(question, MAX_TITLE), created_at, updated_at: created_at });
    }
    addMessage(id, { role: 'user', content: question, sources: null, answered: 1, created_at });
    return id;
  });

/** Keeps an answer, unless the host has deleted its thread meanwhile. */
export const keepAnswer = (
  threadId: string,
  { content, sources, answered }: Omit<HelpMessage, 'id' | 'role' | 'created_at'>,
) =>
  transaction(() => {
    const created_at = now();
    if (!updateRow('help_threads', threadId, { updated_at: created_at })) return;
    addMessage(threadId, {
      role: 'assistant',
      content,
      sources: JSON.stringify(sources),
      answered: Number(answered),
      created_at,
    });
  });

/** What was said before the newest message, as the assistant gets it. */
export const historyOf = (threadId: string, most: number): Pick<HelpMessage, 'role' | 'content'>[] =>
  messagesOf(threadId)
    .slice(0, -1)
    .slice(-most)
    .map(({ role, content }) => ({ role, content }));
