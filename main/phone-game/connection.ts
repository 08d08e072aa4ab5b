/** What a phone can ask for once it is connected to the game. None of its messages may end in an error of the core. */
import { errorMessage } from '../../lib/common/error-message.ts';
import { phoneArgs } from '../../lib/common/phone-game/phone-args.ts';
import type { HostEvents, SettingsAnswer } from '../../lib/common/phone-game/protocol.ts';
import type { PhoneConnection } from '../../lib/common/relay/phones.ts';
import { callBingo } from './call.ts';
import { joinRequest } from './join.ts';
import { liveGame } from './live-game.ts';
import { resumeSession } from './resume.ts';
import { getCurrentSettings } from './settings-message.ts';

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

export const welcomePhone = (phone: PhoneConnection<HostEvents>) => {
  try {
    phone.emit('settings', getCurrentSettings());
  } catch (error) {
    // The phone asks for them once more by itself.
    console.error('Settings on connect failed:', errorMessage(error));
  }
  phone.on('join-request', (...values) => joinRequest(phone, phoneArgs(values).data));
  phone.on('resume-session', (...values) => resumeSession(phone, phoneArgs(values).data));
  phone.on('call-bingo', (...values) => callBingo(phone, phoneArgs(values)));
  phone.on('get-settings', (...values) => answerSettings(phoneArgs(values)));
};
