/** Moves a session that older versions kept in a settings file into the database. */
import { existsSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { errorMessage } from '../../lib/common/error-message.ts';
import { userDataPath } from '../shell/paths.ts';
import { getAuthToken, writeAuthTokens } from './tokens.ts';

/** The tokens that some versions encrypted are gone for good: their hosts sign in once more. */
const OLD_KEYS = ['authToken', 'authTokenSecret', 'refreshTokenSecret'];

export const migrateLegacyAuthToken = () => {
  const path = userDataPath('config.json');
  if (!existsSync(path)) return;
  try {
    const settings: Record<string, unknown> = JSON.parse(readFileSync(path, 'utf8'));
    if (!OLD_KEYS.some((key) => key in settings)) return;
    const { authToken } = settings;
    if (authToken && typeof authToken === 'string' && !getAuthToken()) writeAuthTokens({ token: authToken });
    const rest = Object.entries(settings).filter(([key]) => !OLD_KEYS.includes(key));
    writeFileSync(`${path}.part`, JSON.stringify(Object.fromEntries(rest), null, 2));
    renameSync(`${path}.part`, path);
  } catch (error) {
    console.warn('The old settings file was left as it is:', errorMessage(error));
  }
};
