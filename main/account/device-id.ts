import { isUsableDeviceId } from '../../lib/account/device-id.ts';
import { errorMessage } from '../../lib/common/error-message.ts';
import { row, run } from '../database/index.ts';
import { machineId } from '../shell/machine-id.ts';

const storedDeviceId = (): unknown => {
  try {
    return row<{ deviceId: unknown }>('SELECT deviceId FROM profiles LIMIT 1')?.deviceId;
  } catch {
    return undefined;
  }
};

const keepDeviceId = (id: string) => {
  try {
    run('UPDATE profiles SET deviceId = ? WHERE id = (SELECT id FROM profiles LIMIT 1)', id);
  } catch (error) {
    console.warn('Could not persist recovered deviceId:', errorMessage(error));
  }
};

/** What the account server knows this machine by; the same at every request. */
export const getDeviceId = (): string | null => {
  const stored = storedDeviceId();
  if (isUsableDeviceId(stored)) return stored;
  if (stored) console.warn(`Ignoring unusable stored deviceId: ${JSON.stringify(stored)}`);
  try {
    const id = machineId();
    keepDeviceId(id);
    return id;
  } catch {
    return null;
  }
};
