/** Signing in, creating an account, and the password. None of these requests can end a session. */
import { failureMessage, serverWords } from '../../lib/account/failure-message.ts';
import type {
  Credentials,
  NewAccountDetails,
  NewPassword,
  PasswordAnswer,
  PasswordReset,
  RequestFailed,
  ResetAnswer,
  SignInAnswer,
  SignUpAnswer,
} from '../../lib/common/account/sign-in.ts';
import { errorMessage } from '../../lib/common/error-message.ts';
import { config } from '../configuration/index.ts';
import { handle } from '../shell/index.ts';
import { getDeviceId } from './device-id.ts';
import { expectProfileOf } from './profile.ts';
import { setAuthTokens } from './session.ts';

const TIMEOUT = 10_000;
const TIMED_OUT = 'Request timed out. Check your connection or server status.';

const post = (path: string, payload: object, signal: AbortSignal) =>
  fetch(`${config.SERVER_URL}${path}`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(payload),
    signal,
  });

/** Sends `payload` and answers what `use` makes of the server's record; a failure is named after `action` in the log. */
const request = async <Sent extends object, Received, Answer>(
  action: string,
  path: string,
  payload: () => Sent,
  use: (received: Received, sent: Sent) => Answer,
): Promise<Answer | RequestFailed> => {
  // Covers the body as well as the headers: the same signal ends a `json()` that stalls.
  const signal = AbortSignal.timeout(TIMEOUT);
  let unanswered = false;
  try {
    const sent = payload();
    // Set after the payload is built, so a missing device id is an ordinary failure. It stays true
    // through a dropped connection, a time-out or a body that is not JSON, and is cleared once a
    // record was read, even a refusal.
    unanswered = true;
    const answer = await post(path, sent, signal);
    const received = ((await answer.json()) ?? {}) as Received;
    unanswered = false;
    // The server's own words come first: a 401 with 'Wrong password' answers just that, a 500
    // without a message 'Login failed'.
    if (!answer.ok) throw new Error(serverWords(received) ?? `${action} failed`);
    return use(received, sent);
  } catch (error) {
    console.error(`${action} error:`, errorMessage(error));
    // An abort surfaces as an error with words of its own, so the signal decides the sentence.
    // `unanswered` is absent from the answer when it is false.
    return { error: signal.aborted ? TIMED_OUT : failureMessage(error), ...(unanswered && { unanswered }) };
  }
};

/**
 * Throws inside the `try` of `request` and before anything is sent, so the page gets the sentence
 * as its answer.
 */
const knownDevice = (): string => {
  const id = getDeviceId();
  if (!id) throw new Error('Device ID not found in local profile');
  return id;
};

const login = ({ email, password }: Credentials): Promise<SignInAnswer> =>
  request(
    'Login',
    '/auth/login',
    () => ({ email, password, device_id: knownDevice() }),
    ({ token, refreshToken }: { token?: string; refreshToken?: string }) => {
      // Comes after the status check, so a refused login leaves the present tokens alone.
      setAuthTokens(token, refreshToken);
      expectProfileOf(email);
      return { success: true as const, token };
    },
  );

/**
 * The `device_id` in the answer is the one that was sent, not one from the server; `setPassword`
 * takes it from its caller.
 */
const signUp = ({ email, businessname, firstname, lastname }: NewAccountDetails): Promise<SignUpAnswer> =>
  request(
    'Signup',
    '/auth/signup',
    () => ({ email, businessname, firstname, lastname, device_id: knownDevice() }),
    ({ id }: { id: string }, { device_id }) => ({ success: true as const, id, device_id }),
  );

const setPassword = ({ email, password, device_id }: NewPassword): Promise<PasswordAnswer> =>
  request(
    'Set password',
    '/auth/set-password',
    () => ({ email, password, device_id }),
    () => ({ success: true as const }),
  );

/** The server's record as it stands, or why there is none. */
const postAuthJson = async (path: string, payload: object): Promise<ResetAnswer> => {
  const signal = AbortSignal.timeout(TIMEOUT);
  try {
    const answer = await post(path, { ...payload, device_id: getDeviceId() }, signal);
    // A body that is null or not JSON becomes an empty record, so an HTML page with status 502 is
    // told as 'HTTP error: 502'.
    const record = ((await answer.json().catch(() => null)) ?? {}) as ResetAnswer;
    // The catch above also swallows an abort while the body is read. Without this line a 200 cut
    // off by the deadline would pass for an empty record, and so for a success.
    signal.throwIfAborted();
    return answer.ok ? record : { error: serverWords(record) ?? `HTTP error: ${answer.status}` };
  } catch (error) {
    return { error: signal.aborted ? TIMED_OUT : failureMessage(error) };
  }
};

export const registerSignIn = () => {
  handle('login', (_caller, credentials) => login(credentials));
  handle('signup', (_caller, details) => signUp(details));
  handle('set-password', (_caller, password) => setPassword(password));
  // Picks out the email, so a password that a page sends along does not travel.
  handle('forgot-password', (_caller, { email }) => postAuthJson('/auth/forgot-password', { email }));
  // The new password may come under either name; `new_password` wins unless it is undefined.
  handle('reset-password', (_caller, { email, otp, newPassword, new_password = newPassword }: PasswordReset) =>
    postAuthJson('/auth/reset-password', { email, otp, new_password }),
  );
};
