import { setTimeout as delay } from 'node:timers/promises';
import { sessionSettled } from './account/index.ts';
import { closeClaims } from './claims/index.ts';
import { closeConnection, db } from './database/index.ts';
import { cancelDemoNight } from './demo-night/index.ts';
import { fullCleanupDigitalState } from './phone-game/index.ts';
import { desktop, startNewCopy } from './shell/index.ts';
import { stopSyncLoop } from './sync/index.ts';
import { installUpdate, stopUpdateDownload } from './updates/index.ts';
import { gameBroadcastWindow } from './windows/index.ts';

const CLEAN_UP_AT_MOST_MS = 4000;

let quitting = false;
let relaunchWanted = false;

/** From the first request to quit until the process ends. */
export const isQuitting = (): boolean => quitting;

/** The host opened the application again while it was closing: a new copy follows this one. */
export const relaunchAfterQuit = () => {
  relaunchWanted = true;
};

const cleanUp = async () => {
  cancelDemoNight();
  stopUpdateDownload();
  // Its rows go at once; phones and the account server are told while the windows close.
  const phonesGone = Promise.all([fullCleanupDigitalState(), closeClaims()]);
  await gameBroadcastWindow()?.close();
  // In order, so that the pages' own settings are on the disk.
  await desktop.quit();
  await phonesGone;
  stopSyncLoop();
  await sessionSettled();
  if (db) {
    closeConnection();
    console.log('DB closed safely');
  }
};

export const quitApp = async () => {
  if (quitting) {
    console.log('Quit already in progress; skipping handler');
    return;
  }
  quitting = true;
  await Promise.race([
    cleanUp().catch((error) => console.error('Quit cleanup error (non-blocking):', error)),
    delay(CLEAN_UP_AT_MOST_MS).then(() => console.warn('Quit cleanup timed out; exiting anyway')),
  ]);
  // Before this copy gives its place away: a launch that waits for it finds the new version already.
  installUpdate();
  if (relaunchWanted) startNewCopy();
  process.exit(0);
};

export const restartApp = () => {
  relaunchAfterQuit();
  return quitApp();
};
