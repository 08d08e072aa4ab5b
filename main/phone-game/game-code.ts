/** The account's one game code. On the relay it comes with the game; a tunnel asks for it. */
import { serverWords } from '../../lib/account/failure-message.ts';
import { errorMessage } from '../../lib/common/error-message.ts';
import { fetchWithAuth } from '../account/index.ts';
import { config, requireConfig } from '../configuration/index.ts';

const ANSWERED_WITHIN_MS = 15_000;
/** Stop waits for this, and the next start must not be overtaken by it. */
const RELEASED_WITHIN_MS = 1500;

/** Why the account server gave no code. */
export class NoGameCode extends Error {
  /** The host has to sign in again first. */
  readonly signedOut: boolean;

  constructor(message: string, { signedOut = false } = {}) {
    super(message);
    this.signedOut = signedOut;
  }
}

/** Fails with a `NoGameCode`. */
export const takeGameCode = async (): Promise<string> => {
  try {
    const response = await fetchWithAuth(`${config.SERVER_URL}/game-codes`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      signal: AbortSignal.timeout(ANSWERED_WITHIN_MS),
    });
    const signedOut = response.status === 401 || response.status === 403;
    const body = await response.json().catch(() => null);
    const { code } = Object(body);
    if (!response.ok || typeof code !== 'string') {
      throw new NoGameCode(serverWords(body) ?? `HTTP ${response.status}`, { signedOut });
    }
    console.log(`Game code: ${code.slice(0, 4)}...`);
    return code;
  } catch (error) {
    console.error('Game-code allocate error:', errorMessage(error));
    throw error instanceof NoGameCode ? error : new NoGameCode(errorMessage(error));
  }
};

/** Gives the code back. Without an answer the account server takes it back itself when the next one is asked for. */
export const releaseGameCode = async () => {
  try {
    requireConfig(['SERVER_URL'], 'Game code release');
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
