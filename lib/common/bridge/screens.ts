import { as, type LaterPush, type LaterRequest, push, request } from './define.ts';

/** Screen Check: the displays, the venue display, the test card, moving windows, the system's display settings, and the display pushes. */
export const screens = {
  check: request('screen-check', as<LaterRequest>()),
  setVenueDisplay: request('screen-set-venue-display', as<LaterRequest>()),
  test: request('screen-test', as<LaterRequest>()),
  closeTest: request('screen-test-close', as<LaterRequest>()),
  moveGameWindow: request('screen-move-game-window', as<LaterRequest>()),
  moveConsole: request('screen-move-console', as<LaterRequest>()),
  openDisplaySettings: request('screen-open-display-settings', as<LaterRequest>()),
  onChanged: push('screens-changed', as<LaterPush>()),
  onVenueAvailable: push('venue-screen-available', as<LaterPush>()),
};
