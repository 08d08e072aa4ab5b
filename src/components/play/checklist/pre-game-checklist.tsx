/*
 * Draws the checklist: the tabs for the kind of night, the steps with their marks, how many are
 * left, and a large button for the next move. It keeps no state of its own. Ticks, presses and tab
 * changes go out through the callbacks, and the display changes when new facts come in. The list
 * and the button are worked out from the same facts at each render, so they agree with each other.
 */
import clsx from 'clsx';
import { Check } from 'lucide-react';
import { Button, Checkbox, Tabs, TextButton } from '../../../ui/index.ts';
import { CHECKLIST_TABS } from '../play-tables.ts';
import {
  type ChecklistFacts,
  type ChecklistStep,
  type ChecklistStepId,
  nextStep,
  preGameSteps,
} from './checklist-steps.ts';

/**
 * The actions need an entry for each step id, including "start", which is not in the list of steps
 * but can be what the large button does.
 */
export interface PreGameChecklistProps {
  readonly facts: ChecklistFacts;
  readonly onTabChange: (tab: ChecklistFacts['tab']) => void;
  /**
   * Gets the step and not the new state of its tick, so the owner has to work that out.
   */
  readonly onToggleTick: (step: ChecklistStepId) => void;
  /** What a press on each step does. */
  readonly actions: Readonly<Record<ChecklistStepId, () => void>>;
  /**
   * Without it, the link under the window step is not drawn. With it, the link goes away once the
   * window is open.
   */
  readonly onScreenCheck?: () => void;
}

/** Shows whether a step is done; only the screen itself can tick it. */
const Mark = ({ done, tone }: ChecklistStep) => (
  <span
    aria-hidden
    className={clsx(
      'inline-flex size-6 shrink-0 items-center justify-center rounded-small border-2',
      tone === 'warn' ? 'border-warning-ink text-warning-ink' : 'border-line text-good-ink',
    )}
  >
    {done && <Check strokeWidth={3.5} className="size-4" />}
  </span>
);

/**
 * Holds two separate controls: the checkbox reports a tick, and the text beside it runs the step's
 * action. A step that is done can still be pressed.
 */
const Step = ({
  step,
  onToggleTick,
  onPress,
}: {
  step: ChecklistStep;
  onToggleTick: () => void;
  onPress: () => void;
}) => {
  // A manual step has a real checkbox, which tells screen readers its state. The mark of the
  // others is hidden from them, so those steps carry a hidden "(done)" instead. A locked tick
  // disables the checkbox but not the text button, so the host can still open the step to mend the
  // fault.
  const { label, hint, done, manual, tickLocked, tone } = step;
  return (
    <div className="flex items-start gap-1.5 [@media(min-height:54rem)]:py-1">
      <span className="flex h-7 items-center">
        {manual ? (
          <Checkbox aria-label={`${label}: done`} checked={done} disabled={tickLocked} onChange={onToggleTick} />
        ) : (
          <Mark {...step} />
        )}
      </span>
      <button
        type="button"
        onClick={onPress}
        className={clsx(
          'min-w-0 flex-1 rounded-control px-1.5 py-0.5 text-left hover:bg-raised active:bg-pressed',
          done && 'text-muted',
        )}
      >
        <span
          className={clsx(
            'mr-2 font-semibold',
            done ? 'line-through' : 'underline decoration-accent-edge underline-offset-4',
          )}
        >
          {label}
        </span>
        {!manual && done && <span className="sr-only">(done) </span>}
        {hint && (
          // What is done takes a line less where there is room.
          <span
            className={clsx(
              'text-small',
              done ? 'inline-block' : 'block leading-4.5',
              tone === 'warn' && !done ? 'text-warning-ink' : 'text-muted',
            )}
          >
            {hint}
          </span>
        )}
      </button>
    </div>
  );
};

/** Leads the host through setting up the night, up to the start of the game. */
export const PreGameChecklist = ({
  facts,
  onTabChange,
  onToggleTick,
  actions,
  onScreenCheck,
}: PreGameChecklistProps) => {
  const steps = preGameSteps(facts);
  // The next move need not be the first open step: on a paper night without a screen it is "Start
  // the game" even while steps are left.
  const next = nextStep(facts);
  // Counts manual and automatic steps alike, for the heading only: 7 steps with 4 done read "3
  // left", and 0 turns into "All set". The large button is not disabled by it.
  const left = steps.filter(({ done }) => !done).length;
  return (
    <section aria-label="Before you start" className="flex min-h-0 flex-1 flex-col gap-3">
      <header className="flex items-baseline justify-between gap-4">
        <h2 className="font-display text-heading">Before you start</h2>
        <p className={clsx('text-small tabular-nums', left === 0 ? 'font-semibold text-good-ink' : 'text-muted')}>
          {left === 0 ? 'All set' : `${left} left`}
        </p>
      </header>
      <Tabs
        label="Kind of night"
        tabs={CHECKLIST_TABS}
        value={facts.tab}
        onChange={onTabChange}
        className="min-h-0 flex-1 overflow-y-auto py-2"
      >
        {steps.map((step) => (
          <div key={step.id}>
            <Step step={step} onToggleTick={() => onToggleTick(step.id)} onPress={actions[step.id]} />
            {step.id === 'window' && !step.done && onScreenCheck && (
              <TextButton onClick={onScreenCheck} className="mb-2 ml-9 text-small">
                Check the screen first
              </TextButton>
            )}
          </div>
        ))}
      </Tabs>
      {/* Another button each time: the second half of a double click does not start the game. */}
      <Button key={next.id} look="main" size="large" onClick={actions[next.id]} className="w-full whitespace-normal!">
        {next.label}
      </Button>
    </section>
  );
};
