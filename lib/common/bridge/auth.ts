import { as, type LaterPush, type LaterRequest, push, request } from './define.ts';

/** Signing in and up, setting, forgetting and resetting the password, the stored token, and the two pushes that end the host's sign-in. */
export const auth = {
  login: request('login', as<LaterRequest>(), ['email', 'password']),
  signup: request('signup', as<LaterRequest>()),
  setPassword: request('set-password', as<LaterRequest>()),
  forgotPassword: request('forgot-password', as<LaterRequest>()),
  resetPassword: request('reset-password', as<LaterRequest>()),
  getToken: request('get-token', as<LaterRequest>()),
  clearToken: request('clear-token', as<LaterRequest>()),
  onTokenExpired: push('token-expired', as<LaterPush>()),
  onTokenForbidden: push('token-forbidden', as<LaterPush>()),
};
