import type { ScreenCheckReport, ScreenTestAnswer, WindowMoveAnswer } from '../shell/screens.ts';
import { as, push, request } from './define.ts';

/** Which screen the room sees, and moving windows to it. */
export const screens = {
  check: request('screen-check', as<() => ScreenCheckReport>()),
  /** Null for the automatic choice. */
  setVenueDisplay: request('screen-set-venue-display', as<(id?: number | null) => ScreenCheckReport>()),
  test: request('screen-test', as<(options?: { seconds?: number }) => ScreenTestAnswer>()),
  closeTest: request('screen-test-close', as<() => true>()),
  moveGameWindow: request('screen-move-game-window', as<() => WindowMoveAnswer>()),
  moveConsole: request('screen-move-console', as<() => WindowMoveAnswer>()),
  openDisplaySettings: request('screen-open-display-settings', as<() => boolean>()),
  onChanged: push('screens-changed', as<() => void>()),
  onVenueAvailable: push('venue-screen-available', as<(screen: { label: string }) => void>()),
};
