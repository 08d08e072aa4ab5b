/*
 * Draws the settings for what is laid over the song on the venue screen, mostly as rows that pair
 * a switch with its place or manner. All of it reads the shared `draft` and sends patches through
 * `change`; no state is kept here. The two text edges depend on each other, so they go through
 * `edgeOf` and `chooseEdge` instead of reading and setting their columns directly.
 */
import { ARTIST_TITLE_KEY, GAME_NAME_KEY } from '../../../../../lib/common/game/text-edges.ts';
import { NumberInput, Select } from '../../../../ui/index.ts';
import { Choice, SettingRow, Switch, type TabProps } from './setting-controls.tsx';
import { chooseEdge, edgeOf } from './settings-draft.ts';

/**
 * Two edges for two texts: choosing one can force the other text to move.
 */
const EDGES = ['top', 'bottom'] as const;
/**
 * These strings are themselves the stored values, so rewording one would leave settings saved
 * earlier without a match.
 */
const CORNERS = ['top left', 'top right', 'bottom left', 'bottom right'];
const DIRECTIONS = ['bottom to top', 'top to bottom'];
/**
 * The values stay in lower case because the stored one is lowered before it is compared: "Artist -
 * Title" finds the third entry.
 */
const FORMATS = [
  { value: 'title only', label: 'Title only' },
  { value: 'artist only', label: 'Artist only' },
  { value: 'artist - title', label: 'Artist - Title' },
];

/** What the room reads over the song. */
export const DisplayTab = ({ draft, change }: TabProps) => {
  // Passes the whole draft on, as the patch may hold both columns. With the name at the top,
  // choosing the top for artist and title also sends the name to the bottom.
  const edge = (column: typeof GAME_NAME_KEY | typeof ARTIST_TITLE_KEY, label: string) => (
    <Choice
      label={label}
      value={edgeOf(draft, column)}
      values={EDGES}
      onChange={(chosen) => change(chooseEdge(draft, column, chosen))}
    />
  );
  // The places and the delay can be set while their switch is off, so a host can prepare them
  // first. An unset delay shows as 8 seconds, whereas a cleared one goes into the draft as 0,
  // meaning no wait. The other fallbacks, such as "top left" for the pattern, are only shown and
  // don't enter the draft until the host picks something.
  return (
    <>
      <SettingRow>
        <Switch draft={draft} change={change} column="display_game_name" label="Show game name" />
        {edge(GAME_NAME_KEY, 'Edge of the game name')}
      </SettingRow>
      <SettingRow>
        <Switch draft={draft} change={change} column="display_artist_and_title" label="Show artist & title" />
        {edge(ARTIST_TITLE_KEY, 'Edge of the artist and title')}
      </SettingRow>
      <SettingRow>
        <span className="pl-9">Text format</span>
        <Select
          aria-label="Text format"
          value={(draft.display_artist_option ?? 'title only').toLowerCase()}
          options={FORMATS}
          onChange={(display_artist_option) => change({ display_artist_option })}
        />
      </SettingRow>
      <SettingRow>
        <Switch
          draft={draft}
          change={change}
          column="display_artist_title_after_delay"
          label="Reveal after delay (s)"
        />
        <NumberInput
          aria-label="Delay in seconds"
          value={Number(draft.display_artist_title_delay ?? 8)}
          min={0}
          bounds="steps"
          onChange={(delay) => change({ display_artist_title_delay: delay ?? 0 })}
        />
      </SettingRow>
      <SettingRow>
        <Switch draft={draft} change={change} column="display_winning_pattern" label="Show winning pattern" />
        <Choice
          label="Corner of the winning pattern"
          value={draft.display_winning_pattern_location ?? 'top left'}
          values={CORNERS}
          onChange={(display_winning_pattern_location) => change({ display_winning_pattern_location })}
        />
      </SettingRow>
      <SettingRow>
        <Switch draft={draft} change={change} column="display_song_review" label="Song review scroll" />
        <Choice
          label="Direction of the song review"
          value={draft.display_song_review_direction ?? 'bottom to top'}
          values={DIRECTIONS}
          onChange={(display_song_review_direction) => change({ display_song_review_direction })}
        />
      </SettingRow>
    </>
  );
};
