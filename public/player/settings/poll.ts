/** The host's settings, asked for once a minute while cards show: a phone may have missed a change. */
import { state } from '../state.ts';
import { askSettings } from './ask.ts';
import { handleSettingsUpdate } from './settings.ts';

const POLLING_INTERVAL_MS = 60_000;

let pollingInterval: ReturnType<typeof setInterval> | undefined;

export const stopPolling = () => clearInterval(pollingInterval);

/** Always a whole minute from now: each song that shows starts it afresh. */
export const startPolling = () => {
  stopPolling();
  pollingInterval = setInterval(() => askSettings(state.socket, handleSettingsUpdate), POLLING_INTERVAL_MS);
};
