/*
 * Lets the host create or edit a badge in a dialog that is open while the parent holds a draft.
 * Fields report only what they change; BadgeEditor merges that into the whole draft and hands it
 * up, and closing hands up null. RuleFields shows the inputs that fit the chosen kind, metric and
 * period, while hidden values stay in the draft. Saving is left to the parent through onSave.
 */
import { useRef } from 'react';
import type { BadgeArt, CompetitionEntry } from '../../../lib/common/competitions/answers.ts';
import { LONGEST_BADGE_NAME, LONGEST_DESCRIPTION } from '../../../lib/common/competitions/badge.ts';
import type { Venue } from '../../../lib/common/venues/venue.ts';
import { Field, FormDialog, Input, NumberInput, Select, useLastValue } from '../../ui/index.ts';
import { ArtChoice } from './art-choice.tsx';
import { type BadgeDraft, newBadge } from './badge-draft.ts';
import { badgePicture } from './badge-picture.tsx';
import { KINDS, METRICS, PERIODS, WIN_FILTERS } from './badge-texts.ts';
import { PushFields } from './push-fields.tsx';
import { VenueChoice } from './venue-choice.tsx';

interface Editing {
  badge: BadgeDraft;
  /**
   * Takes only the changed fields; the merge into the draft happens once, in BadgeEditor.
   */
  onChange: (changes: Partial<BadgeDraft>) => void;
}

const CompetitionChoice = ({
  badge: { competition_id },
  competitions,
  onChange,
}: Editing & { competitions: readonly CompetitionEntry[] }) => {
  // A badge may point to a competition that is no longer listed. It then gets an option of its
  // own, because a select whose value matches no option could not show the true state. An empty id
  // counts as known, since "Choose…" stands for it.
  const known = !competition_id || competitions.some(({ id }) => id === competition_id);
  return (
    <Field label="Competition">
      <Select
        value={competition_id}
        options={[
          { value: '', label: 'Choose…' },
          ...competitions.map(({ id, name }) => ({ value: id, label: name })),
          ...(known ? [] : [{ value: competition_id, label: 'Deleted competition' }]),
        ]}
        onChange={(id) => onChange({ competition_id: id })}
      />
    </Field>
  );
};

/** What has to be done for the badge. */
const RuleFields = ({
  badge,
  venues,
  competitions,
  onChange,
}: Editing & { venues: readonly Venue[]; competitions: readonly CompetitionEntry[] }) => {
  // These three decide which fields appear. Switching only unmounts a field: choose wins, pick a
  // filter, go to points and back to wins, and the filter is still set.
  const { rule_type, metric, window_kind } = badge;
  // The rank and threshold fields stand in the same place, so their differing keys make React
  // mount a fresh input instead of reusing one, with whatever state it holds, for the other
  // number. The warning about points is advice only: nothing here stops a save.
  return (
    <div className="flex flex-col gap-4">
      <Field label="Kind">
        <Select value={rule_type} options={KINDS} onChange={(kind) => onChange({ rule_type: kind })} />
      </Field>
      <div className="grid grid-cols-[1fr_8rem] gap-4">
        <Field label="Counts">
          <Select value={metric} options={METRICS} onChange={(counted) => onChange({ metric: counted })} />
        </Field>
        {rule_type === 'rank' ? (
          <Field key="rank" label="Top how many">
            <NumberInput
              min={1}
              bounds="steps"
              value={badge.rank_limit}
              onChange={(rank_limit) => onChange({ rank_limit })}
            />
          </Field>
        ) : (
          <Field key="threshold" label="Reach">
            <NumberInput
              min={1}
              bounds="steps"
              value={badge.threshold}
              onChange={(threshold) => onChange({ threshold })}
            />
          </Field>
        )}
      </div>
      {metric === 'wins' && (
        <Field label="Which wins">
          <Select
            value={badge.pattern_filter}
            options={WIN_FILTERS}
            onChange={(pattern_filter) => onChange({ pattern_filter })}
          />
        </Field>
      )}
      <VenueChoice label="Where" place={badge} venues={venues} onChange={onChange} />
      <Field label="Over what period">
        <Select value={window_kind} options={PERIODS} onChange={(period) => onChange({ window_kind: period })} />
      </Field>
      {window_kind === 'rolling_days' && (
        <Field label="Days">
          <NumberInput
            min={1}
            bounds="steps"
            value={badge.window_days}
            onChange={(window_days) => onChange({ window_days })}
          />
        </Field>
      )}
      {window_kind === 'competition' && (
        <CompetitionChoice badge={badge} competitions={competitions} onChange={onChange} />
      )}
      {metric === 'points' && window_kind !== 'competition' && (
        <p role="status" className="text-pretty text-small text-warning-ink">
          Points only exist inside a competition, so choose “One competition” above.
        </p>
      )}
    </div>
  );
};

