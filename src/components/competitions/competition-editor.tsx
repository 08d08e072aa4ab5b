/*
 * The form for a new or an existing competition. It holds no values of its own: every edit goes up
 * through onChange as a whole new draft and comes back as a prop. Submitting calls onSave without
 * arguments, because the owner already has the latest draft. Closing sends null, which is also
 * what shuts the dialog.
 */
import { useRef } from 'react';
import {
  type AwardKind,
  LONGEST_COMPETITION_NAME,
  LONGEST_PRIZE,
} from '../../../lib/common/competitions/competition.ts';
import type { Venue } from '../../../lib/common/venues/venue.ts';
import { Field, FormDialog, Input, type Option, Reserved, Select, useLastValue } from '../../ui/index.ts';
import { type CompetitionDraft, newCompetition } from './competition-draft.ts';
import { VenueChoice } from './venue-choice.tsx';

/**
 * 'points' is the one choice that takes the prize field out of view.
 */
const AWARDS: readonly Option<AwardKind>[] = [
  { value: 'points', label: 'Points only' },
  { value: 'prize', label: 'A prize' },
  { value: 'both', label: 'Points and a prize' },
];

/** Open exactly while there is a draft. */
export const CompetitionEditor = ({
  draft,
  venues,
  onChange,
  onSave,
}: {
  /**
   * Its id decides the wording: with one the form says "Edit Competition" and "Save Changes",
   * without one "New Competition" and "Create".
   */
  draft: CompetitionDraft | null;
  venues: readonly Venue[];
  /**
   * Null means the host closed the form and the draft is dropped.
   */
  onChange: (draft: CompetitionDraft | null) => void;
  /**
   * The form does not close itself after this. The owner sets the draft to null once the save went
   * through, so a refused one leaves the form open as it was.
   */
  onSave: () => void;
}) => {
  // Handed to the dialog as the field to focus first.
  const name = useRef<HTMLInputElement>(null);
  // The fields and the title need values even while draft is null, so they read the last draft
  // instead. Before there has been one, a blank competition stands in.
  const shown = useLastValue(draft) ?? newCompetition(venues);
  // Lays the changes over the draft of this render: { name: 'Cup' } replaces the name and keeps
  // the rest. Fields that change together must go in one call, as a second call in the same event
  // would start from the old draft and undo the first.
  const change = (changes: Partial<CompetitionDraft>) => onChange({ ...shown, ...changes });
  return (
    <FormDialog
      open={draft !== null}
      onClose={() => onChange(null)}
      onSubmit={onSave}
      title={shown.id ? 'Edit Competition' : 'New Competition'}
      submit={shown.id ? 'Save Changes' : 'Create'}
      focusFirst={name}
    >
      <div className="grid grid-cols-2 gap-x-4 gap-y-5 *:col-span-2">
        <Field label="Name">
          <Input
            ref={name}
            value={shown.name}
            onChange={(value) => change({ name: value })}
            maxLength={LONGEST_COMPETITION_NAME}
            autoComplete="off"
          />
        </Field>
        <VenueChoice label="Where it runs" place={shown} venues={venues} onChange={change} />
        <Field label="From" className="col-span-1!">
          <Input type="date" value={shown.starts_on} onChange={(starts_on) => change({ starts_on })} />
        </Field>
        <Field label="To" className="col-span-1!">
          <Input type="date" value={shown.ends_on} onChange={(ends_on) => change({ ends_on })} />
        </Field>
        <p className="-mt-2 text-pretty text-muted text-small">
          Both dates are included. A game started after midnight is dated the next day, so a competition ending on a
          Saturday doesn't include games started after midnight that night.
        </p>
        <Field label="What is awarded" className="col-span-1!">
          <Select value={shown.award_kind} options={AWARDS} onChange={(award_kind) => change({ award_kind })} />
        </Field>
        <Reserved shown={shown.award_kind !== 'points'} className="col-span-1!">
          <Field label="Prize">
            <Input
              value={shown.prize_description}
              onChange={(prize_description) => change({ prize_description })}
              maxLength={LONGEST_PRIZE}
              placeholder="e.g. $100 bar tab"
              autoComplete="off"
            />
          </Field>
        </Reserved>
      </div>
    </FormDialog>
  );
};
