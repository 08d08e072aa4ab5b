/** Tonight's venue: the clock picks it on the first visit, and after that the host's word stands until another night begins. */

import { isWithinVenueSlot } from '../../../../lib/common/venues/gig-date.ts';
import type { Venue } from '../../../../lib/common/venues/venue.ts';
import { playStore } from '../play-store.ts';

/** Counts the choices: one that was overtaken while it read the settings changes nothing. */
let choices = 0;
/** A venue, or none, was settled on since the page was loaded. */
let chosenOnce = false;
let writing = 0;

export const tonightsVenueId = (
  venues: readonly Venue[],
  { stored, chosenOnce, now }: { stored: string; chosenOnce: boolean; now: string },
): string => {
  const running = venues.filter((venue) => isWithinVenueSlot(now, venue));
  // Two venues may share a night.
  const kept = (running.length || !chosenOnce ? running : venues).find(({ id }) => id === stored);
  return (kept ?? running[0])?.id ?? '';
};

const store = async (venueId: string) => {
  writing += 1;
  try {
    await coreAPI.settings.updateGame({ current_venue_id: venueId || null });
  } finally {
    writing -= 1;
  }
};

/** Picks the venue for the host; `asStored` takes back what the night had before a restart. */
export const pickVenue = async (venues: readonly Venue[], { asStored = false } = {}) => {
  choices += 1;
  const choice = choices;
  const stored = (await coreAPI.settings.getGame()).current_venue_id ?? '';
  if (choice !== choices) return;
  if (asStored) {
    playStore.setState({ selectedVenueId: venues.some(({ id }) => id === stored) ? stored : '' });
    return;
  }
  const picked = tonightsVenueId(venues, { stored, chosenOnce, now: new Date().toISOString() });
  chosenOnce = true;
  playStore.setState({ selectedVenueId: picked });
  if (picked !== stored) await store(picked);
};

export const chooseVenue = async (selectedVenueId: string) => {
  choices += 1;
  chosenOnce = true;
  playStore.setState({ selectedVenueId });
  await store(selectedVenueId);
};

/** Another window may have stored another venue. */
export const followStoredVenue = () => {
  const { settings, venues, selectedVenueId } = playStore.getState();
  const stored = settings?.current_venue_id ?? '';
  const isKnown = !stored || venues.some(({ id }) => id === stored);
  if (settings && !writing && isKnown && stored !== selectedVenueId) playStore.setState({ selectedVenueId: stored });
};
