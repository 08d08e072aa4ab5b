import { storage } from './store.ts';

const newDeviceId = () =>
  // Only on secure pages of newer browsers.
  typeof crypto !== 'undefined' && crypto.randomUUID
    ? crypto.randomUUID()
    : `dev-${Date.now().toString(36)}-${Math.random().toString(36).slice(2)}`;

/** By which the host knows this phone again. */
export const getDeviceId = (): string => {
  const known = storage.get('bingoDeviceId');
  if (known) return known;
  const id = newDeviceId();
  storage.set('bingoDeviceId', id);
  return id;
};

/** The Player Pass this phone holds. None means that the page was not told, not that the player has none. */
export const passCode = (): string | null => storage.get('bingoPassCode') || null;
export const passName = (): string | null => storage.get('bingoPassName') || null;

export const keepPass = (code: string, displayName: string) => {
  storage.set('bingoPassCode', code);
  storage.set('bingoPassName', displayName);
};
