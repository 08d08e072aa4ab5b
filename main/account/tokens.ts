/** The host's two tokens, encrypted in the database's one row for them. Pages never see the refresh token. */
import { db, row, run, transaction } from '../database/index.ts';
import { decryptString, encryptString } from '../shell/index.ts';

type Column = 'authToken' | 'refreshToken';

/** A token as older versions stored it: readable. */
const PLAIN_TOKEN = /^[\w-]+\.[\w-]+\.[\w-]+$/;

const write = (column: Column, token: string | null | undefined) =>
  run(`UPDATE auth_tokens SET ${column} = ? WHERE id = 1`, token ? encryptString(token) : null);

/** Null when there is no token, or none that this computer's user can decrypt. */
const read = (column: Column): string | null => {
  try {
    const stored = row<Record<Column, string | null>>('SELECT authToken, refreshToken FROM auth_tokens WHERE id = 1');
    if (!stored) return null;
    const readable = (['authToken', 'refreshToken'] as const).filter((name) => PLAIN_TOKEN.test(stored[name] ?? ''));
    for (const name of readable) write(name, stored[name]);
    const token = stored[column];
    return token && (readable.includes(column) ? token : decryptString(token));
  } catch {
    return null;
  }
};

export const getAuthToken = () => read('authToken');
export const getRefreshToken = () => read('refreshToken');

/** Writes the tokens that are named and leaves the other alone; an empty one is removed. */
export const writeAuthTokens = (tokens: { token?: string | null; refreshToken?: string | null }) => {
  if (!db) return;
  transaction(() => {
    run('INSERT OR IGNORE INTO auth_tokens (id) VALUES (1)');
    if ('token' in tokens) write('authToken', tokens.token);
    if ('refreshToken' in tokens) write('refreshToken', tokens.refreshToken);
  });
};
