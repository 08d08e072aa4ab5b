/*
 * The part of the badge form about notifications: a checkbox and, once ticked, the text with a
 * character count and a preview. Values come from the draft and edits go back as partial changes.
 * A leaderboard badge gets a sentence in place of the fields.
 */
import { useRef } from 'react';
import { flushSync } from 'react-dom';
import { LONGEST_PUSH_MESSAGE } from '../../../lib/common/competitions/badge.ts';
import { Checkbox, Field, TextArea } from '../../ui/index.ts';
import type { BadgeDraft } from './badge-draft.ts';
import { DEFAULT_PUSH, pushPreview } from './badge-texts.ts';

/** What a player is told who earns the badge. */
export const PushFields = ({
  badge: { name, rule_type, push_enabled, push_message },
  onChange,
}: {
  badge: BadgeDraft;
  /**
   * Takes just the fields that changed; the owner of the draft merges them.
   */
  onChange: (changes: Partial<BadgeDraft>) => void;
}) => {
  // Has to come before the early return below: React needs the same hooks on every render, and the
  // rule type can change while the form is open.
  const part = useRef<HTMLDivElement>(null);
  if (rule_type === 'rank') {
    return <p className="text-muted">Leaderboard badges change hands, so they can’t send a notification.</p>;
  }
  return (
    <div ref={part} className="flex flex-col gap-3">
      <Checkbox
        label="Enable push notification"
        checked={push_enabled}
        onChange={(enabled) => {
          // React would otherwise render after this handler is done, and the scroll below would
          // measure the block without its new fields. flushSync puts them in the page first.
          // 'nearest' then scrolls no further than needed, and not at all when the block is
          // already in view.
          flushSync(() => onChange({ push_enabled: enabled }));
          // Its text may lie below the edge of the dialog.
          part.current?.scrollIntoView({ block: 'nearest' });
        }}
      />
      {push_enabled && (
        <>
          <Field
            label="Text to send"
            hint={
              <span className="flex justify-between gap-4">
                {'{badge} and {player} are filled in for you.'}
                <span className="tabular-nums">{`${push_message.length}/${LONGEST_PUSH_MESSAGE}`}</span>
              </span>
            }
          >
            <TextArea
              rows={2}
              maxLength={LONGEST_PUSH_MESSAGE}
              placeholder={DEFAULT_PUSH}
              value={push_message}
              onChange={(message) => onChange({ push_message: message })}
            />
          </Field>
          <p className="wrap-anywhere">
            <span className="text-muted">A player sees: </span>
            {pushPreview(push_message, name)}
          </p>
          <p className="text-pretty text-muted text-small">
            Sent to players who turned on notifications on their Player Pass, once this computer syncs after the game
            (usually within a few minutes). Players who already hold the badge when you save it are not notified.
          </p>
        </>
      )}
    </div>
  );
};
