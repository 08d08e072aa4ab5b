/** A phone that was away takes its seat again. */
import { errorMessage } from '../../lib/common/error-message.ts';
import {
  GAME_NOT_ACTIVE_MESSAGE,
  OLD_PAGE_MESSAGE,
  PLAYER_NOT_FOUND_MESSAGE,
} from '../../lib/common/phone-game/messages.ts';
import type { HostEvents } from '../../lib/common/phone-game/protocol.ts';
import type { PhoneConnection } from '../../lib/common/relay/phones.ts';
import { callFromOldPage, pageProtocol } from '../../lib/phone-game/played-songs.ts';
import { liveGame } from './live-game.ts';
import { namedPass } from './named-pass.ts';
import { attachPass } from './pass-seats.ts';
import { autoMarkOnNow } from './rules-now.ts';
import { cardsForPhone, issuedCardsOf, seatOf, sendSeat, takeSeat } from './seats.ts';
import { getCurrentSettings } from './settings-message.ts';

/**
 * Checks the game, the page and the seat in turn, and each refusal ends it with one message. Only
 * a phone that passes them all takes the seat and is sent its state.
 */
const resume = (phone: PhoneConnection<HostEvents>, data: Record<string, unknown>) => {
  const game = liveGame()?.game;
  // A phone may still hold the code of an earlier game, whose seats mean nothing in this one.
  if (!game || data.gameCode !== game.code) {
    phone.emit('resume-failed', { message: GAME_NOT_ACTIVE_MESSAGE });
    return;
  }
  const protocol = pageProtocol(data);
  if (callFromOldPage(protocol, autoMarkOnNow())) {
    // Unlike a failed resume this leaves the phone its saved game, so that the refreshed page finds its marks.
    phone.emit('request-response', { status: 'no_game', message: OLD_PAGE_MESSAGE });
    return;
  }
  const seat = seatOf(game.id, data.playerId);
  if (!seat) {
    phone.emit('resume-failed', { message: PLAYER_NOT_FOUND_MESSAGE });
    return;
  }
  const playerId = seat.id;
  // This has to come before the seat is taken, or a removed player would be back in its room and
  // hear its news.
  if (seat.status === 'removed') {
    phone.emit('removed-by-host', { playerId });
    return;
  }
  // A seat that has a Pass keeps it, and the code is not even looked at, so it costs no guess.
  const passId = seat.pass_id ? null : namedPass(phone, data.passCode, seat.deviceId);
  if (passId) attachPass(game, seat, passId);

  takeSeat(phone, game, playerId, protocol);
  phone.emit('settings', getCurrentSettings());
  if (seat.status === 'accepted') {
    // The hand comes from the saved seat, so changes that the host made while the phone was away
    // are in it.
    sendSeat(phone, game, seat, cardsForPhone(game.playlistId, issuedCardsOf(seat)), { protocol });
  } else if (seat.status === 'denied') {
    phone.emit('request-response', { status: 'denied', playerName: seat.name, playerId });
  } else {
    phone.emit('request-pending', { playerId });
  }
};

/**
 * An error ends here in the log and does not reach whoever handed over the request.
 */
export const resumeSession = (phone: PhoneConnection<HostEvents>, data: Record<string, unknown>) => {
  try {
    resume(phone, data);
  } catch (error) {
    console.error('Resume failed:', errorMessage(error));
  }
};
