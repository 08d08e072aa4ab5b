import type { RemoteCheckReport } from '../game/check-report.ts';
import type { RemotePress, RemoteStatus } from '../remote/presses.ts';
import { as, type LaterMessage, type LaterPush, message, push } from './define.ts';

/** The remote control on the host's phone. */
export const remote = {
  start: message('start-remote-control', as<LaterMessage>()),
  stop: message('stop-remote-control', as<LaterMessage>()),
  sendStatus: message('update-remote-status', as<(status: RemoteStatus) => void>()),
  reportCheck: message('remote-check-state', as<(report: RemoteCheckReport) => void>()),
  /** Whether the Play Game screen is there to carry out presses. */
  setPlayGameListening: message('remote-play-game', as<(listening: boolean) => void>()),
  onCommand: push('remote-command', as<(press: RemotePress) => void>()),
  /** The number of wrong PINs since the remote was started. */
  onPinFailures: push('remote-pin-failures', as<(failures: { count: number }) => void>()),
  onInfo: push('remote-info', as<LaterPush>()),
  onStopped: push('remote-stopped', as<LaterPush>()),
};
