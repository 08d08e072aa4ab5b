/** The PIN screen, and the pass that spares the host from seeing it again. */
import type { SignInAnswer } from '../lib/common/remote/protocol.ts';
import { storage } from '../public/shared/storage/store.ts';
import { byId } from './by-id.ts';
import { socket } from './socket.ts';

const SESSION_KEY = 'taveloRemoteSession';
const PIN_KEY = 'taveloRemotePin';
const PASS_KEY = 'taveloRemotePass';

/** A lock lasts a minute at first. */
const RETRY_AFTER_LOCK_MS = 61_000;

const pinScreen = byId('pin-screen');
const pinField = byId<HTMLInputElement>('pin-input');
const pinError = byId('pin-error');
const remoteScreen = byId('remote-screen');

/** The run of the remote that this page belongs to. What opened an earlier one opens this one no more. */
const session = document.body.dataset.session ?? '';
if (storage.get(SESSION_KEY) !== session) {
  storage.remove(PIN_KEY);
  storage.remove(PASS_KEY);
  storage.set(SESSION_KEY, session);
}

let pin = storage.get(PIN_KEY) ?? '';
let pass = storage.get(PASS_KEY) ?? '';
/** As typed, until the laptop has answered. */
let pendingPin = '';
let retry: number | undefined;

/** On every new connection, as the laptop forgets a phone with its connection. */
export const signIn = () => {
  if (pendingPin) socket.emit('authenticate', { pin: pendingPin, session });
  else if (pin || pass) socket.emit('authenticate', { pin, pass, session });
};

const keep = (key: string, value: string) => (value ? storage.set(key, value) : storage.remove(key));

const letIn = (newPass: string) => {
  if (pendingPin) pin = pendingPin;
  pendingPin = '';
  if (newPass) {
    pass = newPass;
    // Whoever picks the phone up is not to read it from there.
    pin = '';
  }
  keep(PIN_KEY, pin);
  keep(PASS_KEY, pass);
  pinScreen.hidden = true;
  remoteScreen.hidden = false;
};

const askForPin = (message: string) => {
  pendingPin = '';
  remoteScreen.hidden = true;
  pinScreen.hidden = false;
  pinError.textContent = message;
};

const waitForLock = () => {
  askForPin('Too many wrong PINs. Try again in a minute.');
  if (retry !== undefined || !(pin || pass)) return;
  retry = setTimeout(() => {
    retry = undefined;
    if (socket.connected) signIn();
  }, RETRY_AFTER_LOCK_MS);
};

const startOver = () => {
  pin = '';
  pass = '';
  storage.remove(PIN_KEY);
  storage.remove(PASS_KEY);
  askForPin('Incorrect PIN. Try again.');
  pinField.value = '';
  pinField.focus();
};

const hearAnswer = (answer: SignInAnswer) => {
  if (answer.success) return letIn(answer.pass);
  // The new page brings the new run along, and asks for its PIN.
  if (answer.stale) return location.reload();
  if (answer.closed) return askForPin('Too many wrong PINs. On the laptop, stop and start the remote for a new PIN.');
  if (answer.locked) return waitForLock();
  startOver();
};

export const followSignIn = () => {
  socket.on('auth-result', hearAnswer);
  pinScreen.addEventListener('submit', (event) => {
    event.preventDefault();
    const typed = pinField.value.trim();
    if (typed.length !== 4) {
      pinError.textContent = 'Please enter a 4-digit PIN.';
      return;
    }
    pinError.textContent = '';
    pendingPin = typed;
    // The laptop hangs up after a few wrong PINs.
    if (socket.connected) signIn();
    else socket.connect();
  });
};