/** Open exactly while there is a draft. */
export const BadgeEditor = ({
  draft,
  art,
  venues,
  competitions,
  onChange,
  onSave,
}: {
  /**
   * Null means closed; the parent opens the dialog by setting a draft.
   */
  draft: BadgeDraft | null;
  art: BadgeArt;
  venues: readonly Venue[];
  competitions: readonly CompetitionEntry[];
  /**
   * Gets the complete draft after a change, or null when the dialog is closed.
   */
  onChange: (draft: BadgeDraft | null) => void;
  onSave: () => void;
}) => {
  // Passed to the form as focusFirst, so that typing can start with the name.
  const name = useRef<HTMLInputElement>(null);
  // The fields are rendered from a badge even while draft is null, as during closing; newBadge
  // covers the case where there has been no draft yet.
  const badge = useLastValue(draft) ?? newBadge;
  // Later keys win, so the change replaces just its own fields; id and hidden values are carried
  // along.
  const change = (changes: Partial<BadgeDraft>) => onChange({ ...badge, ...changes });

  // The component goes into a capitalised variable because JSX reads a lowercase tag as a plain
  // HTML element. An icon name without a picture is drawn as Award.
  const pictures = art.icons.map((icon) => {
    const Picture = badgePicture(icon);
    return { value: icon, name: icon, picture: <Picture aria-hidden className="size-5" /> };
  });
  // Colours are kept as hex digits without the leading #, which is added only for the style; the
  // bare digits are what the draft stores.
  const colours = art.colours.map((colour) => ({
    value: colour.hex,
    name: colour.name,
    picture: <span className="size-6 rounded-full" style={{ backgroundColor: `#${colour.hex}` }} />,
  }));

  // The id alone tells editing from creating: null gives "New Badge" and "Create", a set id gives
  // "Edit Badge" and "Save Changes".
  return (
    <FormDialog
      open={draft !== null}
      onClose={() => onChange(null)}
      onSubmit={onSave}
      size="large"
      title={badge.id ? 'Edit Badge' : 'New Badge'}
      submit={badge.id ? 'Save Changes' : 'Create'}
      focusFirst={name}
    >
      <div className="grid h-[min(30rem,var(--dialog-room))] grid-cols-2 content-start gap-x-8 gap-y-5">
        <div className="flex flex-col gap-4">
          <Field label="Name">
            <Input
              ref={name}
              value={badge.name}
              onChange={(value) => change({ name: value })}
              maxLength={LONGEST_BADGE_NAME}
              placeholder="e.g. Royal Regular"
              autoComplete="off"
            />
          </Field>
          <Field label="Description">
            <Input
              value={badge.description}
              onChange={(description) => change({ description })}
              maxLength={LONGEST_DESCRIPTION}
              placeholder="What a player sees"
              autoComplete="off"
            />
          </Field>
          <ArtChoice label="Icon" value={badge.icon} choices={pictures} onChange={(icon) => change({ icon })} />
          <ArtChoice label="Colour" value={badge.colour} choices={colours} onChange={(colour) => change({ colour })} />
        </div>
        <RuleFields badge={badge} venues={venues} competitions={competitions} onChange={change} />
        <div className="col-span-2 border-line border-t pt-5 pb-5">
          <PushFields badge={badge} onChange={change} />
        </div>
      </div>
    </FormDialog>
  );
};
