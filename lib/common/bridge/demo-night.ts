import { as, type LaterPush, type LaterRequest, push, request } from './define.ts';

/** Demo Night: its status, installing it with progress pushes, cancelling, removing and dismissing it. */
export const demoNight = {
  status: request('demo-night-status', as<LaterRequest>()),
  install: request('demo-night-install', as<LaterRequest>()),
  cancel: request('demo-night-cancel', as<LaterRequest>()),
  remove: request('demo-night-remove', as<LaterRequest>()),
  dismiss: request('demo-night-dismiss', as<LaterRequest>()),
  onProgress: push('demo-night-progress', as<LaterPush>()),
};
