/*
 * Lists the competitions and holds what is open on top of them: a draft for the editor, or an id
 * for the standings dialog. Saving and deleting go through coreAPI, and once not refused they
 * reload the data shared with the badges panel. The dialog gets just the id and reads the
 * competition's details itself.
 */
import { ListOrdered, Trophy } from 'lucide-react';
import { useState } from 'react';
import type { CompetitionEntry } from '../../../lib/common/competitions/answers.ts';
import { counted } from '../../../lib/common/counted.ts';
import type { Venue } from '../../../lib/common/venues/venue.ts';
import { Badge, Entry, EntryList, IconButton, refused, toast, useOneAtATime } from '../../ui/index.ts';
import { type CompetitionDraft, competitionDraft, newCompetition } from './competition-draft.ts';
import { CompetitionEditor } from './competition-editor.tsx';
import { ListState, Panel } from './panel.tsx';
import { StandingsDialog } from './standings-dialog.tsx';
import type { Promotions } from './use-promotions.ts';

/**
 * Looked up by id among the current venues, so a renamed venue shows its new name at once. An id
 * that is not among them reads "Deleted venue".
 */
const placeOf = ({ scope, venue_id }: CompetitionEntry, venues: readonly Venue[]) =>
  scope === 'all_venues' ? 'All venues' : (venues.find(({ id }) => id === venue_id)?.name ?? 'Deleted venue');

/**
 * Parts that are false, null or empty are filtered out, so no separator is left dangling. No
 * start, an end on 2026-12-31, 1 multiplier and a prize give "any time → 2026-12-31 · 1 bonus
 * night · $100 bar tab"; with neither dates nor extras it is "any time → ongoing".
 */
const summary = ({ starts_on, ends_on, multiplier_count, prize_description }: CompetitionEntry) =>
  [
    `${starts_on ?? 'any time'} → ${ends_on ?? 'ongoing'}`,
    multiplier_count > 0 && counted(multiplier_count, 'bonus night'),
    prize_description,
  ]
    .filter(Boolean)
    .join(' · ');

export const CompetitionsPanel = ({
  venues,
  promotions: { value, failure, reload },
}: {
  venues: readonly Venue[];
  promotions: Promotions;
}) => {
  // Null while the editor is closed.
  const [draft, setDraft] = useState<CompetitionDraft | null>(null);
  // Kept apart from the draft, as looking at standings does not edit the entry.
  const [openId, setOpenId] = useState<string | null>(null);

  const save = useOneAtATime(async () => {
    if (!draft) return;
    // The draft can carry a preselected venue even when the scope is all venues, so venue_id is
    // sent as null unless the scope is 'venue'. The id is split off because add takes the fields
    // without it.
    const { id, ...fields } = { ...draft, venue_id: draft.scope === 'venue' ? draft.venue_id : null };
    const saving = id ? coreAPI.competitions.update({ id, ...fields }) : coreAPI.competitions.add(fields);
    // Returning here keeps the draft, and with it the form and what was typed.
    if (await refused('Could not save', saving)) return;
    setDraft(null);
    // Awaited before the toast, so that the list has been read again by the time the message
    // appears.
    await reload();
    toast({ title: id ? 'Competition updated' : 'Competition created' });
  });

  // Name and id come from the clicked entry, as the list may no longer have it when the toast is
  // shown.
  const remove = async ({ id, name }: CompetitionEntry) => {
    if (await refused('Could not delete', coreAPI.competitions.delete(id))) return;
    await reload();
    toast({ title: `${name} deleted`, description: 'The games it scored are untouched.' });
  };

  return (
    <Panel
      title="Competitions"
      description="Run a promotion over a date range and score it from the games people actually played."
      note="The standings include games from every laptop signed in to your business, once each one has synced. Offline, they show this computer's games only."
      add="New Competition"
      onAdd={() => setDraft(newCompetition(venues))}
    >
      {value?.competitions.length ? (
        <EntryList label="Competitions" wide>
          {value.competitions.map((competition) => (
            <Entry
              key={competition.id}
              name={competition.name}
              tags={
                <>
                  <Badge className="min-w-0 shrink!">
                    <span className="truncate">{placeOf(competition, venues)}</span>
                  </Badge>
                  {competition.status !== 'active' && <Badge tone="warning">{competition.status}</Badge>}
                </>
              }
              actions={
                <IconButton
                  compact
                  icon={ListOrdered}
                  label="Standings and scoring"
                  of={competition.name}
                  onClick={() => setOpenId(competition.id)}
                />
              }
              onEdit={() => setDraft(competitionDraft(competition, venues))}
              onDelete={() => remove(competition)}
            >
              {summary(competition)}
            </Entry>
          ))}
        </EntryList>
      ) : (
        <ListState icon={Trophy} empty="No competitions yet." failure={failure} reading={!value} onRetry={reload} />
      )}
      <CompetitionEditor draft={draft} venues={venues} onChange={setDraft} onSave={save} />
      <StandingsDialog competitionId={openId} onClose={() => setOpenId(null)} />
    </Panel>
  );
};
