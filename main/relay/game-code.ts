/** Lets the account server know which code the relay gave the game: returning players are signed in by it. */
import { setTimeout as delay } from 'node:timers/promises';
import { errorMessage } from '../../lib/common/error-message.ts';
import { fetchWithAuth, playerIdentityEnabled } from '../account/index.ts';
import { config } from '../configuration/index.ts';
import { showMessageBox } from '../shell/index.ts';
import { mainWindow } from '../windows/index.ts';

const RELAY_CODE_ATTEMPT_MS = 10_000;
/** The last attempt comes within the five minutes that the relay's receipt is good for. */
const RELAY_CODE_RETRY_MS = [2000, 5000, 15_000, 30_000, 60_000, 120_000];

const recordRelayCodeOnce = async (receipt: string, over: AbortSignal): Promise<boolean> => {
  try {
    const response = await fetchWithAuth(`${config.SERVER_URL}/relay/game-codes`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify({ receipt }),
      // One that lands late could put this code in the place of a newer game's.
      signal: AbortSignal.any([over, AbortSignal.timeout(RELAY_CODE_ATTEMPT_MS)]),
    });
    await response.body?.cancel();
    if (response.ok) return true;
    throw new Error(`HTTP ${response.status}`);
  } catch (error) {
    if (!over.aborted) console.error('Relay game code was not recorded with the server:', errorMessage(error));
    return false;
  }
};

const tellNotRecorded = () => {
  const window = mainWindow();
  if (!window || !playerIdentityEnabled()) return;
  return showMessageBox(window, {
    type: 'warning',
    message: 'Player Pass sign-in is not working for this game',
    detail:
      'This computer could not register the game with the Tavelo server, so returning players are not signed in automatically. They can still join and play as guests. Starting the next game will try again.',
    buttons: ['OK'],
  });
};

/** Never waited for: the game goes on without it. `over` says when the game does not. */
export const keepRelayCodeRecorded = async (receipt: string, over: AbortSignal) => {
  for (const pause of [...RELAY_CODE_RETRY_MS, null]) {
    if (await recordRelayCodeOnce(receipt, over)) return;
    if (pause !== null) await delay(pause, undefined, { ref: false, signal: over }).catch(() => {});
    if (over.aborted) return;
  }
  await tellNotRecorded();
};
