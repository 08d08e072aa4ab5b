/** One connection of a phone: it signs in, with the PIN that the laptop shows or the pass that it got for it, and presses. */
import { errorMessage } from '../../lib/common/error-message.ts';
import { parseRemoteCommand } from '../../lib/remote/remote-commands.ts';
import { createPinGuard } from '../../lib/remote/remote-pin.ts';
import { push } from '../shell/index.ts';
import { mainWindow } from '../windows/index.ts';
import { sendRemoteBingo } from './bingo.ts';
import { runRemoteCommand } from './commands.ts';
import { isIn, letIn, type RemotePhone, remoteNotice, sendRemoteStatus } from './phones.ts';

/** Then the connection ends, and the page does not come back by itself. */
const FAILED_SIGN_INS = 5;

export const remotePinGuard = createPinGuard();

export const sendRemotePinFailures = () =>
  push(mainWindow(), 'remote-pin-failures', { count: remotePinGuard.failures() });

const answerSignIns = (phone: RemotePhone, run: { pin: string; session: string }) => {
  let failed = 0;
  phone.on('authenticate', (data: unknown) => {
    const sent = Object(data) as Record<string, unknown>;
    // A page of an earlier run: the PIN it brings was right then, and is no guess.
    if (typeof sent.session === 'string' && sent.session !== run.session) {
      phone.emit('auth-result', { success: false, stale: true });
      return;
    }
    const pass = remotePinGuard.checkPass(sent.pass) ? sent.pass : null;
    const pin = typeof sent.pin === 'string' ? sent.pin : '';
    const verdict = pin && !pass ? remotePinGuard.check(pin, run.pin) : 'wrong';
    if (pass || verdict === 'ok') {
      letIn(phone);
      phone.emit('auth-result', { success: true, pass: pass ?? remotePinGuard.issuePass() });
      sendRemoteStatus(phone);
      sendRemoteBingo(phone);
      return;
    }
    failed += 1;
    phone.emit('auth-result', { success: false, locked: verdict === 'locked', closed: verdict === 'closed' });
    if (pin) sendRemotePinFailures();
    if (failed >= FAILED_SIGN_INS) phone.disconnect(true);
  });
};

const press = (data: unknown, heard: unknown) => {
  const command = parseRemoteCommand(data);
  if (!command) return;
  console.log('Command received from phone:', command.action);
  if (typeof heard === 'function') heard();
  try {
    runRemoteCommand(command);
  } catch (error) {
    console.error('Mobile remote: command failed:', errorMessage(error));
    remoteNotice('That did not work. Try it on the laptop.');
  }
};

/** Answers a phone that reached the run of the remote with this PIN. Until it has signed in, it gets nothing for what it says. */
export const welcomePhone = (phone: RemotePhone, run: { pin: string; session: string }) => {
  console.log('Mobile remote connected');
  answerSignIns(phone, run);
  phone.on('refresh', () => {
    if (!isIn(phone)) return;
    sendRemoteBingo(phone);
    sendRemoteStatus(phone);
  });
  phone.on('command', (data: unknown, heard: unknown) => {
    if (isIn(phone)) press(data, heard);
  });
};
