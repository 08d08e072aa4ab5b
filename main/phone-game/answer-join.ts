/** Answers a request to join, once: for the host's press and for auto accept alike. */
import { errorMessage } from '../../lib/common/error-message.ts';
import { type JoinAnswer, REQUEST_ANSWERED_MESSAGE } from '../../lib/common/phone-game/answers.ts';
import { OLD_PAGE_MESSAGE } from '../../lib/common/phone-game/messages.ts';
import { type PhoneCard, seatRoom } from '../../lib/common/phone-game/protocol.ts';
import { RELAY_ENDED_MESSAGE } from '../../lib/common/relay/host-status.ts';
import { callFromOldPage, playerPageProtocol } from '../../lib/phone-game/played-songs.ts';
import { noteMilestone } from '../account/index.ts';
import { row, run, transaction } from '../database/index.ts';
import { announce } from '../events.ts';
import { type DigitalGame, demoLoaded, tonightsGame } from '../game/index.ts';
import { recordAttendance } from '../participation/index.ts';
import { push } from '../shell/index.ts';
import { requestsWindow } from '../windows/index.ts';
import { type LiveGame, liveGame } from './live-game.ts';
import { notePlaying } from './regulars.ts';
import { autoMarkOnNow } from './rules-now.ts';
import { cardsForPhone, freeCards, issueCards, type Seat, seatOf, sendSeat } from './seats.ts';

/**
 * Told to the host when the page is too old. The request stays pending, so approving again after a
 * refresh works.
 */
const OLD_PAGE_APPROVE_MESSAGE =
  "This player's phone has an old copy of the game page. Ask them to refresh it, then approve them again.";
const CARDS_NOT_SENT_MESSAGE =
  'The cards were issued but did not reach the phone. Ask the player to reload the game page: their seat comes back with the cards.';

/**
 * What the committed deal hands on to the sending of the seat and to the attendance record.
 */
interface Deal {
  cards: PhoneCard[];
  playlistName: string;
}

/** Deals the lowest free cards, all of them or none; null when too few are left. */
const deal = (game: DigitalGame, seat: Seat): Deal | null =>
  transaction(() => {
    // `slice` gives fewer numbers when the deck runs short: with 3 requested and 2 free it returns
    // 2, and 2 < 3 ends the deal before anything is written.
    const numbers = freeCards(game).slice(0, seat.requestedCards);
    if (numbers.length < seat.requestedCards) return null;
    // Before anything is dealt: a damaged card is refused now, as no reload could bring it to the phone.
    const cards = cardsForPhone(game.playlistId, numbers);
    const playlist = row<{ name: string }>('SELECT name FROM playlists WHERE id = ?', game.playlistId);

    // Cards and seat change in one transaction, so a failure in either write leaves neither a card
    // issued without an owner nor an accepted seat without its cards.
    issueCards(game, numbers);
    run(`UPDATE players SET status = 'accepted', issuedCards = ? WHERE id = ?`, JSON.stringify(numbers), seat.id);
    return { cards, playlistName: playlist?.name ?? 'Unknown Playlist' };
  });

const countAttendance = (seat: Seat, { cards, playlistName }: Deal) => {
  // Runs after the deal is committed. An error is logged and goes no further, so the player keeps
  // the cards even if the attendance could not be recorded.
  try {
    recordAttendance({
      passId: seat.pass_id,
      game: tonightsGame(),
      cardsPlayed: cards.length,
      source: 'digital',
      playlistName,
    });
  } catch (error) {
    console.error('Record attendance error:', errorMessage(error));
  }
};

const accept = ({ game, phones }: LiveGame, seat: Seat): JoinAnswer => {
  const room = phones.to(seatRoom(seat.id));
  const protocol = playerPageProtocol(game, seat.id);
  // Checked before the deal, because an accepted seat could not be approved again: the phone is
  // told, nothing is written and the host gets the reason.
  if (callFromOldPage(protocol, autoMarkOnNow())) {
    room.emit('request-response', { status: 'no_game', message: OLD_PAGE_MESSAGE });
    return { error: OLD_PAGE_APPROVE_MESSAGE };
  }
  let dealt: Deal | null;
  try {
    dealt = deal(game, seat);
  } catch (error) {
    console.error('Approve player error:', errorMessage(error));
    return { error: 'The cards could not be issued. Try again.' };
  }
  // Null means too few cards, which is an answer of its own; a thrown error was already answered
  // above. The seat is still pending in both cases.
  if (!dealt) return { error: 'Not enough cards' };
  notePlaying(seat.deviceId);
  noteMilestone('phone_joined', { demo: demoLoaded() });

  // From here on the cards are issued. A failed send is therefore reported as a success with a
  // warning, not as an error that would invite a second approval.
  let sent = true;
  try {
    sendSeat(room, game, seat, dealt.cards, { protocol, playlistName: dealt.playlistName });
  } catch (error) {
    console.error('Approve player: the cards were issued but not sent:', errorMessage(error));
    sent = false;
  }
  // Counted whether or not the send worked, since the cards belong to the seat either way.
  countAttendance(seat, dealt);
  return sent ? { success: true } : { success: true, sendFailed: true, warning: CARDS_NOT_SENT_MESSAGE };
};

const deny = ({ phones }: LiveGame, { id, name }: Seat): JoinAnswer => {
  // Stored before the phone is told, so the refusal holds even when the message fails, and the
  // host still gets a success.
  run(`UPDATE players SET status = 'denied' WHERE id = ?`, id);
  try {
    phones.to(seatRoom(id)).emit('request-response', { status: 'denied', playerId: id, playerName: name });
  } catch (error) {
    // The phone learns it when it comes back.
    console.error('Deny player: the answer was not sent:', errorMessage(error));
  }
  return { success: true };
};

/** Approving deals the cards and sends them; a refusal leaves the request as it was. */
export const answerJoinRequest = (playerId: string, approve: boolean): JoinAnswer => {
  // Announced ahead of the checks, so it also goes out when the answer turns out to be an error.
  announce('round-changed');
  const live = liveGame();
  if (!live) return { error: 'No digital game is running.' };
  if (live.game.relayEnded) return { error: RELAY_ENDED_MESSAGE };
  const seat = seatOf(live.game.id, playerId);
  if (!seat) return { error: 'Player not found' };
  // This is what makes an answer final: once auto accept has set the seat to 'accepted', a later
  // press by the host ends here and deals no second set of cards.
  if (seat.status !== 'pending') return { error: REQUEST_ANSWERED_MESSAGE };
  const answer = approve ? accept(live, seat) : deny(live, seat);
  // Errors carry no `success`, so the requests window hears only of seats that changed, including
  // those whose cards were issued but not sent.
  if (answer.success) push(requestsWindow(), 'player-updated', { playerId });
  return answer;
};
