/** A player calls bingo: the call is checked for what it may do, kept, and put before the host. */
import { randomUUID } from 'node:crypto';
import { errorMessage } from '../../lib/common/error-message.ts';
import type { BingoCallRecord } from '../../lib/common/phone-game/answers.ts';
import {
  BINGO_CALLED_MESSAGE,
  CALL_FAILED_MESSAGE,
  CALL_LATE_MESSAGE,
  CALL_LOCKED_MESSAGE,
  CALL_REFRESH_MESSAGE,
  CALL_WAITING_MESSAGE,
  INVALID_CARD_MESSAGE,
  OLD_PAGE_MESSAGE,
  PLAYER_NOT_ACCEPTED_MESSAGE,
  PLAYER_NOT_FOUND_MESSAGE,
} from '../../lib/common/phone-game/messages.ts';
import type { phoneArgs } from '../../lib/common/phone-game/phone-args.ts';
import type { CallAnswer, HostEvents } from '../../lib/common/phone-game/protocol.ts';
import type { PhoneConnection } from '../../lib/common/relay/phones.ts';
import {
  callFromOldPage,
  callLocked,
  noteCall,
  pageProtocol,
  secondCallWaits,
} from '../../lib/phone-game/played-songs.ts';
import { insertRow, row } from '../database/index.ts';
import { announce } from '../events.ts';
import { push } from '../shell/index.ts';
import {
  bingoCallsWindow,
  bingoCallsWindowLoaded,
  gameBroadcastWindow,
  openBingoCallsWindow,
} from '../windows/index.ts';
import { type LiveGame, liveGame } from './live-game.ts';
import { autoMarkOnNow, patternKeyNow, verdictRests } from './rules-now.ts';
import { issuedCardsOf, type Seat, seatOf } from './seats.ts';

/** A call sent again within this time is the same one, repeated over a poor connection. */
const REPEAT_MS = 10_000;

/**
 * The flags are spread in only when given, so a plain refusal holds nothing but `success` and
 * `error`.
 */
const refused = (error: string, why: { locked?: true; refresh?: true } = {}) => ({ success: false, ...why, error });

/**
 * A row stays in the table until its call is checked, withdrawn or cleared, so finding one for any
 * card means that this player still waits.
 */
const waitingCall = (gameId: string, playerId: string) =>
  !!row('SELECT 1 FROM bingo_calls WHERE gameId = ? AND playerId = ? LIMIT 1', gameId, playerId);

/**
 * Times are compared as text, which works because `toISOString` gives UTC at a fixed width. A call
 * at 20:00:00.000 counts as repeated up to 20:00:09.999; at 20:00:10.000 the limit equals its time
 * and the same card makes a new call.
 */
const calledJustNow = (gameId: string, playerId: string, cardNumber: number) =>
  !!row(
    'SELECT 1 FROM bingo_calls WHERE gameId = ? AND playerId = ? AND cardNumber = ? AND timeCalled > ? LIMIT 1',
    gameId,
    playerId,
    cardNumber,
    new Date(Date.now() - REPEAT_MS).toISOString(),
  );

const showHost = (call: BingoCallRecord) => {
  const window = bingoCallsWindow();
  if (window) push(window, 'new-bingo-call', call);
  // It asks for every waiting call as it loads.
  else
    openBingoCallsWindow().catch((error) =>
      console.error('The bingo calls are not on the screen:', errorMessage(error)),
    );
};

const storeCall = ({ game, phones, showBingoAlert }: LiveGame, seat: Seat, cardNumber: number, autoMarkOn: boolean) => {
  // Made once, so that the row, the noted call and the host's window share one id and one time.
  const call = { callId: randomUUID(), timeCalled: new Date().toISOString(), playerId: seat.id, cardNumber };
  insertRow('bingo_calls', {
    id: call.callId,
    gameId: game.id,
    playerId: call.playerId,
    cardNumber,
    timeCalled: call.timeCalled,
  });
  announce('round-changed');
  // Keeps the auto-mark state and the pattern of this moment under the call's id. A song or a
  // setting may change before the host checks it, and `tellLoser` then passes the values of that
  // later moment.
  noteCall(game, call.callId, { autoMarkOn, pattern: patternKeyNow() });
  showHost({ ...call, playerName: seat.name, issuedCards: issuedCardsOf(seat) });
  phones.emit('bingo-called', { message: BINGO_CALLED_MESSAGE });
  // `clearUnlessWaiting` goes by this flag: left unset, the alert would stay on the phones after
  // the last call has gone.
  game.alertOnPhones = true;
  if (showBingoAlert) push(gameBroadcastWindow(), 'show-bingo-alert');
};

/**
 * Nothing is stored before the last step, so a refused or repeated call raises no alert. The order
 * decides which message a player reads when several reasons apply: a locked player hears of the
 * lock before being told to refresh the page.
 */
const answerCall = (
  phone: PhoneConnection<HostEvents>,
  data: Record<string, unknown>,
  canAnswer: boolean,
): CallAnswer => {
  const live = liveGame();
  const seat = live && seatOf(live.game.id, data.playerId);
  if (!live || !seat) return refused(PLAYER_NOT_FOUND_MESSAGE);
  if (seat.status !== 'accepted') return refused(PLAYER_NOT_ACCEPTED_MESSAGE);
  const { game } = live;
  // The strict comparison turns an unknown value into one of the seat's own numbers: with cards 1
  // and 2, both 3 and the text '1' find nothing.
  const cardNumber = issuedCardsOf(seat).find((card) => card === data.cardNumber);
  if (cardNumber === undefined) return refused(INVALID_CARD_MESSAGE);

  const autoMarkOn = autoMarkOnNow();
  if (callLocked(game, seat.id)) return refused(CALL_LOCKED_MESSAGE, { locked: true });
  // Each call is an alert on every phone of the room.
  if (game.refusedBy.get(seat.id) === verdictRests(game, seat)) return refused(CALL_LATE_MESSAGE);
  if (callFromOldPage(pageProtocol(data), autoMarkOn)) {
    // A phone that sent no callback would never see the refusal below, so it gets the notice as an
    // event.
    if (!canAnswer) phone.emit('request-response', { status: 'no_game', message: OLD_PAGE_MESSAGE });
    return refused(CALL_REFRESH_MESSAGE, { refresh: true });
  }
  if (secondCallWaits(autoMarkOn, waitingCall(game.id, seat.id), bingoCallsWindowLoaded())) {
    return { success: true, duplicate: true, waiting: true, message: CALL_WAITING_MESSAGE };
  }
  // Answers with success, so a phone that lost the first answer is not told of a failure, and the
  // room gets no second alert.
  if (calledJustNow(game.id, seat.id, cardNumber)) return { success: true, duplicate: true };
  storeCall(live, seat, cardNumber, autoMarkOn);
  return { success: true };
};

/**
 * The reply goes out after the `try`, so a failure while the call is handled still gives the phone
 * one answer.
 */
export const callBingo = (phone: PhoneConnection<HostEvents>, { data, answer }: ReturnType<typeof phoneArgs>) => {
  let reply: CallAnswer;
  try {
    reply = answerCall(phone, data, !!answer);
  } catch (error) {
    console.error('Bingo call failed:', errorMessage(error));
    reply = refused(CALL_FAILED_MESSAGE);
  }
  answer?.(reply);
};
