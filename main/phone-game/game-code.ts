/** The account's one game code. On the relay it comes with the game; a tunnel asks for it. */
import { serverWords } from '../../lib/account/failure-message.ts';
import { errorMessage } from '../../lib/common/error-message.ts';
import { fetchWithAuth } from '../account/index.ts';
import { config, requireConfig } from '../configuration/index.ts';
import { NoPhoneWay } from './way.ts';

const ANSWERED_WITHIN_MS = 15_000;
/** Stop waits for this, and the next start must not be overtaken by it. */
const RELEASED_WITHIN_MS = 1500;

const SESSION_ENDED =
  'Your session is locked or expired. On macOS, allow Keychain access when prompted (choose "Always Allow"), then log in again and retry.';

export const takeDigitalGameCode = async (): Promise<string> => {
  try {
    const response = await fetchWithAuth(`${config.SERVER_URL}/game-codes`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      signal: AbortSignal.timeout(ANSWERED_WITHIN_MS),
    });
    if (response.status === 401 || response.status === 403) throw new NoPhoneWay(SESSION_ENDED);
    const body = await response.json().catch(() => null);
    const { code } = Object(body);
    if (!response.ok || typeof code !== 'string') throw new Error(serverWords(body) ?? `HTTP ${response.status}`);
    console.log(`Game code: ${code.slice(0, 4)}...`);
    return code;
  } catch (error) {
    if (error instanceof NoPhoneWay) throw error;
    console.error('Game-code allocate error:', errorMessage(error));
    throw new NoPhoneWay(`Failed to generate unique code (main backend): ${errorMessage(error)}`);
  }
};

/** Gives the code back. Without an answer the account server takes it back itself when the next one is asked for. */
export const releaseDigitalGameCode = async () => {
  try {
    requireConfig(['SERVER_URL'], 'Digital game code release');
    const response = await fetchWithAuth(`${config.SERVER_URL}/game-codes/current`, {
      method: 'DELETE',
      signal: AbortSignal.timeout(RELEASED_WITHIN_MS),
    });
    await response.body?.cancel();
    console.log('Game code released via server proxy');
  } catch (error) {
    console.error('Game-code release error:', errorMessage(error));
  }
};
