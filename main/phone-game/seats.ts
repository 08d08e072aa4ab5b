/** Players' seats in the phone game and what their phones are sent of it. */
import type { CardGrid } from '../../lib/common/cards/grid.ts';
import { BINGO_CALLED_MESSAGE } from '../../lib/common/phone-game/messages.ts';
import { type HostEvents, PAPER_ROOM, type PhoneCard, seatRoom } from '../../lib/common/phone-game/protocol.ts';
import type { PhoneConnection, PhoneTarget } from '../../lib/common/relay/phones.ts';
import { historyFor, knowsPaperRules, notePageProtocol, revealInMs } from '../../lib/phone-game/played-songs.ts';
import { withCurrentSongTextAll } from '../cards/index.ts';
import { row, rows, untilNextWrite } from '../database/index.ts';
import type { DigitalGame } from '../game/index.ts';
import { markIssued } from '../library/index.ts';
import { noteSeated } from './left-behind.ts';
import { getCurrentSettings } from './settings-message.ts';

export interface Seat {
  id: string;
  gameId: string;
  name: string;
  status: 'pending' | 'accepted' | 'denied' | 'removed';
  requestedCards: number;
  /** Card numbers as a JSON list. */
  issuedCards: string | null;
  pass_id: string | null;
  deviceId: string | null;
}

const seatsOfConnections = new WeakMap<object, string>();

/** The seat that a connection was given. It gets no second one, whatever it calls itself. */
export const seatOfConnection = (phone: object): string | null => seatsOfConnections.get(phone) ?? null;

/** From now on the phone hears what is said to this seat. */
export const takeSeat = (phone: PhoneConnection<HostEvents>, game: DigitalGame, playerId: string, protocol: number) => {
  seatsOfConnections.set(phone, playerId);
  noteSeated(game, playerId, phone);
  phone.join(seatRoom(playerId));
  if (knowsPaperRules(protocol)) phone.join(PAPER_ROOM);
  notePageProtocol(game, playerId, protocol);
};

export const seatOf = (gameId: string, playerId: unknown): Seat | undefined =>
  typeof playerId === 'string'
    ? row<Seat>('SELECT * FROM players WHERE id = ? AND gameId = ?', playerId, gameId)
    : undefined;

type Hand = Pick<Seat, 'issuedCards'>;

/** The numbers of the player's cards. A damaged list is an error: whoever judges must not take it for an empty hand. */
export const storedCardsOf = ({ issuedCards }: Hand): number[] => JSON.parse(issuedCards ?? '[]').map(Number);

/** The numbers of the player's cards; a damaged list reads as none. */
export const issuedCardsOf = (hand: Hand): number[] => {
  try {
    return storedCardsOf(hand);
  } catch {
    return [];
  }
};

/**
 * The numbers that can be dealt, the lowest first. A deck that is made anew during the game has every card free again, so what
 * players hold and what has won counts as well.
 */
export const freeCards = (game: DigitalGame): number[] => {
  const free = rows<{ number: number }>(
    'SELECT cardNumber AS number FROM cards WHERE playlistId = ? AND issued = 0 ORDER BY cardNumber',
    game.playlistId,
  );
  const seats = rows<Hand>(`SELECT issuedCards FROM players WHERE gameId = ? AND status = 'accepted'`, game.id);
  const taken = new Set([...game.wonCards, ...seats.flatMap(issuedCardsOf)]);
  return free.map(({ number }) => number).filter((number) => !taken.has(number));
};

export const issueCards = ({ playlistId }: DigitalGame, numbers: readonly number[]) => {
  if (markIssued(playlistId, numbers, true) !== numbers.length) throw new Error('A card was not free any more');
};
export const releaseCards = ({ playlistId }: DigitalGame, numbers: readonly number[]) =>
  markIssued(playlistId, numbers, false);

/** Cards as phones get them. Hundreds of phones that reconnect ask for them within a second. */
const sentCards = untilNextWrite(() => new Map<string, PhoneCard>());

/** The cards with these numbers, in this order, with the songs' wording of today. */
export const cardsForPhone = (playlistId: string, numbers: readonly number[]): PhoneCard[] => {
  const known = sentCards();
  const key = (number: number) => `${number} ${playlistId}`;
  const unread = numbers.filter((number) => !known.has(key(number)));
  if (unread.length) {
    const found = rows<{ number: number; grid: string }>(
      `SELECT cardNumber AS number, grid FROM cards
       WHERE playlistId = ? AND cardNumber IN (SELECT value FROM json_each(?))`,
      playlistId,
      JSON.stringify(unread),
    );
    const grids = withCurrentSongTextAll(found.map(({ grid }): CardGrid => JSON.parse(grid)));
    for (const [index, { number }] of found.entries()) {
      known.set(key(number), { number, grid: grids[index] as CardGrid });
    }
  }
  return numbers.flatMap((number) => known.get(key(number)) ?? []);
};

/** Sends a whole hand; the phone drops the cards that are not in it. */
export const sendCards = (to: PhoneTarget<HostEvents>, cards: PhoneCard[], playlistName: string) => {
  const { patternType, customMask, reviewLink } = getCurrentSettings();
  to.emit('cards', { cards, playlistName, patternType, customPatternMask: customMask, reviewLink });
};

/** All that an accepted player's phone needs to play on, in the order that phones rely on. */
export const sendSeat = (
  to: PhoneTarget<HostEvents>,
  game: DigitalGame,
  player: { id: string; name: string },
  cards: PhoneCard[],
  { protocol, playlistName = game.playlistName }: { protocol: number; playlistName?: string },
) => {
  sendCards(to, cards, playlistName);
  to.emit('request-response', { status: 'accepted', playerId: player.id, playerName: player.name });
  const [played, unmarked] = historyFor(game, protocol);
  to.emit('played-history', played, revealInMs(game, Date.now()), unmarked);
  if (game.alertOnPhones) to.emit('bingo-called', { message: BINGO_CALLED_MESSAGE });
};
