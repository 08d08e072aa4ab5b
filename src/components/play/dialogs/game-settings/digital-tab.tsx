/*
 * Draws the settings for games on phones: marking, cards, join requests and the look of the join
 * screen. Nothing is saved here. The controls read the shared `draft` and report each edit through
 * `change` as a small patch. The optional parts, `AutoAccept` among them, come and go with the
 * values in that draft, and a refused save comes back in through `refused`.
 */
import { CLIP_DEFAULT_SECONDS } from '../../../../../lib/common/game/clips.ts';
import { chosenFile } from '../../../../ui/chosen-file.ts';
import { Button, ColourInput, Field, Input, NumberInput } from '../../../../ui/index.ts';
import { NumberField, type RefusedField, SettingsHeading, Switch, type TabProps } from './setting-controls.tsx';
import { isOn, settledSongs } from './settings-draft.ts';

const AutoAccept = ({ draft, change }: TabProps) => {
  // Only "songs" picks the second choice; an unset or unknown value shows as the start of the
  // game.
  const untilSongs = draft.digital_auto_accept_until === 'songs';
  // The shared `name` makes the two radios one group, so the arrow keys move between them.
  const radio = (chosen: boolean, until: string) => ({
    type: 'radio',
    name: 'auto-accept-until',
    checked: chosen,
    onChange: () => change({ digital_auto_accept_until: until }),
    className:
      'size-6 shrink-0 appearance-none rounded-full border-2 border-edge bg-well checked:border-7 checked:border-accent checked:bg-on-accent',
  });
  // The song number goes into the draft as typed, with 0 for an empty field, and is settled only
  // on leaving: 1200 becomes 999 and 0 becomes 10. Settling at each key would put a 10 back as
  // soon as the host cleared the field. Stepping into the number also picks its radio, so a number
  // is never typed for a choice that isn't active.
  return (
    <div className="flex flex-col gap-3 pl-9">
      <label className="flex min-h-11 items-center gap-3">
        <input {...radio(!untilSongs, 'game_start')} />
        Until the game starts (the first song plays)
      </label>
      <div className="flex items-center gap-3">
        <label className="flex min-h-11 items-center gap-3">
          <input {...radio(untilSongs, 'songs')} />
          Until song number
        </label>
        <span className="w-24">
          <NumberInput
            aria-label="Song number"
            value={draft.digital_auto_accept_songs ?? 10}
            min={1}
            max={999}
            bounds="steps"
            onFocus={() => change({ digital_auto_accept_until: 'songs' })}
            onChange={(songs) => change({ digital_auto_accept_songs: songs ?? 0 })}
            onLeave={() => change({ digital_auto_accept_songs: settledSongs(draft.digital_auto_accept_songs) })}
          />
        </span>
        is played
      </div>
      <p className="text-muted text-small">
        After that, players wait for you to approve or deny them in the Join Requests window.
      </p>
    </div>
  );
};

/**
 * Shown while a colour is missing or empty, and written without "#", the form in which the colour
 * input gets its value.
 */
const COLOURS = [
  { column: 'background_color', label: 'Background', unset: '000000' },
  { column: 'playlist_color', label: 'Playlist', unset: 'ffffff' },
  { column: 'text_color', label: 'Text', unset: 'ffffff' },
] as const;

/**
 * Colours lose their "#" on the way to the input and always get one on the way back, so after an
 * edit the draft holds "#ff0000" even if "ff0000" was stored.
 */
const JoinScreen = ({ draft, change }: TabProps) => (
  <>
    <SettingsHeading>Join Screen</SettingsHeading>
    <div className="grid grid-cols-3 gap-4">
      {COLOURS.map(({ column, label, unset }) => (
        <Field key={column} label={label}>
          <ColourInput
            // Stored with or without "#".
            value={(draft[column] || unset).replace('#', '')}
            onChange={(colour) => change({ [column]: `#${colour}` })}
          />
        </Field>
      ))}
    </div>
    <div className="flex items-end gap-3">
      <Field label="Logo image" className="flex-1">
        <Input value={draft.logo_image ?? ''} onChange={() => {}} readOnly placeholder="No logo selected" />
      </Field>
      <Button
        onClick={async () => {
          const logo_image = await chosenFile(() => coreAPI.dialogs.selectImage());
          // Without a chosen file the present logo stays. Removing it is left to the Clear button,
          // which sets null.
          if (logo_image) change({ logo_image });
        }}
      >
        Select Logo
      </Button>
      <Button disabled={!draft.logo_image} onClick={() => change({ logo_image: null })}>
        Clear
      </Button>
    </div>
  </>
);

/** How a game on phones goes. */
export const DigitalTab = ({ draft, change, refused }: TabProps & { refused: RefusedField | null }) => {
  // Bundles what the controls share, so that `refused` isn't spread into them; only the delay
  // field looks at it.
  const tab = { draft, change };
  // Warns ahead of the save about the rule that ties the delay to the clip. With clips off this is
  // false and no hint shows. An empty or unreadable clip length counts as 0 and so gives way to
  // the default; 15 reads as "the 15-second clip".
  const clipNote =
    isOn(draft.clip_mode_enabled) &&
    `Clip mode is on (General): the delay must stay shorter than the ${Number(draft.clip_seconds) || CLIP_DEFAULT_SECONDS}-second clip.`;
  // The delay shows an error only if the refusal names its own field; one about the clip length
  // isn't repeated here. The gold-frame switch appears for the "relay" transport only and counts
  // as on until it is set. Hiding it or the auto-accept choices changes nothing in the draft, so
  // their values are still there when they return.
  return (
    <>
      <Switch {...tab} column="digital_auto_mark" label="Auto-mark player cards" />
      <NumberField
        {...tab}
        column="digital_auto_mark_delay_seconds"
        unset={0}
        label="Auto-mark delay (seconds)"
        error={refused?.field === 'digital_auto_mark_delay_seconds' ? refused.error : undefined}
        hint={clipNote}
      />
      <div className="grid grid-cols-2 gap-4">
        <NumberField {...tab} column="digital_game_max_cards" unset={2} min={1} max={10} label="Max cards per player" />
        <NumberField
          {...tab}
          column="digital_game_default_cards"
          unset={2}
          min={1}
          max={10}
          label="Default cards per player"
        />
      </div>
      {draft.digital_transport === 'relay' && (
        <Switch
          {...tab}
          column="digital_show_next_required"
          unset={1}
          label="Show players the square they need next (gold frame)"
        />
      )}
      <Switch {...tab} column="show_bingo_alert" label="Show bingo alert on broadcast" />
      <Switch {...tab} column="digital_auto_accept" label="Auto-accept join requests" />
      {isOn(draft.digital_auto_accept) && <AutoAccept {...tab} />}
      <Field label="Review link (shown to players after game)">
        <Input value={draft.review_link ?? ''} onChange={(review_link) => change({ review_link })} spellCheck={false} />
      </Field>
      <JoinScreen {...tab} />
    </>
  );
};
