/*
 * Shows the phone theme on a sample card or on a card from one of the host's playlists, with
 * selects for size, songs and stage. The selects hold their state here and choose what the card
 * draws; the theme comes in from the editor, unsaved changes included. Two hooks ask the core in
 * the background, one for a card of the chosen playlist and one for legibility warnings. Both drop
 * answers that come too late, and the sample stands in until a fitting card has arrived.
 */
import { useEffect, useState } from 'react';
import type { GridType, PhoneCardPreview as OwnCard } from '../../../../lib/common/themes/answers.ts';
import type { DigitalHalf } from '../../../../lib/vendor/card-theme/index.ts';
import { Field, Select } from '../../../ui/index.ts';
import { PhoneCardPreview } from './phone-card-preview.tsx';
import { PREVIEW_GRID_TYPES, type Stage, sampleCard } from './square-state.ts';
import type { PhoneEditor } from './use-phone-editor.ts';
import { WholePhone } from './whole-phone.tsx';

const STAGES: readonly { value: Stage; label: string }[] = [
  { value: 'play', label: 'During play' },
  { value: 'next', label: 'One to go' },
  { value: 'win', label: 'A winning line' },
  { value: 'doubles', label: 'Show Doubles' },
  { value: 'message', label: 'A message' },
];

const CHECK_AFTER_MS = 200;

/** What would be hard to read, asked once the host pauses. */
const useLegibility = (theme: DigitalHalf): readonly string[] => {
  // The last warnings stay until newer ones arrive, so the list does not blink empty while a
  // colour is being dragged. A failed check leaves them as they are.
  const [checks, setChecks] = useState<readonly string[]>([]);
  useEffect(() => {
    let wanted = true;
    const pause = setTimeout(
      () =>
        coreAPI.themes.checkDigital(theme).then(
          (found) => wanted && Array.isArray(found) && setChecks(found),
          () => {},
        ),
      CHECK_AFTER_MS,
    );
    // Runs before the next theme is checked and when the preview goes away: it stops a check still
    // waiting and mutes one already sent.
    return () => {
      wanted = false;
      clearTimeout(pause);
    };
  }, [theme]);
  return checks;
};

const useOwnCard = (playlistId: string): OwnCard | null => {
  // The card is stored with the id it was asked for, so that it can be told whether it still
  // belongs to the present choice.
  const [own, setOwn] = useState<{ playlistId: string; preview: OwnCard | null } | null>(null);
  useEffect(() => {
    // An empty id means sample songs, and nothing is asked.
    if (!playlistId) return;
    let wanted = true;
    coreAPI.themes.previewPhoneCard(playlistId).then(
      (preview) => wanted && setOwn({ playlistId, preview }),
      () => {},
    );
    return () => {
      wanted = false;
    };
  }, [playlistId]);
  // After a change from playlist A to B, the card of A is still held but its id no longer matches,
  // so null is returned until B answers.
  return own?.playlistId === playlistId ? own.preview : null;
};

export const PhonePreview = ({ theme, editor }: { theme: DigitalHalf; editor: PhoneEditor }) => {
  const [gridType, setGridType] = useState<GridType>('5x5-free');
  const [playlistId, setPlaylistId] = useState('');
  const [stage, setStage] = useState<Stage>('play');
  const choices = editor.playlists.filter((playlist) => playlist.gridType === gridType);
  // Looked up among playlists of the chosen size only. After a change of size an unsuitable
  // playlist is simply not found, and the sample songs return.
  const playlist = choices.find(({ id }) => id === playlistId);
  const own = useOwnCard(playlist?.id ?? '');
  const checks = useLegibility(theme);
  const sample = sampleCard(gridType);
  // An own card is used only if it has as many rows as the sample: one of four rows is passed over
  // for a sample of five. The heading follows the same test, so a playlist's name does not appear
  // over sample songs.
  const ownCard = own?.card.length === sample.length ? own.card : null;
  return (
    // Strictly contained, with room for the focus ring: what a slider changes on the card is laid out and painted here alone.
    <section aria-label="Preview" className="-m-1 flex min-h-0 flex-col gap-3 contain-strict p-1">
      <div className="grid grid-cols-2 gap-2">
        <Field label="Card size" className="col-span-2">
          <Select
            className="text-small"
            value={gridType}
            options={PREVIEW_GRID_TYPES.map(({ id, label }) => ({ value: id as GridType, label }))}
            onChange={setGridType}
          />
        </Field>
        <Field label="Songs">
          <Select
            className="text-small"
            value={playlist?.id ?? ''}
            options={[
              { value: '', label: 'Sample songs' },
              ...choices
                .toSorted((a, b) => a.name.localeCompare(b.name))
                .map(({ id, name }) => ({ value: id, label: name })),
            ]}
            onChange={setPlaylistId}
          />
        </Field>
        <Field label="Show">
          <Select className="text-small" value={stage} options={STAGES} onChange={setStage} />
        </Field>
      </div>
      <WholePhone>
        <PhoneCardPreview
          theme={theme}
          picture={editor.shownPicture('page')}
          cardPicture={editor.shownPicture('card')}
          logo={editor.shownPicture('logo')}
          cardLogo={editor.cardLogo}
          card={ownCard ?? sample}
          stage={stage}
          heading={ownCard && playlist ? playlist.name : 'Friday Night Hits'}
        />
      </WholePhone>
      <ul
        role="status"
        className="flex max-h-15 shrink-0 flex-col gap-1 overflow-y-auto text-small text-warning-ink empty:hidden"
      >
        {checks.map((check) => (
          <li key={check}>{check}</li>
        ))}
      </ul>
    </section>
  );
};
