/*
 * Checks the plain functions behind the Game History and Game Settings dialogs, without opening a
 * page. The settings half covers the edges of the venue screen and how a draft is made ready to
 * save. The history half covers which games belong to a venue, how venues are labelled and what a
 * deletion takes along, with `venue` and `game` building the records.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { GameHistoryEntry } from '../../../../lib/common/game/game-history.ts';
import type { GameSettingsAnswer } from '../../../../lib/common/game/settings.ts';
import type { Venue } from '../../../../lib/common/venues/venue.ts';
import { gamesAt, lostRecords, venueOptions } from './game-history/history-games.ts';
import { chooseEdge, settingsToSave, settledPaperStart, settledSongs } from './game-settings/settings-draft.ts';

test('the name and the artist and title never share an edge of the venue screen', () => {
  const apart = { display_game_name_location: 'top', display_artist_and_title_location: 'bottom' };
  assert.deepEqual(chooseEdge(apart, 'display_artist_and_title_location', 'top'), {
    display_artist_and_title_location: 'top',
    display_game_name_location: 'bottom',
  });
  // A stored edge counts whatever its capitals and spaces: "Bottom " is the bottom, so the top is
  // free and the name needn't move.
  assert.deepEqual(chooseEdge({ display_game_name_location: 'Bottom ' }, 'display_artist_and_title_location', 'top'), {
    display_artist_and_title_location: 'top',
  });
});

test('a save sends every setting of the dialog, and nothing of the game in progress', () => {
  const saved = settingsToSave({
    winning_pattern_type: 'cross',
    current_playlist_id: 'friday',
    digital_auto_accept_until: 'other',
    paper_cards_from: 1,
    clip_seconds: '',
  });
  // Pins how many settings a save carries, so a setting added to or taken from the save changes
  // this number too.
  assert.equal(Object.keys(saved).length, 34);
  assert.ok(!('winning_pattern_type' in saved || 'current_playlist_id' in saved));
  // Compares only the keys named here. An unknown `until` falls back to the game start, unset
  // switches get their defaults, and an emptied clip length is passed on as it is.
  assert.partialDeepStrictEqual(saved, {
    digital_auto_accept_until: 'game_start',
    digital_show_next_required: 1,
    paper_cards_from: null,
    bingo_indicator_paper: 1,
    clip_seconds: '',
    background_color: '#000000',
  });
  // A null counts as unset, just like a missing key.
  const settingsWithNull = { bingo_indicator_paper: null } as unknown as Partial<GameSettingsAnswer>;
  assert.equal(settingsToSave(settingsWithNull).bingo_indicator_paper, 1);
  // Above the range gives 999, zero, negatives and NaN give 10, and fractions are rounded: 7.6
  // becomes 8.
  assert.deepEqual([1200, 0, -3, Number.NaN, 7.6].map(settledSongs), [999, 10, 10, 10, 8]);
  // Starting from card 1 is the same as having no start, so both are kept as null.
  assert.deepEqual([1, 0, 250, '', null].map(settledPaperStart), [null, null, 250, null, null]);
});

/**
 * A Friday night that runs past midnight; `dates` is spread last and can override any of it.
 */
const venue = (id: string, dates: Partial<Venue> = {}): Venue => ({
  id,
  name: 'The Crown',
  day_of_week: 5,
  start_time: '21:00',
  end_time: '01:00',
  start_date: null,
  end_date: null,
  code: id,
  ...dates,
});
/** A Friday. */
const game = (id: string, time: string, venue_id: string | null = null) =>
  ({ id, datetime: new Date(`2026-12-18T${time}`).toISOString(), venue_id }) as GameHistoryEntry;

test('a venue lists its own games, and those without a venue that fell into its nights', () => {
  // One minute before the start is out, the start itself is in. A game stamped with a venue goes
  // by its stamp alone: "own" counts at noon, "elsewhere" doesn't count at 22:00.
  const games = [
    game('early', '20:59'),
    game('in time', '21:00'),
    game('elsewhere', '22:00', 'other'),
    game('own', '12:00', 'a'),
  ];
  assert.deepEqual(
    gamesAt(venue('a'), games).map(({ id }) => id),
    ['in time', 'own'],
  );
  assert.equal(gamesAt(undefined, games), games);
});

test('venues that ended stand apart, and those of one name are told by their dates', () => {
  const past = venue('b', { end_date: '2020-01-31' });
  // The ended venue is passed first but comes out last.
  assert.deepEqual(
    venueOptions([past, venue('a')], 'en-AU').map(({ label, group }) => [label, group]),
    [
      ['All venues', undefined],
      ['The Crown', 'Current'],
      ['The Crown — until 31 Jan 2020', 'Past'],
    ],
  );
  assert.equal(venueOptions([venue('a')], 'en-AU')[1]?.group, undefined);
});

test('a deletion names the player records that go with it', () => {
  const none = { success: true, attendance: 0, wins: 0, cardClaims: 0, players: 0 } as const;
  assert.deepEqual(lostRecords(none), []);
  // The number of players joins the attendance line and never gets a line of its own.
  assert.deepEqual(lostRecords({ ...none, attendance: 3, players: 2, wins: 1, cardClaims: 2 }), [
    '3 attendance records for 2 players',
    '1 win',
    '2 paper card claims',
  ]);
});
