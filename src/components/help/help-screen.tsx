/*
 * Puts the help chat on one screen: the conversation and question box on the left, past questions
 * and a contact card on the right. State and calls to the core live in useHelp, so this component
 * only draws what that hook returns and hands events back to it. Example buttons, the Ask button
 * and the Enter key all end in the same ask function, which decides whether a question may go out.
 * Until the first message there are examples, or a notice when help is unavailable.
 */
import { LoaderCircle, Plus, Send, TriangleAlert } from 'lucide-react';
import { type KeyboardEvent, useEffect, useRef } from 'react';
import type { HelpStatus } from '../../../lib/common/help/help.ts';
import { Button, Screen, TextArea } from '../../ui/index.ts';
import { ContactCard } from './contact-card.tsx';
import { HelpMessage } from './help-message.tsx';
import { ThreadList } from './thread-list.tsx';
import { useHelp } from './use-help.ts';

/**
 * Each text is at once the button's label, its React key and the question that gets sent, so no
 * two may be the same.
 */
const HELP_EXAMPLE_QUESTIONS = [
  'How do I set up a paper night with Player Passes?',
  'Why are my cards showing the old song titles?',
  'How do I print cards without clashing with the digital numbers?',
  'What does "Reprint PDFs" mean?',
];

/**
 * Being offline is checked first, since the host can mend that; every other cause gets the general
 * account message.
 */
const Unavailable = ({ status }: { status: HelpStatus }) => (
  <p role="status" className="flex items-center gap-3 rounded-card border border-edge px-4 py-3">
    <TriangleAlert aria-hidden className="size-5 shrink-0 text-warning-ink" />
    {status.offline
      ? 'Help needs an internet connection. Everything else in the app works offline.'
      : 'Help is not available on this account just yet.'}
  </p>
);

/**
 * A click sends the question straight away instead of placing it in the box for editing.
 */
const Examples = ({ onAsk }: { onAsk: (question: string) => void }) => (
  <div className="m-auto flex flex-col items-center gap-4 py-6">
    <h2 className="font-display text-heading">What would you like to know?</h2>
    <ul className="flex flex-col gap-2">
      {HELP_EXAMPLE_QUESTIONS.map((question) => (
        <li key={question}>
          <Button
            className="h-auto! min-h-11 w-full justify-start! whitespace-normal! py-2 text-left"
            onClick={() => onAsk(question)}
          >
            {question}
          </Button>
        </li>
      ))}
    </ul>
  </div>
);

/** Questions in plain words, and their answers from the maker's guides. */
export const HelpScreen = () => {
  const help = useHelp();
  const { messages, helpStatus, question, asking, ask } = help;
  // Status is null until the core replies, and stays null if that call fails. Null does not count
  // as unavailable, so the box can be used meanwhile. When this is true, helpStatus cannot be
  // null, which is why it can be passed to Unavailable.
  const unavailable = helpStatus?.available === false;
  // Points at the empty div after the last message, the target for scrolling.
  const end = useRef<HTMLDivElement>(null);

  // biome-ignore lint/correctness/useExhaustiveDependencies: they are what brings something new to its end
  useEffect(() => {
    // Runs when the messages change and when asking flips, because the waiting line adds height
    // below the last message without touching the messages.
    end.current?.scrollIntoView({ block: 'end' });
  }, [messages, asking]);

  const askOnEnter = (event: KeyboardEvent) => {
    // Shift+Enter stays a line break, and an Enter that confirms text in an input method editor
    // must not send a half-written question.
    if (event.key !== 'Enter' || event.shiftKey || event.nativeEvent.isComposing) return;
    // Without this, Enter would also put a line break in the box.
    event.preventDefault();
    // No check is needed here: ask returns early on blank text or while an answer is pending,
    // before it empties the box, so what was typed stays.
    ask(question);
  };

  return (
    <Screen
      fill
      title="Help"
      description="Ask anything about running Tavelo Bingo. Answers come from the Tavelo guides and tutorials."
    >
      <div className="grid min-h-0 flex-1 grid-cols-[minmax(0,1fr)_17rem] gap-6">
        <section aria-label="Conversation" className="flex min-h-0 flex-col gap-4">
          <div className="flex min-h-0 flex-1 flex-col gap-4 overflow-y-auto pr-2">
            {unavailable && <Unavailable status={helpStatus} />}
            {!messages.length && !unavailable && <Examples onAsk={ask} />}
            {messages.map((message) => (
              <HelpMessage key={message.id} message={message} />
            ))}
            {asking && (
              <p role="status" className="flex items-center gap-3 text-muted">
                <LoaderCircle aria-hidden className="size-5 animate-turn" />
                Looking it up…
              </p>
            )}
            <div ref={end} />
          </div>
          <div className="flex items-stretch gap-3">
            <TextArea
              rows={2}
              aria-label="Your question"
              placeholder="Ask a question…"
              value={question}
              onChange={help.setQuestion}
              onKeyDown={askOnEnter}
              disabled={unavailable}
            />
            <Button
              look="main"
              icon={Send}
              busy={asking}
              disabled={unavailable || !question.trim()}
              className="h-auto!"
              onClick={() => ask(question)}
            >
              Ask
            </Button>
          </div>
        </section>
        <aside className="flex min-h-0 flex-col gap-4">
          <Button icon={Plus} onClick={help.startNew}>
            New question
          </Button>
          <nav aria-label="Past questions" className="min-h-0 flex-1 overflow-y-auto">
            <ThreadList threads={help.threads} openId={help.threadId} onOpen={help.open} onDelete={help.remove} />
          </nav>
          <ContactCard />
        </aside>
      </div>
    </Screen>
  );
};
