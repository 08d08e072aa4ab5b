/*
 * Draws one message of a conversation, the user's on the right and the assistant's on the left. A
 * question is shown just as it was typed, while an answer goes through AnswerText and may be
 * followed by a notice and by its sources.
 */
import { MonitorPlay } from 'lucide-react';
import type { HelpSource, HelpMessage as Message } from '../../../lib/common/help/help.ts';
import { AnswerText } from './answer-text.tsx';

/**
 * Shared by both kinds of chip, so that a source looks the same with and without a video.
 */
const chip = 'inline-flex min-h-7 items-center gap-1.5 rounded-full border border-edge px-3 text-left text-small';

const SourceChip = ({ source: { title, tutorialNumber, videoUrl } }: { source: HelpSource }) => {
  // Without a video there is nothing to open, so the chip is plain text and no button.
  if (!videoUrl) return <span className={chip}>{title}</span>;
  // The number is compared with undefined because 0 is a number to show: "Tutorial 0: ". Tested
  // for truth alone, it would leave a bare 0.
  return (
    <button type="button" className={`${chip} hover:bg-pressed`} onClick={() => coreAPI.system.openExternal(videoUrl)}>
      <MonitorPlay aria-hidden className="size-4 shrink-0" />
      {tutorialNumber !== undefined && `Tutorial ${tutorialNumber}: `}
      {title}
    </button>
  );
};

/**
 * The slug is the key, so it has to be unique among the sources of one message.
 */
const AnswerSources = ({ sources }: { sources: readonly HelpSource[] }) => (
  <div className="flex flex-wrap items-center gap-2 border-line border-t pt-3">
    <span className="text-muted text-small">From:</span>
    {sources.map((source) => (
      <SourceChip key={source.slug} source={source} />
    ))}
  </div>
);

export const HelpMessage = ({ message: { role, content, sources, answered } }: { message: Message }) => {
  if (role === 'user') {
    return (
      <p className="wrap-anywhere max-w-[min(85%,48rem)] shrink-0 select-text self-end whitespace-pre-wrap rounded-card bg-pressed px-4 py-3">
        {content}
      </p>
    );
  }
  // The notice and the sources do not depend on each other, so an answer may have both, either or
  // neither.
  return (
    <div className="wrap-anywhere flex min-h-12 max-w-[min(85%,48rem)] shrink-0 select-text flex-col gap-3 self-start rounded-card border border-line bg-surface px-4 py-3">
      <AnswerText text={content} />
      {!answered && (
        <p className="border-line border-t pt-3 text-muted text-small">
          This isn't in the guides yet. Your question has been passed on, and Tavelo Support can help in the meantime.
        </p>
      )}
      {sources.length > 0 && <AnswerSources sources={sources} />}
    </div>
  );
};
