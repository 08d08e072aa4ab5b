/** Moves a session that older versions kept in the settings store into the database. */
import { errorMessage } from '../../lib/common/error-message.ts';
import { storedValues, storeValues } from './settings-store.ts';
import { getAuthToken, writeAuthTokens } from './tokens.ts';

/** The tokens that some versions encrypted are gone for good: their hosts sign in once more. */
const OLD_KEYS = ['authToken', 'authTokenSecret', 'refreshTokenSecret'];

export const migrateLegacyAuthToken = () => {
  try {
    const values = storedValues();
    if (!OLD_KEYS.some((key) => key in values)) return;
    const { authToken } = values;
    if (authToken && typeof authToken === 'string' && !getAuthToken()) writeAuthTokens({ token: authToken });
    storeValues(Object.fromEntries(Object.entries(values).filter(([key]) => !OLD_KEYS.includes(key))));
  } catch (error) {
    console.warn('The old settings file was left as it is:', errorMessage(error));
  }
};
