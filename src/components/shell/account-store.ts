import { createStore } from 'zustand/vanilla';
import type { Profile } from '../../../lib/common/account/profile.ts';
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

export const signUp = async ({ businessName, firstName, lastName, email, password }: NewAccount): Promise<boolean> => {
  setState({ isLoading: true, loginError: null });
  try {
    const created = await coreAPI.auth.signup({
      email,
      businessname: businessName,
      firstname: firstName,
      lastname: lastName,
    });
    if (!created?.success || created.error) return fail(created?.error || SIGN_UP_FAILED);
    const secured = await coreAPI.auth.setPassword({ email, password, device_id: created.device_id });
    if (secured?.error) return fail(secured.error);
    const profile = await coreAPI.profile.get();
    if (profile?.id) await coreAPI.profile.update({ id: profile.id, businessName, email, firstName, lastName });
    return await login(email, password);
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
