/*
 * Shows the venue list and runs its adding, editing, deleting and backfill. The list comes from
 * the core and is read again after each answered save or delete, never patched by hand. One draft
 * state drives the editor: newVenue or draftOf opens it, typing replaces it, and null closes it.
 */
import { Building2, Plus } from 'lucide-react';
import { useEffect, useState } from 'react';
import { errorMessage } from '../../../lib/common/error-message.ts';
import type { Venue } from '../../../lib/common/venues/venue.ts';
import { venueDateRangeText, venueEnded, weekdayName } from '../../../lib/common/venues/venue-texts.ts';
import {
  Badge,
  Button,
  EmptyState,
  Entry,
  EntryList,
  FailedState,
  Screen,
  Skeleton,
  toast,
  useOneAtATime,
  useReading,
} from '../../ui/index.ts';
import { PromotionsPanels } from '../competitions/promotions-panels.tsx';
import { BackfillHistory } from './backfill-history.tsx';
import { draftFault, draftOf, newVenue, type VenueDraft } from './venue-draft.ts';
import { VenueEditor } from './venue-editor.tsx';

/**
 * A missing list counts as no venues, so undefined is left to mean "not read yet" below.
 */
const readVenues = async () => (await coreAPI.venues.list()) ?? [];

export const VenuesScreen = () => {
  const { value: venues, failure, reload } = useReading(readVenues);
  const [locale, setLocale] = useState<string>();
  // False until the core says otherwise, so the panels stay hidden while waiting and after a
  // failed call.
  const [passesOn, setPassesOn] = useState(false);
  const [draft, setDraft] = useState<VenueDraft | null>(null);

  useEffect(() => {
    // Without an answer the names of days stay English.
    coreAPI.system.getSystemLocale().then((tag) => setLocale(tag || undefined), console.error);
    coreAPI.players.isEnabled().then(setPassesOn, console.error);
  }, []);

  const save = useOneAtATime(async () => {
    // Save may be called when the editor has no draft; there is then nothing to send.
    if (!draft) return;
    const fault = draftFault(draft);
    // A faulty draft never reaches the core, and the editor stays open for correction. The void
    // makes the early return give undefined.
    if (fault) return void toast({ title: fault, variant: 'destructive' });
    // The name is trimmed only in what is sent, not in the draft. The id is split off because it
    // chooses the call: null adds a venue, anything else updates that one.
    const { id, ...fields } = { ...draft, name: draft.name.trim() };
    try {
      const answer = await (id ? coreAPI.venues.update({ id, ...fields }) : coreAPI.venues.add(fields));
      // Closes the editor on success only, so after a refusal the typed values are still there for
      // another try.
      if (answer.success) setDraft(null);
      // Reads again after a refusal too, since the reason may be that the list shown is out of
      // date, as with a venue that no longer exists.
      await reload();
      if (answer.success) toast({ title: id ? 'Venue updated' : 'Venue added' });
      else toast({ title: 'Could not save venue', description: answer.error, variant: 'destructive' });
    } catch (error) {
      toast({ title: 'Could not save venue', description: errorMessage(error), variant: 'destructive' });
    }
  });

  const remove = async ({ id }: Venue) => {
    try {
      const answer = await coreAPI.venues.delete(id);
      // As in save, the list is refreshed before the outcome is told, whether or not the venue was
      // deleted.
      await reload();
      if (answer.success) toast({ title: 'Venue deleted' });
      else toast({ title: 'Could not delete venue', description: answer.error, variant: 'destructive' });
    } catch (error) {
      toast({ title: 'Could not delete venue', description: errorMessage(error), variant: 'destructive' });
    }
  };

  // The order of the checks matters: a failed read is shown first, then a missing value as
  // loading, and only a list that was read can count as empty.
  const list = () => {
    if (failure) return <FailedState title="The venues could not be read" message={failure} onRetry={reload} />;
    if (!venues) return <Skeleton className="h-36" />;
    if (!venues.length) {
      return (
        <EmptyState
          icon={Building2}
          title="No venues yet. Add each place you run a regular gig, and the night it is on."
        />
      );
    }
    // An empty date text is filtered out, so a venue without dates shows just its weekday and no
    // stray separator. With both it reads like "Freitag · from 1. Feb. 2025".
    return (
      <EntryList label="Venues">
        {venues.map((venue) => (
          <Entry
            key={venue.id}
            name={venue.name}
            tags={venueEnded(venue) && <Badge>Past</Badge>}
            onEdit={() => setDraft(draftOf(venue))}
            onDelete={() => remove(venue)}
          >
            {[weekdayName(venue.day_of_week, locale), venueDateRangeText(venue, locale)].filter(Boolean).join(' · ')}
          </Entry>
        ))}
      </EntryList>
    );
  };

  // Backfill stays disabled while the venues are loading or when there are none, as games could
  // match nothing.
  return (
    <Screen
      wide
      title="Venues"
      description="Your recurring gigs — used to filter game history"
      actions={
        <>
          <BackfillHistory disabled={!venues?.length} />
          <Button look="main" icon={Plus} onClick={() => setDraft(newVenue)}>
            Add Venue
          </Button>
        </>
      }
    >
      {list()}
      {passesOn && venues && <PromotionsPanels venues={venues} />}
      <VenueEditor draft={draft} venues={venues ?? []} locale={locale} onChange={setDraft} onSave={save} />
    </Screen>
  );
};
