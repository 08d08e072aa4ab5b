import { createStore } from 'zustand/vanilla';
import type { Profile } from '../../../lib/common/account/profile.ts';
import type { RequestFailed } from '../../../lib/common/account/sign-in.ts';
import { errorMessage } from '../../../lib/common/error-message.ts';

export interface NewAccount {
  readonly businessName: string;
  readonly firstName: string;
  readonly lastName: string;
  readonly email: string;
  readonly password: string;
}

export interface AccountState {
  /** The host's profile as the core last gave it. */
  readonly profile: Profile | null;
  /** The core holds a usable session; the console never holds its tokens. */
  readonly hasToken: boolean;
  /** A sign-in or an account creation is running. */
  readonly isLoading: boolean;
  readonly loginError: string | null;
  /** The first read of profile and session has finished. */
  readonly initialized: boolean;
}

const LOGIN_FAILED = 'Login failed';
const SIGN_UP_FAILED = 'The account could not be created';
const ENDED_WHILE_SIGNING_IN = 'Your session ended while signing in. Please try again.';
const SESSION_ENDED = 'Your session has ended. Please sign in again.';

/** What the console knows of the host's session and profile: one for each load of the page. */
export const accountStore = createStore<AccountState>(() => ({
  profile: null,
  hasToken: false,
  isLoading: false,
  loginError: null,
  initialized: false,
}));

const { getState, setState } = accountStore;

const readSession = async () => {
  const [profile, token] = await Promise.all([coreAPI.profile.get(), coreAPI.auth.getToken()]);
  return { profile, hasToken: Boolean(token) };
};

/** Ends a running sign-in or account creation with the message shown under its fields. */
const fail = (loginError: string): false => {
  setState({ isLoading: false, loginError });
  return false;
};

/** Reads profile and session, and follows both from then on. A push that comes during the read is newer than it. */
export const initialize = async () => {
  if (getState().initialized) return;
  let expired = false;
  let pushedProfile: Profile | null = null;
  const endSession = () => {
    expired = true;
    // A host who was in the middle of something reads on the sign-in screen why it is there.
    if (getState().hasToken) setState({ hasToken: false, loginError: SESSION_ENDED });
  };
  coreAPI.auth.onTokenExpired(endSession);
  coreAPI.auth.onTokenForbidden(endSession);
  coreAPI.profile.onUpdateFooter((profile) => {
    pushedProfile = profile;
    setState({ profile });
  });
  // A session that can't be read is none: the sign-in screen is where the host can do something about it.
  const session = await readSession().catch(() => ({ profile: null, hasToken: false }));
  setState({
    profile: pushedProfile ?? session.profile,
    hasToken: session.hasToken && !expired,
    initialized: true,
  });
};

export const login = async (email: string, password: string): Promise<boolean> => {
  setState({ isLoading: true, loginError: null });
  try {
    const answer = await coreAPI.auth.login(email, password);
    if (!answer?.success || !answer.token) return fail(answer?.error || LOGIN_FAILED);
    await coreAPI.profile.sync();
    const session = await readSession();
    setState(session);
    if (!session.hasToken) return fail(ENDED_WHILE_SIGNING_IN);
    setState({ isLoading: false });
    return true;
  } catch (error) {
    return fail(errorMessage(error) || LOGIN_FAILED);
  }
};

const NOTHING_TAKEN = { email: '', steps: new Set<string>() };

/**
 * The steps that the server has taken for an address, or may have when the line broke before its answer. Refused at the next
 * press, such a step is behind us: the address is taken, and by this host.
 */
let taken = NOTHING_TAKEN;

const takeStep = async <Done extends { success: true }>(
  name: string,
  request: Promise<Done | RequestFailed>,
): Promise<Done | undefined> => {
  const answer = await request;
  if (answer?.success || answer?.unanswered) taken.steps.add(name);
  if (answer?.success) return answer;
  if (answer?.unanswered || !taken.steps.has(name)) throw new Error(answer?.error || SIGN_UP_FAILED);
};

export const signUp = async ({ businessName, firstName, lastName, email, password }: NewAccount): Promise<boolean> => {
  setState({ isLoading: true, loginError: null });
  if (taken.email !== email) taken = { email, steps: new Set() };
  try {
    const names = { businessname: businessName, firstname: firstName, lastname: lastName };
    const created = await takeStep('account', coreAPI.auth.signup({ email, ...names }));
    const profile = await coreAPI.profile.get();
    const device_id = created?.device_id ?? profile?.deviceId ?? undefined;
    await takeStep('password', coreAPI.auth.setPassword({ email, password, device_id }));
    if (profile?.id) await coreAPI.profile.update({ id: profile.id, businessName, email, firstName, lastName });
    const signedIn = await login(email, password);
    if (signedIn) taken = NOTHING_TAKEN;
    return signedIn;
  } catch (error) {
    return fail(errorMessage(error) || SIGN_UP_FAILED);
  }
};

export const logout = async () => {
  await coreAPI.auth.clearToken();
  // A call that the server refused meanwhile has told of an ended session.
  setState({ hasToken: false, loginError: null });
};

export const reloadProfile = async () => {
  const profile = await coreAPI.profile.get();
  if (profile) setState({ profile });
};
