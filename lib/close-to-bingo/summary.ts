/*
 * Joins the tracker's results with who holds which card, and builds the summary of bingos and near
 * wins that the host is shown. Cards fall into three groups: on phones, claimed on paper, and
 * possibly in play though unclaimed. The needed songs can then be collected by id, looked up
 * elsewhere, and put back with their current wording. Apart from sorting lists it has just built,
 * nothing here changes its input.
 */
import type { SongText } from '../cards/song-text.ts';
import type { BingoIndicatorSummary, NeededSong } from '../common/game/close-to-bingo.ts';
import type { IndicatorInputs } from './inputs.ts';
import type { NearWins } from './near-wins.ts';

interface Numbered {
  cardNumber: number;
}

/** The cards that somebody holds, each with its holder. */
const heldCards = <Card extends Numbered, Holder>(
  cards: readonly Card[],
  holders: ReadonlyMap<number, Holder>,
): (Card & Holder)[] =>
  cards.flatMap((card) => {
    const holder = holders.get(card.cardNumber);
    return holder ? [{ ...card, ...holder }] : [];
  });

/**
 * Sorts the given array in place, by the position of the state in the list and then by card
 * number. A state missing from the list would get position -1 and come first.
 */
const inOrder = <State extends string, Card extends Numbered & { state: State }>(
  cards: Card[],
  states: State[],
): Card[] => cards.sort((a, b) => states.indexOf(a.state) - states.indexOf(b.state) || a.cardNumber - b.cardNumber);

/** Takes the whole deck twice: judged by what the phones have heard, and by what the room has. */
export const indicatorSummary = (
  { phones, called, claimed, confirmedPhones, confirmedPaper, possibleFrom, paperHidden }: IndicatorInputs,
  onPhones: NearWins,
  onPaper: NearWins,
): BingoIndicatorSummary => {
  // A confirmed win outranks a call, so a card that is both called and confirmed shows as
  // confirmed.
  const phoneState = (card: number) => {
    if (confirmedPhones.has(card)) return 'confirmed';
    return called.has(card) ? 'called' : 'not-called';
  };
  const phoneBingo = heldCards(onPhones.bingo, phones).map(
    (card) => ({ ...card, state: phoneState(card.cardNumber) }) as const,
  );
  const claimedBingo = heldCards(onPaper.bingo, claimed).map(
    (card) => ({ ...card, state: confirmedPaper.has(card.cardNumber) ? 'confirmed' : 'not-checked' }) as const,
  );
  // With possibleFrom 20, card 19 is left out, and card 25 counts unless it is on a phone or
  // claimed. That keeps a card from appearing in two groups.
  const isPossible = ({ cardNumber }: Numbered) =>
    possibleFrom !== null && cardNumber >= possibleFrom && !phones.has(cardNumber) && !claimed.has(cardNumber);
  const possibleBingo = onPaper.bingo
    .filter(isPossible)
    .map(({ cardNumber }) => ({ cardNumber, confirmed: confirmedPaper.has(cardNumber) }));
  // A null "possible" means no unclaimed paper is considered, which differs from an empty list.
  // Confirmed bingos still count towards anyBingo.
  return {
    phones: {
      bingo: inOrder(phoneBingo, ['not-called', 'called', 'confirmed']),
      oneToGo: heldCards(onPhones.oneToGo, phones),
    },
    claimed: {
      bingo: inOrder(claimedBingo, ['not-checked', 'confirmed']),
      oneToGo: heldCards(onPaper.oneToGo, claimed),
    },
    possible:
      possibleFrom === null ? null : { bingo: possibleBingo, oneToGoCount: onPaper.oneToGo.filter(isPossible).length },
    anyBingo: phoneBingo.length + claimedBingo.length + possibleBingo.length > 0,
    paperHidden,
  };
};

/** Every song that some card waits for, once. */
export const neededSongIds = ({ phones, claimed }: BingoIndicatorSummary): string[] => [
  ...new Set([...phones.oneToGo, ...claimed.oneToGo].flatMap(({ needs }) => needs.map(({ id }) => id))),
];

/** The summary with the songs' wording of today. */
export const withCurrentSongs = (
  summary: BingoIndicatorSummary,
  songs: ReadonlyMap<string, SongText>,
): BingoIndicatorSummary => {
  // An empty title or artist falls back to the old wording, as does a song missing from the map.
  const current = (song: NeededSong): NeededSong => ({
    id: song.id,
    title: songs.get(song.id)?.title || song.title,
    artist: songs.get(song.id)?.artist || song.artist,
  });
  const refreshed = <Card extends { needs: NeededSong[] }>(cards: Card[]): Card[] =>
    cards.map((card) => ({ ...card, needs: card.needs.map(current) }));
  // Only the cards that are one to go carry songs, so the bingo lists and the possible cards are
  // passed on as they are.
  return {
    ...summary,
    phones: { ...summary.phones, oneToGo: refreshed(summary.phones.oneToGo) },
    claimed: { ...summary.claimed, oneToGo: refreshed(summary.claimed.oneToGo) },
  };
};
