/** What the host sees of the players, and changes about them in the middle of a game. */
import { errorMessage } from '../../lib/common/error-message.ts';
import type {
  AcceptedPlayer,
  CardChange,
  CardChangeAnswer,
  PendingPlayer,
  PlayerStats,
} from '../../lib/common/phone-game/answers.ts';
import { type PhoneCard, seatRoom } from '../../lib/common/phone-game/protocol.ts';
import { RELAY_ENDED_MESSAGE } from '../../lib/common/relay/host-status.ts';
import { cardsBackToPool, planCardChange } from '../../lib/phone-game/change-cards.ts';
import { rows, run, transaction } from '../database/index.ts';
import { announce } from '../events.ts';
import { currentDigitalGame, currentGameHistoryId, type DigitalGame } from '../game/index.ts';
import { push } from '../shell/index.ts';
import { requestsWindow } from '../windows/index.ts';
import { setDigitalAttendance } from './attendance.ts';
import { callsOf, removeCalls } from './calls.ts';
import { type LiveGame, liveGame } from './live-game.ts';
import { noteRemoved } from './regulars.ts';
import {
  cardsForPhone,
  freeCards,
  issueCards,
  issuedCardsOf,
  releaseCards,
  type Seat,
  seatOf,
  sendCards,
} from './seats.ts';

/** Cards that won on phones in this game. On paper the same number is another sheet. */
const wonCardNumbers = (game: DigitalGame, gameHistoryId: string | null): Set<number> => {
  // Without a game history the id is null, which equals nothing in SQL: then only the cards noted
  // on the game itself count.
  const wins = rows<{ card: number }>(
    `SELECT card_number AS card FROM wins
     WHERE game_history_id = ? AND source = 'digital' AND voided_at IS NULL AND card_number IS NOT NULL`,
    gameHistoryId,
  );
  return new Set([...game.wonCards, ...wins.map(({ card }) => card)]);
};

/**
 * No cards are dealt yet, so this gives the number that was asked for, not a hand.
 */
export const pendingPlayers = (): PendingPlayer[] =>
  currentDigitalGame
    ? rows<PendingPlayer>(
        `SELECT id AS playerId, name, requestedCards AS cards FROM players WHERE gameId = ? AND status = 'pending'`,
        currentDigitalGame.id,
      )
    : [];

/**
 * Pending and removed players are in neither count. Two accepted players with 2 and 3 cards, one
 * denied and one removed give 2 accepted, 1 denied and 5 cards.
 */
export const playerStats = (): PlayerStats => {
  const players = rows<Seat>('SELECT * FROM players');
  const accepted = players.filter(({ status }) => status === 'accepted');
  return {
    accepted: accepted.length,
    denied: players.filter(({ status }) => status === 'denied').length,
    totalCards: accepted.reduce((sum, player) => sum + issuedCardsOf(player).length, 0),
  };
};

export const acceptedPlayers = (): AcceptedPlayer[] => {
  const game = currentDigitalGame;
  if (!game) return [];
  const gameHistoryId = currentGameHistoryId();
  const won = wonCardNumbers(game, gameHistoryId);
  // A win by the player's Pass counts whatever its source, so one on paper shows here too. A guest
  // has no Pass to match and can only win by card number.
  const players = rows<Seat & { called: number; passWon: number }>(
    `SELECT players.*,
       EXISTS (SELECT 1 FROM bingo_calls WHERE gameId = players.gameId AND playerId = players.id) AS called,
       EXISTS (SELECT 1 FROM wins WHERE game_history_id = ? AND pass_id = players.pass_id AND voided_at IS NULL) AS passWon
     FROM players WHERE gameId = ? AND status = 'accepted' ORDER BY rowid`,
    gameHistoryId,
    game.id,
  );
  return players.map((player) => {
    const cards = issuedCardsOf(player);
    return {
      playerId: player.id,
      name: player.name,
      cards,
      hasPass: !!player.pass_id,
      hasBingoCall: !!player.called,
      hasWin: !!player.passWon || cards.some((card) => won.has(card)),
    };
  });
};

const refusal = (error: string) => ({ success: false, error }) as const;

