import { counted } from '../../../../../lib/common/counted.ts';
import type { CheckOffGame, CheckOffPlayer, CheckOffSaved } from '../../../../../lib/common/players/who-played.ts';

/** Who is ticked comes first, then who was at this venue before, the latest first; otherwise as they came. */
export const inOrder = (players: readonly CheckOffPlayer[]): CheckOffPlayer[] =>
  players.toSorted(
    (a, b) =>
      Number(b.attending) - Number(a.attending) ||
      Number(b.lastSeenAtVenue !== null) - Number(a.lastSeenAtVenue !== null) ||
      Date.parse(b.lastSeenAtVenue ?? '') - Date.parse(a.lastSeenAtVenue ?? '') ||
      0,
  );

export const withText = (players: readonly CheckOffPlayer[], search: string): readonly CheckOffPlayer[] => {
  const text = search.trim().toLowerCase();
  return players.filter(
    ({ displayName, code }) => displayName.toLowerCase().includes(text) || code.toLowerCase().includes(text),
  );
};

/** Everybody who is ticked, whatever the search shows. */
export const entriesOf = (players: readonly CheckOffPlayer[], defaultCards: number) =>
  players
    .filter(({ attending }) => attending)
    .map(({ id, cardsPlayed }) => ({ passId: id, cardsPlayed: cardsPlayed ?? defaultCards }));

/** What a save will say of the game, and what it changes besides. */
export const summary = (
  players: readonly CheckOffPlayer[],
  { playersPaper }: Pick<CheckOffGame, 'playersPaper'>,
  defaultCards: number,
): string => {
  const entries = entriesOf(players, defaultCards);
  const cards = entries.reduce((sum, { cardsPlayed }) => sum + cardsPlayed, 0);
  const named = `${entries.length} named, ${counted(cards, 'card')}`;
  const onPaper = players.filter(({ attending, onPhone }) => attending && !onPhone).length;
  return onPaper > playersPaper ? `${named} · paper headcount will rise from ${playersPaper} to ${onPaper}` : named;
};

export const savedText = ({ added, updated, removed }: Extract<CheckOffSaved, { success: true }>): string =>
  Object.entries({ added, updated, removed })
    .flatMap(([what, count]) => (count ? `${count} ${what}` : []))
    .join(', ') || 'No changes';
