import { spawn } from 'node:child_process';
import { releaseLock } from './lock.ts';

/** Starts a new copy with the same command line, which finds the lock free. This copy is to end right afterwards. */
export const startNewCopy = () => {
  releaseLock();
  spawn(process.execPath, [...process.execArgv, ...process.argv.slice(1)], {
    detached: true,
    stdio: 'inherit',
  }).unref();
};

/** Ends this copy at once, without any clean-up, in favour of a new one. */
export const relaunch = (): never => {
  startNewCopy();
  process.exit(0);
};
