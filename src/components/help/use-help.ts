import { useCallback, useEffect, useRef, useState } from 'react';
import { useLocation, useNavigate } from 'react-router';
import { errorMessage } from '../../../lib/common/error-message.ts';
import type { HelpMessage, HelpStatus, HelpThread } from '../../../lib/common/help/help.ts';
import { toast } from '../../ui/index.ts';

interface Conversation {
  /** Null for a new one. */
  readonly threadId: string | null;
  readonly messages: readonly HelpMessage[];
}

const EMPTY: Conversation = { threadId: null, messages: [] };

/** The host's question until the core's own record of it takes its place. */
const provisional = (content: string): HelpMessage => ({
  id: `pending-${Date.now()}`,
  role: 'user',
  content,
  sources: [],
  answered: true,
  created_at: new Date().toISOString(),
});

/** The text of the question box. Another screen may hand one over, which fills it once: going back brings no second one. */
const useQuestion = () => {
  const { state } = useLocation();
  const navigate = useNavigate();
  const handed: unknown = state?.question;
  const [question, setQuestion] = useState(typeof handed === 'string' ? handed : '');
  useEffect(() => {
    if (handed !== undefined) navigate('.', { replace: true, state: null });
  }, [handed, navigate]);
  return [question, setQuestion] as const;
};

export const useHelp = () => {
  const [threads, setThreads] = useState<readonly HelpThread[]>([]);
  const [helpStatus, setHelpStatus] = useState<HelpStatus | null>(null);
  const [{ threadId, messages }, setConversation] = useState(EMPTY);
  const [question, setQuestion] = useQuestion();
  const [asking, setAsking] = useState(false);
  /** Grows with each move to another conversation: what was asked for before it comes too late. */
  const requestTurn = useRef(0);

  const readThreads = useCallback(
    () => coreAPI.help.threads().then(setThreads, (error) => console.error('Help threads:', error)),
    [],
  );

  useEffect(() => {
    readThreads();
    coreAPI.help.status().then(setHelpStatus, (error) => console.error('Help status:', error));
  }, [readThreads]);

  /** Shows a thread as the core has it, unless the host has gone elsewhere meanwhile. */
  const show = async (id: string, turn: number) => {
    const thread = await coreAPI.help.thread(id);
    if (turn === requestTurn.current) setConversation({ threadId: id, messages: thread?.messages ?? [] });
  };

  const open = async (id: string) => {
    requestTurn.current += 1;
    await show(id, requestTurn.current);
  };

  const startNew = () => {
    requestTurn.current += 1;
    setConversation(EMPTY);
    setQuestion('');
  };

  const remove = async (id: string) => {
    await coreAPI.help.deleteThread(id);
    if (id === threadId) startNew();
    await readThreads();
  };

  const ask = async (text: string) => {
    const asked = text.trim();
    if (!asked || asking) return;
    const turn = requestTurn.current;
    const pending = provisional(asked);
    setQuestion('');
    setAsking(true);
    setConversation({ threadId, messages: [...messages, pending] });
    const answer = await coreAPI.help
      .ask({ threadId, question: asked })
      .catch((error) => ({ success: false as const, message: errorMessage(error) }));
    if (answer.success) {
      await Promise.all([show(answer.threadId, turn), readThreads()]);
    } else if (turn === requestTurn.current) {
      toast({ title: 'Help could not answer', description: answer.message, variant: 'destructive' });
      setConversation({ threadId, messages });
      // What the host has begun to write meanwhile stays.
      setQuestion((current) => current || asked);
    }
    setAsking(false);
  };

  return { threads, threadId, messages, helpStatus, question, setQuestion, asking, ask, open, startNew, remove };
};
