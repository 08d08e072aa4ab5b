/** What a phone can ask for once it is connected to the game. None of its messages may end in an error of the core. */
import { errorMessage } from '../../lib/common/error-message.ts';
import { phoneArgs } from '../../lib/common/phone-game/phone-args.ts';
import type { HostEvents, PhoneEvents, SettingsAnswer } from '../../lib/common/phone-game/protocol.ts';
import type { PhoneConnection } from '../../lib/common/relay/phones.ts';
import { inTurns } from '../../lib/phone-game/in-turns.ts';
import { callBingo } from './call.ts';
import { joinRequest } from './join.ts';
import { noteGone } from './left-behind.ts';
import { liveGame } from './live-game.ts';
import { resumeSession } from './resume.ts';
import { seatOfConnection } from './seats.ts';
import { getCurrentSettings } from './settings-message.ts';

/**
 * Without a callback there is nobody to answer. Otherwise the phone gets the settings or an error
 * it can read, also when reading them throws.
 */
const answerSettings = ({ answer }: ReturnType<typeof phoneArgs>) => {
  if (!answer) return;
  if (!liveGame()) return answer({ error: 'No active game' });
  let settings: SettingsAnswer;
  try {
    settings = getCurrentSettings();
  } catch (error) {
    console.error('get-settings failed:', errorMessage(error));
    settings = { error: 'Settings unavailable' };
  }
  answer(settings);
};

const greet = (phone: PhoneConnection<HostEvents>) => {
  try {
    phone.emit('settings', getCurrentSettings());
  } catch (error) {
    // The phone asks for them once more by itself.
    console.error('Settings on connect failed:', errorMessage(error));
  }
};

/**
 * The game and the seat may both be absent, as a phone can leave before it has joined; then there
 * is nothing to note.
 */
const letGo = (phone: PhoneConnection<HostEvents>) => {
  const [game, playerId] = [liveGame()?.game, seatOfConnection(phone)];
  try {
    if (game && playerId) noteGone(game, playerId, phone);
  } catch (error) {
    console.error('A phone has left, and its request stays:', errorMessage(error));
  }
};

/**
 * Shared by all connections, with the phone as the key to its own turns.
 */
const inTurn = inTurns();

/**
 * The greeting is handed to `inTurn` before any listener exists, so it stands ahead of the phone's
 * first request.
 */
export const welcomePhone = (phone: PhoneConnection<HostEvents>) => {
  inTurn(phone, () => greet(phone));
  // Raw values are parsed inside the turn, and the handlers receive `data` and `answer` instead of
  // what the phone sent.
  const listen = (event: keyof PhoneEvents, answer: (message: ReturnType<typeof phoneArgs>) => void) =>
    phone.on(event, (...values) => inTurn(phone, () => answer(phoneArgs(values))));
  listen('join-request', ({ data }) => joinRequest(phone, data));
  listen('resume-session', ({ data }) => resumeSession(phone, data));
  // Gets the whole message, as `callBingo` replies through the callback; joining and resuming are
  // given the data alone.
  listen('call-bingo', (message) => callBingo(phone, message));
  listen('get-settings', answerSettings);
  // Runs at once, outside the turns, and carries no message to parse.
  phone.on('disconnect', () => letGo(phone));
};
