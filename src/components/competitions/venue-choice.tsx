/*
 * Maps a scope and venue id onto the single value of a select, and maps the option that was picked
 * back into the partial place handed to onChange.
 */
import type { Venue } from '../../../lib/common/venues/venue.ts';
import { venueLabel } from '../../../lib/common/venues/venue-texts.ts';
import { Field, Select } from '../../ui/index.ts';

interface Place {
  scope: 'venue' | 'all_venues';
  venue_id: string | null;
}

/** All venues, or one of them. One that was deleted since stays chosen until the host picks another. */
export const VenueChoice = ({
  label,
  place: { scope, venue_id },
  venues,
  onChange,
}: {
  label: string;
  place: Place;
  venues: readonly Venue[];
  onChange: (place: Partial<Place>) => void;
}) => {
  // Going back to all venues passes on the scope without a venue_id, so an old id may stay in the
  // place; it counts here only while the scope is 'venue'.
  const value = scope === 'venue' ? (venue_id ?? '') : '';
  const known = !value || venues.some(({ id }) => id === value);
  return (
    <Field label={label}>
      <Select
        value={value}
        options={[
          { value: '', label: 'All venues' },
          ...venues.map((venue) => ({ value: venue.id, label: venueLabel(venue, venues) })),
          ...(known ? [] : [{ value, label: 'Deleted venue' }]),
        ]}
        onChange={(id) => onChange(id ? { scope: 'venue', venue_id: id } : { scope: 'all_venues' })}
      />
    </Field>
  );
};
