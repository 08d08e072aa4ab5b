/** The accounts and who is signed in to them. Passwords and refresh tokens are kept as digests only. */
import { createHash, createHmac, randomBytes, randomUUID, scryptSync, timingSafeEqual } from 'node:crypto';
import { openRecords } from './records.ts';

export interface Account {
  id: string;
  email: string;
  businessname: string;
  firstname: string;
  lastname: string;
  organisation_id: string | null;
  /** Salt and digest; null until the host has chosen a password. */
  password: string | null;
}

export interface Session {
  id: string;
  accountId: string;
  deviceId: string;
  refreshDigest: string;
}

const digest = (value: string) => createHash('sha256').update(value).digest('hex');

const passwordDigest = (password: string, salt: string) => scryptSync(password, salt, 32).toString('hex');

const base64url = (value: unknown) => Buffer.from(JSON.stringify(value)).toString('base64url');

export const openAccounts = (folder: string | undefined, tokenLifeSeconds: () => number) => {
  const { content, save } = openRecords(folder, 'accounts', {
    secret: randomBytes(32).toString('hex'),
    accounts: [] as Account[],
    sessions: [] as Session[],
  });

  // Rests on the stored secret: with another secret, each access token issued before would be
  // refused by read.
  const signature = (signed: string) => createHmac('sha256', content.secret).update(signed).digest('base64url');

  // The token names the session, not the account. Read looks both up again, so signing out ends a
  // token before its time is up.
  const accessToken = ({ id }: Session) => {
    const issued = Math.floor(Date.now() / 1000);
    // Both times are in whole seconds. Issued at 1000 with a life of 60, the token has exp 1060,
    // and read refuses it from 1,060,000 ms on.
    const claims = { sid: id, iat: issued, exp: issued + tokenLifeSeconds() };
    const signed = `${base64url({ alg: 'HS256', typ: 'JWT' })}.${base64url(claims)}`;
    return `${signed}.${signature(signed)}`;
  };

  /** A new pair for the session; the refresh token before it is spent. */
  const issueTokens = (session: Session) => {
    const refreshToken = randomBytes(32).toString('base64url');
    // Overwriting the digest is what spends the previous refresh token, as renew finds a session
    // by this value alone.
    session.refreshDigest = digest(refreshToken);
    save();
    return { token: accessToken(session), refreshToken };
  };

  return {
    save,
    // Works in any letter case because add stores the address in lower case.
    find: (email: string) => content.accounts.find((account) => account.email === email.toLowerCase()),

    // Does not look for an account with the same email; find would go on returning the earlier
    // one.
    add(details: Omit<Account, 'id' | 'password'>): Account {
      const account = { ...details, id: randomUUID(), email: details.email.toLowerCase(), password: null };
      content.accounts.push(account);
      save();
      return account;
    },

    setPassword(account: Account, password: string) {
      const salt = randomBytes(16).toString('hex');
      // The salt is hex and holds no colon, so hasPassword can split the two apart again.
      account.password = `${salt}:${passwordDigest(password, salt)}`;
      save();
    },

    hasPassword(account: Account, password: string): boolean {
      const [salt, stored] = account.password?.split(':') ?? [];
      // timingSafeEqual throws on unequal lengths; both sides are 32 bytes in hex, so 64
      // characters each. An account without a password has no parts and gets false before that.
      return !!salt && !!stored && timingSafeEqual(Buffer.from(stored), Buffer.from(passwordDigest(password, salt)));
    },

    signIn(account: Account, deviceId: string) {
      // The digest is only a placeholder here: issueTokens fills it in and saves the new session
      // along with it.
      const session = { id: randomUUID(), accountId: account.id, deviceId, refreshDigest: '' };
      content.sessions.push(session);
      return issueTokens(session);
    },

    /** Undefined for a refresh token that is unknown or was used before. */
    renew(refreshToken: string) {
      const session = content.sessions.find(({ refreshDigest }) => refreshDigest === digest(refreshToken));
      return session && issueTokens(session);
    },

    signOut({ id }: Session) {
      content.sessions = content.sessions.filter((session) => session.id !== id);
      save();
    },

    /** Whose access token this is; undefined when it is forged, has ended or belongs to a session that has. */
    read(token: string): { account: Account; session: Session } | undefined {
      const [header, claims, signed] = token.split('.');
      // The signature is checked before the claims are parsed, so JSON.parse sees only text that
      // was signed with this secret.
      if (!claims || signed !== signature(`${header}.${claims}`)) return undefined;
      const { sid, exp } = JSON.parse(Buffer.from(claims, 'base64url').toString());
      const session = exp * 1000 > Date.now() && content.sessions.find(({ id }) => id === sid);
      const account = session && content.accounts.find(({ id }) => id === session.accountId);
      return account ? { account, session } : undefined;
    },
  };
};

export type Accounts = ReturnType<typeof openAccounts>;
