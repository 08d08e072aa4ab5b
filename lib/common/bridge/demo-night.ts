import type {
  DemoNightInstalled,
  DemoNightProgress,
  DemoNightRemoval,
  DemoNightState,
} from '../demo-night/demo-night.ts';
import { as, push, request } from './define.ts';

/** Demo Night, the ready-made first game. */
export const demoNight = {
  status: request('demo-night-status', as<() => DemoNightState>()),
  install: request('demo-night-install', as<() => DemoNightInstalled>()),
  cancel: request('demo-night-cancel', as<() => { success: true }>()),
  remove: request('demo-night-remove', as<(options?: { preview?: boolean }) => DemoNightRemoval>()),
  dismiss: request('demo-night-dismiss', as<() => DemoNightState>()),
  onProgress: push('demo-night-progress', as<(progress: DemoNightProgress) => void>()),
};
