/*
 * Tests the checklist's rules as plain functions, without rendering anything. Two sets of facts
 * serve as starting points: nothingYet, where nothing has been chosen, and chosen, with a
 * playlist, a filled queue and matching grids. Each test overrides the few facts it is about. The
 * expected values include order and exact wording, so a changed label or hint can fail here.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { GameSettings } from '../../../../lib/common/game/settings.ts';
import type { PlaylistRow } from '../../../../lib/common/library/playlist.ts';
import { type ChecklistFacts, type ChecklistStepId, nextStep, preGameSteps } from './checklist-steps.ts';

/**
 * The cast allows a row with just the fields that matter here: 40 cards that are up to date.
 */
const playlist = {
  name: 'Friday',
  grid_size: 5,
  cardCount: 40,
  cardsUpdated: 1,
  songsEditedSinceCards: 0,
} as PlaylistRow;
/**
 * The cards' grid and the pattern's grid agree, so the pattern step has no fault until a test
 * changes one side.
 */
const grids = { grid_size: 5, has_free_space: 1, winning_pattern_grid_size: 5, winning_pattern_has_free_space: 1 };

const nothingYet: ChecklistFacts = {
  tab: 'paper',
  playerPassOn: false,
  hasVenues: false,
  selectedVenueId: '',
  gridFilter: '',
  selectedPlaylistId: '',
  queueLength: 0,
  playlist: null,
  settings: null,
  patternGone: false,
  gameWindowOpen: false,
  roomHasScreen: false,
  digitalActive: false,
  claimUrl: null,
  projectorQr: null,
  manualTicks: {},
};
const chosen = {
  ...nothingYet,
  selectedPlaylistId: 'friday',
  queueLength: 30,
  playlist,
  settings: grids as GameSettings,
};

/**
 * Starts from nothingYet, while stepOf below starts from chosen. stepOf gives undefined when the
 * step is not part of the list.
 */
const ids = (facts: Partial<ChecklistFacts>) => preGameSteps({ ...nothingYet, ...facts }).map(({ id }) => id);
const stepOf = (facts: Partial<ChecklistFacts>, wanted: ChecklistStepId) =>
  preGameSteps({ ...chosen, ...facts }).find(({ id }) => id === wanted);

test('each kind of night has its own steps', () => {
  // These steps appear in both kinds of night, in this order; deepEqual checks the order too.
  const common = ['grid', 'playlist', 'pattern', 'cards', 'printed', 'settings'];
  assert.deepEqual(ids({}), [...common, 'window']);
  assert.deepEqual(ids({ hasVenues: true, playerPassOn: true }), ['venue', ...common, 'claim', 'window']);
  assert.deepEqual(ids({ tab: 'digital', playerPassOn: true }), [...common, 'digital', 'window', 'joinQr']);
  assert.equal(stepOf({ playlist: { ...playlist, grid_size: 3 } }, 'printed'), undefined, 'made for phones only');
});

test('a step is done when the screen knows it, or the host ticked it', () => {
  const ticked = { manualTicks: { pattern: true, printed: true, settings: true } };
  // Three steps are done by ticks. The rest follow from the facts: a selected playlist, 30 songs
  // in the queue, up-to-date cards and an open window.
  const left = preGameSteps({ ...chosen, ...ticked, gameWindowOpen: true }).filter(({ done }) => !done);
  assert.deepEqual(left, []);
  // Cards of size 4 against a pattern of size 5. The pattern is ticked in both cases below, which
  // shows that a fault overrules the tick.
  const otherGrid = { ...ticked, settings: { ...grids, grid_size: 4 } as GameSettings };
  for (const unfit of [otherGrid, { ...ticked, patternGone: true }])
    assert.partialDeepStrictEqual(stepOf(unfit, 'pattern'), { done: false, tickLocked: true, tone: 'warn' });
});

test('the cards step tells whether the deck still fits the playlist', () => {
  // Passing null means no playlist at all; an object changes single fields of the sample row.
  const cards = (deck: Partial<PlaylistRow> | null) => {
    const { done, hint, tone } = stepOf({ playlist: deck && { ...playlist, ...deck } }, 'cards') ?? {};
    return [done, hint, tone];
  };
  assert.deepEqual(cards(null), [false, 'Pick a playlist first', undefined]);
  assert.deepEqual(cards({ cardCount: 0 }), [false, 'No cards generated for this playlist yet', undefined]);
  // Songs edited since the cards were made change the hint but leave the step done. Only the next
  // case, with cardsUpdated at 0, warns.
  assert.deepEqual(cards({ songsEditedSinceCards: 1 }), [true, '40 cards · Reprint PDFs', undefined]);
  assert.deepEqual(cards({ cardsUpdated: 0 }), [false, '40 cards · Regenerate', 'warn']);
});

test('no game is started in front of a dark screen, nor one for phones without phones', () => {
  const next = (roomHasScreen: boolean, gameWindowOpen: boolean) =>
    nextStep({ ...chosen, roomHasScreen, gameWindowOpen }).label;
  // A room without a screen can start straight away; one with a screen needs its window open
  // first.
  assert.deepEqual(
    [next(false, false), next(true, false), next(true, true)],
    ['Start the game', 'Open Game Window', 'Start the game'],
  );
  // The room has no screen in these facts, so the window rule stays out of the way.
  const onPhones = (digitalActive: boolean) => nextStep({ ...chosen, tab: 'digital', digitalActive }).label;
  assert.deepEqual([onPhones(false), onPhones(true)], ['Start the digital game', 'Start the game']);
});
