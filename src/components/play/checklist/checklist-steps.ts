/*
 * Works out which steps the host sees before a game, which of them are done, and what the large
 * button does. These are pure functions of ChecklistFacts, so the same facts give the same list.
 * Most steps take their state from the facts; pattern, printed and settings rely on the host's
 * ticks. nextStep reads the facts by itself and not the list, so unfinished steps do not hold back
 * the start.
 */
import { isPrintableGrid } from '../../../../lib/common/cards/grid.ts';
import type { GameSettings } from '../../../../lib/common/game/settings.ts';
import { cardStatus } from '../../../../lib/common/library/card-status.ts';
import type { PlaylistRow } from '../../../../lib/common/library/playlist.ts';
import { TICK_HINT } from '../play-tables.ts';
import { patternMismatchHint } from '../winning-patterns.ts';

/** What the screen knows of the night that is being set up. Empty texts stand for what was not chosen. */
export interface ChecklistFacts {
  readonly tab: 'paper' | 'digital';
  readonly playerPassOn: boolean;
  readonly hasVenues: boolean;
  readonly selectedVenueId: string;
  readonly gridFilter: string;
  readonly selectedPlaylistId: string;
  /**
   * This, not the selected id, decides whether the playlist step is done.
   */
  readonly queueLength: number;
  readonly playlist: PlaylistRow | null;
  readonly settings: GameSettings | null;
  /** The host deleted the pattern that is set for the game. */
  readonly patternGone: boolean;
  readonly gameWindowOpen: boolean;
  readonly roomHasScreen: boolean;
  readonly digitalActive: boolean;
  /**
   * Any value but null counts as an open claim page.
   */
  readonly claimUrl: string | null;
  readonly projectorQr: 'join' | 'claim' | null;
  /** What the host ticked, by step. */
  readonly manualTicks: Readonly<Record<string, boolean>>;
}

export type ChecklistStepId =
  | 'venue'
  | 'grid'
  | 'playlist'
  | 'pattern'
  | 'cards'
  | 'printed'
  | 'settings'
  | 'digital'
  | 'claim'
  | 'window'
  | 'joinQr'
  | 'start';

export interface ChecklistStep {
  readonly id: ChecklistStepId;
  readonly label: string;
  /**
   * Undefined may be given outright, because the steps below set it with conditional expressions.
   */
  readonly hint?: string | undefined;
  readonly done: boolean;
  /** Only the host can know that it is done, and ticks it. */
  readonly manual?: boolean;
  /** The tick can't be used for now. */
  readonly tickLocked?: boolean;
  readonly tone?: 'warn' | undefined;
}

/**
 * A missing playlist or an empty deck is plain unfinished work, without a warning. The warning is
 * for cards that exist but are out of date: 40 cards with cardsUpdated at 0 are not done and do
 * warn.
 */
export const cardsChecklistStep = (playlist: PlaylistRow | null) => {
  if (!playlist) return { done: false, hint: 'Pick a playlist first', warn: false };
  if (!playlist.cardCount) return { done: false, hint: 'No cards generated for this playlist yet', warn: false };
  const done = playlist.cardsUpdated === 1;
  return { done, hint: `${playlist.cardCount} cards · ${cardStatus(playlist).label}`, warn: !done };
};

const claimHint = ({ claimUrl, gameWindowOpen }: ChecklistFacts) => {
  // An open page stays done even when the game window is open; the hint then tells how to get its
  // code back on screen.
  if (claimUrl === null) return 'Players need this to collect a Pass';
  return gameWindowOpen
    ? 'Running — tick "Display claim QR code" to put it back on screen'
    : 'On the projector for players to scan';
};

/** What the checklist's large button does: no game starts in front of a dark screen, and none on phones without them. */
export const nextStep = (facts: ChecklistFacts): { id: ChecklistStepId; label: string } => {
  // Comes before the screen test. On a phone night in a room with a screen, the button therefore
  // leads from the digital game to the window and then to the start.
  if (facts.tab === 'digital' && !facts.digitalActive) return { id: 'digital', label: 'Start the digital game' };
  return facts.roomHasScreen && !facts.gameWindowOpen
    ? { id: 'window', label: 'Open Game Window' }
    : { id: 'start', label: 'Start the game' };
};

/** What is left to do before the game, in the order in which it is best done. */
export const preGameSteps = (facts: ChecklistFacts): readonly ChecklistStep[] => {
  const { tab, playerPassOn, playlist, settings, manualTicks } = facts;
  const digital = tab === 'digital';
  // The digital tab has no claim step, even with passes switched on.
  const paperWithPasses = !digital && playerPassOn;
  const cards = cardsChecklistStep(playlist);
  // A deleted pattern outranks a mismatch of grids. Null means no fault, and the pattern step
  // below tests for exactly that.
  const patternFault = facts.patternGone
    ? 'The pattern you had set is gone, so no card can win — open to fix'
    : patternMismatchHint(settings);
  const ticked = (id: ChecklistStepId, label: string): ChecklistStep => {
    // A step that has no entry among the ticks is undefined here, and so not done.
    const done = manualTicks[id] === true;
    return { id, label, done, manual: true, hint: done ? undefined : TICK_HINT };
  };
  const windowHint = digital
    ? 'Takes the projector back from the join screen'
    : playerPassOn
      ? 'Takes the projector back from the claim page'
      : undefined;

  // The order here is the order on screen, and false stands for a step that does not fit the
  // night. In the pattern step the fault is spread after the tick and wins: ticked but faulty
  // gives done false and a locked tick. Spreading false adds nothing. The print step stays while
  // no playlist is chosen, and a playlist without a grid size is treated as size 4.
  const steps: (ChecklistStep | false)[] = [
    facts.hasVenues && { id: 'venue', label: 'Set the venue', done: facts.selectedVenueId !== '' },
    {
      id: 'grid',
      label: 'Filter by card size',
      hint: facts.selectedPlaylistId ? undefined : 'Optional — narrows the playlist list',
      done: facts.gridFilter !== '' || facts.selectedPlaylistId !== '',
    },
    { id: 'playlist', label: 'Select playlist', hint: playlist?.name, done: facts.queueLength > 0 },
    {
      ...ticked('pattern', 'Set the winning pattern'),
      ...(patternFault !== null && { done: false, tickLocked: true, tone: 'warn', hint: patternFault }),
    },
    {
      id: 'cards',
      label: 'Cards generated',
      hint: cards.hint,
      done: cards.done,
      tone: cards.warn ? 'warn' : undefined,
    },
    (!playlist || isPrintableGrid(playlist.grid_size ?? 4)) &&
      ticked('printed', digital ? 'Print the card PDFs (if you are also running paper)' : 'Print the card PDFs'),
    ticked('settings', digital ? 'Check the game settings (cards per player)' : 'Check the game settings'),
    digital && {
      id: 'digital',
      label: 'Start the digital game',
      hint: 'Puts the join screen on the projector',
      done: facts.digitalActive,
    },
    paperWithPasses && {
      id: 'claim',
      label: 'Open the claim page',
      hint: claimHint(facts),
      done: facts.claimUrl !== null,
    },
    { id: 'window', label: 'Open the game window', hint: windowHint, done: facts.gameWindowOpen },
    digital && {
      id: 'joinQr',
      label: 'Show the join code on the projector',
      hint: playerPassOn ? 'The projector shows one code at a time' : undefined,
      done: facts.projectorQr === 'join',
    },
  ];
  // Drops the placeholders, which also narrows the type to real steps.
  return steps.filter((step) => step !== false);
};
