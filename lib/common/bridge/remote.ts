import { as, type LaterMessage, type LaterPush, message, push } from './define.ts';

/** The remote control on the host's phone. */
export const remote = {
  start: message('start-remote-control', as<LaterMessage>()),
  stop: message('stop-remote-control', as<LaterMessage>()),
  sendStatus: message('update-remote-status', as<LaterMessage>()),
  reportCheck: message('remote-check-state', as<LaterMessage>()),
  setPlayGameListening: message('remote-play-game', as<LaterMessage>()),
  onCommand: push('remote-command', as<LaterPush>()),
  onPinFailures: push('remote-pin-failures', as<LaterPush>()),
  onInfo: push('remote-info', as<LaterPush>()),
  onStopped: push('remote-stopped', as<LaterPush>()),
};
