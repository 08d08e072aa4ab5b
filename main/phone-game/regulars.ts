/**
 * Phones that have played tonight. Once the host has had to remove somebody, auto accept lets in only these: who is sent away
 * comes back under another name.
 */
const EVENING_MS = 12 * 3_600_000;

const played = new Set<string>();
let removedAt = Number.NEGATIVE_INFINITY;

export const notePlaying = (deviceId: string | null) => {
  if (deviceId) played.add(deviceId);
};

export const noteRemoved = (deviceId: string | null) => {
  if (deviceId) played.delete(deviceId);
  removedAt = Date.now();
};

export const mustAskHost = (deviceId: string | null): boolean =>
  Date.now() - removedAt < EVENING_MS && !(deviceId && played.has(deviceId));
