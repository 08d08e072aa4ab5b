import { storage } from './store.ts';

const newDeviceId = () =>
  // Only on secure pages of newer browsers.
  typeof crypto !== 'undefined' && crypto.randomUUID
    ? crypto.randomUUID()
    : `dev-${Date.now().toString(36)}-${Math.random().toString(36).slice(2)}`;

/** By which the host knows this phone again; null until it has joined a game. */
export const knownDeviceId = (): string | null => storage.get('bingoDeviceId');

export const getDeviceId = (): string => {
  const known = knownDeviceId();
  if (known) return known;
  const id = newDeviceId();
  storage.set('bingoDeviceId', id);
  return id;
};

/** The Player Pass this phone holds. None means that the page was not told, not that the player has none. */
export const passCode = (): string | null => storage.get('bingoPassCode') || null;
export const passName = (): string | null => storage.get('bingoPassName') || null;

/** Whether the phone will know it after this page. */
export const keepPass = (code: string, displayName: string): boolean => {
  const kept = [storage.set('bingoPassCode', code), storage.set('bingoPassName', displayName)];
  return !kept.includes(false);
};

export const forgetPass = () => {
  storage.remove('bingoPassCode');
  storage.remove('bingoPassName');
};
