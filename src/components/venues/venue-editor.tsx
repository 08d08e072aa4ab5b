/*
 * Edits a venue's name and weekday in a dialog and notes which other venues share the night. It
 * keeps no copy of the draft: each change sends a whole new draft to the parent, which hands it
 * back as a prop, and null closes the dialog. Checking and saving are left to onSave.
 */
import { useRef } from 'react';
import { venueNightsOverlap } from '../../../lib/common/venues/overlap.ts';
import type { Venue } from '../../../lib/common/venues/venue.ts';
import { WEEKDAY_NAMES, weekdayName } from '../../../lib/common/venues/venue-texts.ts';
import { Field, FormDialog, Input, Select, useLastValue } from '../../ui/index.ts';
import { newVenue, type VenueDraft } from './venue-draft.ts';

/**
 * Only informs and never blocks saving. A venue is not compared with itself; a new draft has a
 * null id, so it is held against the whole list.
 */
const sameNight = (draft: VenueDraft, venues: readonly Venue[]): string => {
  const names = venues
    .filter((venue) => venue.id !== draft.id && venueNightsOverlap(draft, venue))
    .map(({ name }) => name);
  if (!names.length) return '';
  return `Same night as ${names.join(', ')}. That's fine: each game records the venue you choose on Play Game. Only games from before venues were recorded can't be told apart, so Backfill History leaves those without a venue.`;
};

/** Open exactly while there is a draft. */
export const VenueEditor = ({
  draft,
  venues,
  locale,
  onChange,
  onSave,
}: {
  draft: VenueDraft | null;
  venues: readonly Venue[];
  locale: string | undefined;
  /**
   * Receives the complete draft, not a patch. The id, times and dates have no field here and
   * survive only because every change spreads shown.
   */
  onChange: (draft: VenueDraft | null) => void;
  onSave: () => void;
}) => {
  const name = useRef<HTMLInputElement>(null);
  // The form is built even when draft is null, so newVenue stands in until there has been a draft.
  const shown = useLastValue(draft) ?? newVenue;
  return (
    <FormDialog
      open={draft !== null}
      onClose={() => onChange(null)}
      onSubmit={onSave}
      title={shown.id ? 'Edit Venue' : 'Add Venue'}
      submit={shown.id ? 'Save Changes' : 'Add Venue'}
      focusFirst={name}
    >
      <div className="flex flex-col gap-5">
        <Field label="Venue name">
          <Input
            ref={name}
            value={shown.name}
            onChange={(value) => onChange({ ...shown, name: value })}
            autoComplete="off"
          />
        </Field>
        <Field label="Day of the week">
          <Select
            value={String(shown.day_of_week)}
            options={WEEKDAY_NAMES.map((_, day) => ({ value: String(day), label: weekdayName(day, locale) }))}
            onChange={(day) => onChange({ ...shown, day_of_week: Number(day) })}
          />
        </Field>
        {/* As high as the note with a name or two, so that the buttons stay where they are. */}
        <p role="status" className="min-h-20 text-pretty text-muted text-small">
          {sameNight(shown, venues)}
        </p>
      </div>
    </FormDialog>
  );
};
