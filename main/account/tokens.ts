/**
 * The host's two tokens. The run has them in memory, and the database keeps them for the next one, encrypted, as soon as it
 * can be written: no full disk and no backup program signs anybody out. Pages never see the refresh token.
 */
import { errorMessage } from '../../lib/common/error-message.ts';
import { db, row, run, transaction } from '../database/index.ts';
import { decryptString, encryptString } from '../shell/index.ts';

interface Tokens {
  readonly token: string | null;
  readonly refreshToken: string | null;
}

const NOBODY: Tokens = { token: null, refreshToken: null };

/** A database that is busy holds up the whole core for a moment, so it is not tried too often. */
const TRY_AGAIN_MS = 30_000;

/** A token as older versions stored it: readable. */
const PLAIN_TOKEN = /^[\w-]+\.[\w-]+\.[\w-]+$/;

/** Each database has a session of its own. */
let session: { readonly database: typeof db; readonly tokens: Tokens } | undefined;
let notStored: NodeJS.Timeout | undefined;

const store = () => {
  clearTimeout(notStored);
  notStored = undefined;
  const { token, refreshToken } = currentTokens();
  const sealed = (text: string | null) => text && encryptString(text);
  try {
    transaction(() => {
      run('INSERT OR IGNORE INTO auth_tokens (id) VALUES (1)');
      run('UPDATE auth_tokens SET authToken = ?, refreshToken = ? WHERE id = 1', sealed(token), sealed(refreshToken));
    });
  } catch (error) {
    console.warn('The session is not stored yet:', errorMessage(error));
    notStored = setTimeout(store, TRY_AGAIN_MS).unref();
  }
};

/** Takes up what an earlier run stored. Nobody is signed in by a token that this computer's user cannot decrypt. */
const load = (): Tokens => {
  const stored = row<Tokens>('SELECT authToken AS token, refreshToken FROM auth_tokens WHERE id = 1') ?? NOBODY;
  const isPlain = (text: string | null) => PLAIN_TOKEN.test(text ?? '');
  const opened = (text: string | null) => text && (isPlain(text) ? text : decryptString(text));
  const tokens = { token: opened(stored.token), refreshToken: opened(stored.refreshToken) };
  session = { database: db, tokens };
  if (isPlain(stored.token) || isPlain(stored.refreshToken)) store();
  return tokens;
};

const currentTokens = (): Tokens => {
  if (!db) return NOBODY;
  if (session?.database === db) return session.tokens;
  try {
    return load();
  } catch {
    return NOBODY;
  }
};

export const getAuthToken = () => currentTokens().token;
export const getRefreshToken = () => currentTokens().refreshToken;

/** Changes the tokens that are named and leaves the other alone; an empty one is removed. */
export const writeAuthTokens = (changes: { token?: string | null | undefined; refreshToken?: string | null }) => {
  if (!db) return;
  const { token, refreshToken } = { ...currentTokens(), ...changes };
  session = { database: db, tokens: { token: token || null, refreshToken: refreshToken || null } };
  store();
};

/** For the end of the run: what could not be stored until now gets its last chance. */
export const storeTokensAtLast = () => {
  if (notStored) store();
};
