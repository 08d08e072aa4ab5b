import type {
  Credentials,
  NewAccountDetails,
  NewPassword,
  PasswordAnswer,
  PasswordReset,
  ResetAnswer,
  SignInAnswer,
  SignUpAnswer,
} from '../account/sign-in.ts';
import { as, push, request } from './define.ts';

/** Signing in and up, the password, and the end of a session. */
export const auth = {
  login: request('login', as<(credentials: Credentials) => SignInAnswer>(), ['email', 'password']),
  signup: request('signup', as<(details: NewAccountDetails) => SignUpAnswer>()),
  setPassword: request('set-password', as<(password: NewPassword) => PasswordAnswer>()),
  forgotPassword: request('forgot-password', as<(account: { email: string }) => ResetAnswer>()),
  resetPassword: request('reset-password', as<(reset: PasswordReset) => ResetAnswer>()),
  getToken: request('get-token', as<() => string | null>()),
  clearToken: request('clear-token', as<() => { success: true }>()),
  onTokenExpired: push('token-expired', as<() => void>()),
  onTokenForbidden: push('token-forbidden', as<(refusal: { message?: string }) => void>()),
};
