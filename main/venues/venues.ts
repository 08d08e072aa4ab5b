import { randomUUID } from 'node:crypto';
import type { Failed } from '../../lib/common/answers.ts';
import { errorMessage } from '../../lib/common/error-message.ts';
import type { VenueAdded, VenueChanged } from '../../lib/common/venues/answers.ts';
import { type Venue, type VenueInput, validateVenue } from '../../lib/common/venues/venue.ts';
import { generateVenueCode } from '../../lib/players/venue-code.ts';
import { insertRow, rows, run, transaction, updateRow } from '../database/index.ts';

/** In the order of the week. */
export const listVenues = () => rows<Venue>('SELECT * FROM venues ORDER BY day_of_week, start_time, name');

/** A code that no venue holds. */
const mintVenueCode = (): string =>
  generateVenueCode(
    new Set(rows<{ code: string }>(`SELECT code FROM venues WHERE code <> ''`).map(({ code }) => code)),
  );

/** Does the work, or answers why not in words for the host. */
export const orFailed = <Answer>(action: string, work: () => Answer): Answer | Failed => {
  try {
    return work();
  } catch (error) {
    console.error(`${action} error:`, error);
    return { success: false, error: errorMessage(error) };
  }
};

export const addVenue = (input: VenueInput): VenueAdded =>
  orFailed('Add venue', () => {
    const venue: Venue = { id: randomUUID(), ...validateVenue(input), code: mintVenueCode() };
    insertRow('venues', { ...venue });
    return { success: true, id: venue.id, code: venue.code as string };
  });

/** Deleted in another view meanwhile. */
const gone: Failed = { success: false, error: 'That venue no longer exists' };

/** Changes a venue but for its code, which a printed sign may show. */
export const updateVenue = (input: VenueInput & { id: string }): VenueChanged =>
  orFailed('Update venue', () => {
    const changed = updateRow('venues', input.id, { ...validateVenue(input) });
    return changed ? { success: true } : gone;
  });

/** Games and player records keep the name they copied. */
export const deleteVenue = (id: string): VenueChanged =>
  orFailed('Delete venue', () =>
    transaction(() => {
      if (!run('DELETE FROM venues WHERE id = ?', id)) return gone;
      run('UPDATE game_settings SET current_venue_id = NULL WHERE current_venue_id = ?', id);
      return { success: true };
    }),
  );
