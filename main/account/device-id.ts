import { isUsableDeviceId } from '../../lib/account/device-id.ts';
import { errorMessage } from '../../lib/common/error-message.ts';
import { db, row, run } from '../database/index.ts';
import { machineId } from '../shell/machine-id.ts';

/** For a moment in which another program keeps the database: under another id, the server would end the session. */
let lastRead: { database: typeof db; id: unknown } | undefined;

const storedDeviceId = (): unknown => {
  try {
    lastRead = { database: db, id: row<{ deviceId: unknown }>('SELECT deviceId FROM profiles LIMIT 1')?.deviceId };
  } catch {
    // Told by what was read before.
  }
  return lastRead?.database === db ? lastRead?.id : undefined;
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
