/** Whether the hosted Pass page can be reached from here. Phones would strand on a browser's error page otherwise. */
import { hostedPassUrl as passUrl } from '../../lib/players/hosted-pass.ts';
import { config } from '../configuration/index.ts';

const HOSTED_PROBE_TTL_MS = 60_000;
const HOSTED_PROBE_TIMEOUT_MS = 4000;

export const hostedPassUrl = () => passUrl(config.SERVER_URL, config.PASS_URL);

/** Counts as reachable until a look says otherwise. */
export const hostedProbe = { reachable: true, checkedAt: 0, inFlight: false };

/** Looks again in the background, once a minute at most. Any answer will do: the question is whether a phone lands somewhere. */
export const refreshHostedReachable = async () => {
  const address = hostedPassUrl();
  if (!address || hostedProbe.inFlight || Date.now() - hostedProbe.checkedAt < HOSTED_PROBE_TTL_MS) return;
  if (!URL.canParse(address)) return;
  hostedProbe.inFlight = true;
  try {
    const answer = await fetch(new URL(address).origin, { signal: AbortSignal.timeout(HOSTED_PROBE_TIMEOUT_MS) });
    await answer.body?.cancel();
    hostedProbe.reachable = true;
  } catch {
    hostedProbe.reachable = false;
  }
  hostedProbe.checkedAt = Date.now();
  hostedProbe.inFlight = false;
};
