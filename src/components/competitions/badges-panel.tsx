/*
 * Lists the badges and lets the host add, edit or delete one. A draft held here feeds the editor,
 * and saving turns it into input for coreAPI. After a save or a delete that was not refused, the
 * list is read anew through the reload handed in. Saving then also runs an award round, so that a
 * new or changed badge can go to players whose past games already earn it.
 */
import { Award, BellRing } from 'lucide-react';
import { useState } from 'react';
import type { BadgeEntry } from '../../../lib/common/competitions/answers.ts';
import type { Venue } from '../../../lib/common/venues/venue.ts';
import { Badge, Entry, EntryList, refused, toast, useOneAtATime } from '../../ui/index.ts';
import { type BadgeDraft, badgeDraft, badgeInput, newBadge } from './badge-draft.ts';
import { BadgeEditor } from './badge-editor.tsx';
import { BadgePicture } from './badge-picture.tsx';
import { badgeSummary } from './badge-texts.ts';
import { ListState, Panel } from './panel.tsx';
import type { Promotions } from './use-promotions.ts';

/**
 * The flag is a number, so it is compared with 1: a bare 0 before && would be drawn as a "0"
 * beside the count.
 */
const Earned = ({ badge }: { badge: BadgeEntry }) => (
  <span className="flex items-center gap-2 px-2 text-muted text-small tabular-nums">
    {badge.push_enabled === 1 && (
      <span title="Sends a push notification when earned">
        <BellRing aria-label="Sends a push notification when earned" className="size-4" />
      </span>
    )}
    {badge.awarded_count} earned
  </span>
);

export const BadgesPanel = ({
  venues,
  promotions: { value, failure, reload },
}: {
  venues: readonly Venue[];
  /**
   * The competitions panel gets the same object, so a reload from either panel renews both lists.
   * That is how a competition just created can be picked in the badge editor.
   */
  promotions: Promotions;
}) => {
  const [draft, setDraft] = useState<BadgeDraft | null>(null);
  // Until the first reading is in, empty lists stand in so that the editor has something to work
  // with. ListState looks at value itself, so a list not yet read is not taken for an empty one.
  const { badges, competitions, art } = value ?? { badges: [], competitions: [], art: { icons: [], colours: [] } };

  const save = useOneAtATime(async () => {
    if (!draft) return;
    // A draft with an id changes a stored badge; one without an id adds a new badge.
    const { id } = draft;
    const badge = badgeInput(draft);
    const saving = id ? coreAPI.badges.update({ id, ...badge }) : coreAPI.badges.add(badge);
    // After a refusal the draft stays set, so the host's input is not lost.
    if (await refused('Could not save badge', saving)) return;
    setDraft(null);
    await reload();
    // Comes after the save, since the round has to work with the badge as stored. With 3 awarded
    // the toast adds "3 awarded straight away."; with 0 the description is false.
    const { awarded } = await coreAPI.badges.award();
    toast({
      title: id ? 'Badge updated' : 'Badge created',
      description: awarded > 0 && `${awarded} awarded straight away.`,
    });
  });

  // The name comes from the entry that was clicked, so the toast can still give it once the badge
  // is gone from the list.
  const remove = async ({ id, name }: BadgeEntry) => {
    if (await refused('Could not delete', coreAPI.badges.delete(id))) return;
    await reload();
    toast({ title: `${name} deleted` });
  };

  return (
    <Panel
      title="Badges"
      description="Milestones and standings your players collect, in your own wording."
      note={
        <>
          A <strong>milestone</strong> badge is earned once and kept forever. A <strong>leaderboard</strong> badge is a
          position someone holds right now, so it passes to whoever overtakes them — nobody is ever told a badge was
          taken away.
        </>
      }
      add="New Badge"
      onAdd={() => setDraft(newBadge)}
    >
      {badges.length ? (
        <EntryList label="Badges" wide>
          {badges.map((badge) => (
            <Entry
              key={badge.id}
              picture={<BadgePicture icon={badge.icon} colour={badge.colour} />}
              name={badge.name}
              tags={<Badge>{badge.rule_type === 'rank' ? 'leaderboard' : 'milestone'}</Badge>}
              actions={badge.rule_type !== 'rank' && <Earned badge={badge} />}
              onEdit={() => setDraft(badgeDraft(badge, venues))}
              onDelete={() => remove(badge)}
            >
              {badgeSummary(badge, venues)}
            </Entry>
          ))}
        </EntryList>
      ) : (
        <ListState icon={Award} empty="No badges yet." failure={failure} reading={!value} onRetry={reload} />
      )}
      <BadgeEditor
        draft={draft}
        art={art}
        venues={venues}
        competitions={competitions}
        onChange={setDraft}
        onSave={save}
      />
    </Panel>
  );
};