/** The seat that the host wants to change, or why they cannot. */
const seatToChange = (playerId: string): { live: LiveGame; seat: Seat } | { error: string } => {
  // A game whose relay has ended still exists until the host stops it, so it needs its own
  // refusal. Pending, denied, removed and unknown players all get the last one.
  const live = liveGame();
  if (!live) return { error: 'No digital game is running.' };
  if (live.game.relayEnded) return { error: RELAY_ENDED_MESSAGE };
  const seat = seatOf(live.game.id, playerId);
  return seat?.status === 'accepted' ? { live, seat } : { error: 'That player is no longer in the game.' };
};

/**
 * Cards that won are held back: of 1 and 2 with 2 won, only 1 becomes free. Callers run this
 * inside their transaction, so that a failure later on undoes it.
 */
const putBack = (game: DigitalGame, released: readonly number[]) =>
  releaseCards(game, cardsBackToPool(released, wonCardNumbers(game, currentGameHistoryId())));

/**
 * Plans the new hand, reads its cards, saves it, and only then drops calls and tells the phones,
 * so nobody hears of a change that was not saved.
 */
export const changePlayerCards = ({ playerId, remove, add }: CardChange): CardChangeAnswer => {
  announce('round-changed');
  const found = seatToChange(playerId);
  if ('error' in found) return refusal(found.error);
  const { seat, live } = found;
  const { game, phones } = live;
  // The free cards are read before any are put back, so a card taken away now cannot be dealt
  // again in the same change.
  const plan = planCardChange({ issued: issuedCardsOf(seat), remove, add, available: freeCards(game) });
  if (!plan.ok) return refusal(plan.error);
  const { issued, added, released } = plan;
  let hand: PhoneCard[];
  try {
    // Reading the cards comes before the first write: one that cannot be read stops the change
    // while nothing has been touched.
    hand = cardsForPhone(game.playlistId, issued);
    // The hand, the deck and the attendance change together or not at all. The attendance is
    // handed no count, so it has to come after the new hand is stored.
    transaction(() => {
      run('UPDATE players SET issuedCards = ? WHERE id = ?', JSON.stringify(issued), playerId);
      putBack(game, released);
      issueCards(game, added);
      setDigitalAttendance(game, seat.pass_id);
    });
  } catch (error) {
    console.error('Change-cards error:', errorMessage(error));
    return refusal('The change could not be saved, so nothing was changed.');
  }
  // A call is never checked against a hand that changed under it.
  const calls = callsOf(game, playerId).filter(({ cardNumber }) => released.includes(cardNumber));
  // Calls on cards that the player keeps stay in the list.
  removeCalls(game, calls);
  // Every phone in the seat's room gets the whole new hand, not just the difference.
  sendCards(phones.to(seatRoom(playerId)), hand, game.playlistName);
  push(requestsWindow(), 'player-updated', { playerId });
  return { success: true, cards: issued, added, released };
};

export const removePlayer = ({ playerId }: { playerId: string }) => {
  announce('round-changed');
  const found = seatToChange(playerId);
  if ('error' in found) return refusal(found.error);
  const { seat, live } = found;
  const { game, phones } = live;
  try {
    transaction(() => {
      // The row stays, marked as removed, so that a phone which comes back later can be told what
      // happened.
      run(`UPDATE players SET status = 'removed' WHERE id = ?`, playerId);
      putBack(game, issuedCardsOf(seat));
      setDigitalAttendance(game, seat.pass_id);
    });
  } catch (error) {
    console.error('Remove-player error:', errorMessage(error));
    return refusal('The player could not be removed, so nothing was changed.');
  }
  // Only a removal that was saved makes auto accept stricter. That holds even for a seat without a
  // device id.
  noteRemoved(seat.deviceId);
  removeCalls(game, callsOf(game, playerId));
  const room = seatRoom(playerId);
  // The phones must hear this before they leave the room, since a message to the room no longer
  // reaches them afterwards.
  phones.to(room).emit('removed-by-host', { playerId });
  phones.in(room).socketsLeave(room);
  push(requestsWindow(), 'player-updated', { playerId });
  return { success: true } as const;
};
