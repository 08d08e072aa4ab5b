import type { RemoteCheckReport } from '../remote/check-report.ts';
import type { RemotePress } from '../remote/commands.ts';
import type { RemoteStatus } from '../remote/status.ts';
import { as, message, push } from './define.ts';

/** The remote control on the host's phone. */
export const remote = {
  start: message('start-remote-control', as<() => void>()),
  stop: message('stop-remote-control', as<() => void>()),
  sendStatus: message('update-remote-status', as<(status: RemoteStatus) => void>()),
  reportCheck: message('remote-check-state', as<(report: RemoteCheckReport) => void>()),
  /** Whether the Play Game screen is there to carry out presses. */
  setPlayGameListening: message('remote-play-game', as<(listening: boolean) => void>()),
  onCommand: push('remote-command', as<(press: RemotePress) => void>()),
  /** The number of wrong PINs since the remote was started. */
  onPinFailures: push('remote-pin-failures', as<(failures: { count: number }) => void>()),
  /** The remote runs: where the phone finds it, and the PIN it asks for. */
  onInfo: push('remote-info', as<(info: { url: string; pin: string }) => void>()),
  onStopped: push('remote-stopped', as<() => void>()),
};
