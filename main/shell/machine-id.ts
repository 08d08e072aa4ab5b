import { execFileSync } from 'node:child_process';
import { randomUUID } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { writeWhole } from '../../lib/files/write-whole.ts';
import { userDataPath } from './paths.ts';

const output = (program: string, ...values: string[]) =>
  execFileSync(program, values, { encoding: 'utf8', windowsHide: true, stdio: ['ignore', 'pipe', 'ignore'] });

const firstOf = (...readings: (() => string | undefined)[]) => {
  for (const read of readings) {
    try {
      const value = read()?.trim();
      if (value) return value;
    } catch {
      // The next place may have it.
    }
  }
  return undefined;
};

const systemId = (): string | undefined => {
  if (process.platform === 'win32') {
    const key = 'HKLM\\SOFTWARE\\Microsoft\\Cryptography';
    return firstOf(() => /MachineGuid\s+REG_SZ\s+(\S+)/.exec(output('reg', 'query', key, '/v', 'MachineGuid'))?.[1]);
  }
  if (process.platform === 'darwin') {
    return firstOf(
      () => /"IOPlatformUUID" = "([^"]+)"/.exec(output('ioreg', '-rd1', '-c', 'IOPlatformExpertDevice'))?.[1],
    );
  }
  return firstOf(
    () => readFileSync('/etc/machine-id', 'utf8'),
    () => readFileSync('/var/lib/dbus/machine-id', 'utf8'),
  );
};

/**
 * The operating system's own identifier of this machine. A system without one (a container, a stripped-down Linux) gets one
 * that stays with the host's data.
 */
export const machineId = (): string => {
  const id = systemId();
  if (id) return id;
  const path = userDataPath('machine-id');
  const kept = firstOf(() => readFileSync(path, 'utf8'));
  if (kept) return kept;
  const made = randomUUID();
  writeWhole(path, made);
  return made;
};
