/** Sorts out of the core's tables which cards the host is told about, and what is known of each. */
import type { GameSettings } from '../common/game/settings.ts';
import type { CardKind, ConfirmedWin } from '../common/players/wins.ts';
import type { Pattern } from './near-wins.ts';

export interface ClaimRow {
  pass_id: string;
  /** Of the player's Pass. */
  name: string | null;
  card_number: number;
  claimed_at: string;
  released_at: string | null;
}

export interface IndicatorRows {
  settings: Pick<GameSettings, 'current_playlist_id' | 'paper_cards_from' | 'bingo_indicator_paper'>;
  pattern: Pattern & { customPatternId: string | null };
  playlist: { cardsGeneratedAt: string | null; pdfExportedAt: string | null } | undefined;
  /** Of the loaded deck; null when it has no cards. */
  gridSize: number | null;
  /** The songs of this round, in the order played. */
  played: readonly string[];
  phoneGame: { playlistId: string; relayEnded?: boolean; playedVideos: readonly string[] } | null;
  players: readonly { id: string; name: string | null; status: string | null; issuedCards: string | null }[];
  calls: readonly { playerId: string; cardNumber: number }[];
  /** All of this game, the released ones too. */
  claims: readonly ClaimRow[];
  wins: readonly ConfirmedWin[];
  firstSongAt: string | null;
}

export interface IndicatorInputs {
  pattern: Pattern;
  /** What printed cards are judged by. */
  roundPlayed: string[];
  /** What cards on phones are judged by. */
  phonePlayed: string[];
  phones: ReadonlyMap<number, { name: string }>;
  called: ReadonlySet<number>;
  /** None of them is on a phone: anybody can type any number, but a phone's cards are dealt. */
  claimed: ReadonlyMap<number, { name: string; late: boolean }>;
  confirmedPhones: ReadonlySet<number>;
  confirmedPaper: ReadonlySet<number>;
  /** The first printed card that may be in play although nobody has claimed it; null when there is none. */
  possibleFrom: number | null;
  paperHidden: boolean;
}

const UNNAMED = 'A player';

const wholeNumbers = (values: readonly unknown[]): number[] => values.map(Number).filter(Number.isInteger);

const cardNumbersIn = (text: string | null): number[] => {
  try {
    const numbers: unknown = JSON.parse(text || '[]');
    return Array.isArray(numbers) ? wholeNumbers(numbers) : [];
  } catch {
    return [];
  }
};

/** A card confirmed on one pattern, or from a phone, still has to be checked on the next, or on paper. */
const confirmedOn = (
  wins: readonly ConfirmedWin[],
  { patternType, customPatternId }: IndicatorRows['pattern'],
  source: CardKind,
): Set<number> => {
  const sameShape = (win: ConfirmedWin) =>
    win.patternType === patternType &&
    (patternType !== 'custom' || (win.customPatternId || null) === (customPatternId || null));
  return new Set(
    wins.flatMap((win) =>
      win.source === source && sameShape(win) ? wholeNumbers([win.cardNumber ?? Number.NaN]) : [],
    ),
  );
};

/**
 * Tells since when a player has held a card without a break. Claims that a phone sends again are released and written anew
 * with one and the same moment.
 */
const holdsIn = (claims: readonly ClaimRow[]) => {
  const keyOf = ({ pass_id, card_number }: ClaimRow, end: string) => `${pass_id}|${card_number}|${end}`;
  const begunByEnd = new Map<string, string>();
  for (const claim of claims) {
    const { claimed_at, released_at } = claim;
    if (released_at && released_at > claimed_at) begunByEnd.set(keyOf(claim, released_at), claimed_at);
  }
  const heldSince = (claim: ClaimRow, since = claim.claimed_at): string => {
    const before = begunByEnd.get(keyOf(claim, since));
    return before ? heldSince(claim, before) : since;
  };
  return heldSince;
};

const claimedCards = (
  { claims, firstSongAt }: IndicatorRows,
  phones: IndicatorInputs['phones'],
): IndicatorInputs['claimed'] => {
  const heldSince = holdsIn(claims);
  return new Map(
    claims
      .filter(
        ({ released_at, card_number }) => !released_at && Number.isInteger(card_number) && !phones.has(card_number),
      )
      .map((claim) => [
        claim.card_number,
        { name: claim.name || UNNAMED, late: firstSongAt !== null && heldSince(claim) > firstSongAt },
      ]),
  );
};

/**
 * Cards of 3 x 3 are for phones only, and a PDF made before the cards were dealt anew shows others. Whatever is known of a PDF,
 * a card that won when the host checked it was on paper.
 */
const cardsArePrinted = ({ playlist, gridSize, wins }: IndicatorRows): boolean => {
  const hasPdf = !!playlist?.pdfExportedAt && playlist.pdfExportedAt >= (playlist.cardsGeneratedAt ?? '');
  return gridSize !== 3 && (hasPdf || wins.some(({ source }) => source === 'paper'));
};

export const indicatorInputs = (rows: IndicatorRows): IndicatorInputs => {
  const { settings, pattern, phoneGame } = rows;
  const { patternType, customMask } = pattern;
  // The numbers of another playlist's game are those of another deck.
  const live = phoneGame && !phoneGame.relayEnded && phoneGame.playlistId === settings.current_playlist_id;
  const players = live
    ? rows.players
        .filter(({ status }) => (status ?? 'accepted') === 'accepted')
        .map(({ id, name, issuedCards }) => ({ id, name: name || UNNAMED, cards: cardNumbersIn(issuedCards) }))
    : [];
  const cardsOf = new Map(players.map(({ id, cards }) => [id, cards]));
  // The check of a call judges every card of the caller.
  const called = live ? rows.calls.flatMap(({ playerId, cardNumber }) => cardsOf.get(playerId) ?? [cardNumber]) : [];
  const phones = new Map(players.flatMap(({ name, cards }) => cards.map((card) => [card, { name }])));
  const paper = Number(settings.bingo_indicator_paper ?? 1) !== 0;
  return {
    pattern: { patternType, customMask },
    roundPlayed: [...new Set(rows.played)],
    phonePlayed: live ? [...new Set(phoneGame.playedVideos)] : [],
    phones,
    called: new Set(called),
    claimed: paper ? claimedCards(rows, phones) : new Map(),
    confirmedPhones: confirmedOn(rows.wins, pattern, 'digital'),
    confirmedPaper: confirmedOn(rows.wins, pattern, 'paper'),
    possibleFrom: paper && cardsArePrinted(rows) ? (settings.paper_cards_from ?? 1) : null,
    paperHidden: !paper,
  };
};
