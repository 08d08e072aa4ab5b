/*
 * Answers the account server's sign-in calls on top of `accounts`, which holds the accounts and
 * sessions. A new account takes two calls, signup and then set-password, before login can give it
 * tokens; refresh and logout work on the session that follows. A forgotten password goes through a
 * code that is logged, kept in `resetCodes` and handed back with the new password. Whatever cannot
 * be done is thrown as a `Refusal`, which the server turns into the answer.
 */
import { randomInt } from 'node:crypto';
import { Refusal } from '../lib/http/refusal.ts';
import type { Accounts } from './accounts.ts';
import { type Routes, text } from './routes.ts';

const SHORTEST_PASSWORD = 6;
const RESET_CODE_LIFE = 15 * 60_000;

/**
 * Returns the password untrimmed, unlike `text`, because login compares it as typed too: spaces at
 * its ends count.
 */
const newPassword = (value: unknown): string => {
  if (typeof value === 'string' && value.length >= SHORTEST_PASSWORD) return value;
  throw new Refusal(400, `Choose a password of at least ${SHORTEST_PASSWORD} characters.`);
};

export const signInRoutes = (accounts: Accounts, log: (line: string) => void): Routes => {
  // By account id, in memory alone, so codes do not outlive the run.
  const resetCodes = new Map<string, { code: string; until: number }>();

  return {
    'POST /auth/signup': ({ body }) => {
      const email = text(body.email);
      const businessname = text(body.businessname);
      if (!email.includes('@')) throw new Refusal(400, 'Enter a valid e-mail address.');
      if (!businessname) throw new Refusal(400, 'Enter the name of your business.');
      const names = { businessname, firstname: text(body.firstname), lastname: text(body.lastname) };
      const known = accounts.find(email);
      // Only a password makes an address taken. Without one, signup may be repeated and returns
      // the same id with the newer names.
      if (known?.password) throw new Refusal(409, 'There is an account with this e-mail address already.');
      // A creation that stopped before the password was chosen goes on with the same account.
      const account = known ? Object.assign(known, names) : accounts.add({ ...names, email, organisation_id: null });
      return { id: account.id };
    },

    'POST /auth/set-password': ({ body }) => {
      const account = accounts.find(text(body.email));
      if (!account) throw new Refusal(404, 'There is no account with this e-mail address.');
      if (account.password) throw new Refusal(409, 'This account has a password already.');
      accounts.setPassword(account, newPassword(body.password));
      return {};
    },

    'POST /auth/login': ({ body }) => {
      const account = accounts.find(text(body.email));
      if (!account || !accounts.hasPassword(account, String(body.password))) {
        throw new Refusal(401, 'The e-mail address or the password is wrong.');
      }
      return accounts.signIn(account, text(body.device_id));
    },

    'POST /auth/refresh': ({ body }) => {
      const tokens = accounts.renew(text(body.refreshToken));
      if (!tokens) throw new Refusal(401, 'This session has ended.');
      return tokens;
    },

    'POST /auth/logout': (call) => {
      accounts.signOut(call.signedIn().session);
      return {};
    },

    'POST /auth/forgot-password': ({ body }) => {
      const account = accounts.find(text(body.email));
      if (account) {
        // `randomInt` leaves out its upper bound, so this is 0 to 999999; 4217 becomes `004217`.
        const code = String(randomInt(1_000_000)).padStart(6, '0');
        // A second request replaces the first code and starts its fifteen minutes anew.
        resetCodes.set(account.id, { code, until: Date.now() + RESET_CODE_LIFE });
        log(`Reset code for ${account.email}: ${code}`);
      }
      return { message: 'If there is an account with this address, a code is on its way.' };
    },

    'POST /auth/reset-password': ({ body }) => {
      const account = accounts.find(text(body.email));
      const sent = account && resetCodes.get(account.id);
      if (!sent || sent.until < Date.now() || sent.code !== text(body.otp)) {
        throw new Refusal(400, 'This code is wrong or too old.');
      }
      // A password that is too short throws here, before the code is deleted, so the same code can
      // be tried again with a longer one.
      accounts.setPassword(account, newPassword(body.new_password));
      resetCodes.delete(account.id);
      return { message: 'Password updated' };
    },

    'GET /auth/check-user': ({ query }) => ({ exists: !!accounts.find(text(query.get('email'))) }),
  };
};
