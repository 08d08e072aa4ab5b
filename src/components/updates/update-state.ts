/*
 * Models an update as one union of steps, with pure functions that produce the next step and word
 * it. Check answers pass through checked and then unlessDownloading, progress figures through
 * downloading, and statusLine turns the result into text.
 */
import type { UpdateCheck } from '../../../lib/common/updates/updates.ts';

export type UpdateState =
  | { readonly step: 'idle' | 'checking' | 'up-to-date' | 'no-feed' | 'downloaded' }
  | { readonly step: 'available'; readonly version: string | undefined }
  | { readonly step: 'downloading'; readonly percent: number }
  | { readonly step: 'error'; readonly message: string };

/** What a check finds never hides a download that runs or is done. */
export const unlessDownloading =
  (found: UpdateState) =>
  (state: UpdateState): UpdateState =>
    state.step === 'downloading' || state.step === 'downloaded' ? state : found;

/**
 * The order counts: an error is ruled out before available is read.
 */
export const checked = (answer: UpdateCheck): UpdateState => {
  if ('error' in answer) return { step: 'error', message: answer.error };
  if (answer.available) return { step: 'available', version: answer.info?.version };
  // A missing info means there is no feed to ask, so { available: false } alone gives "no-feed",
  // while the same answer with info gives "up-to-date".
  return { step: answer.info === undefined ? 'no-feed' : 'up-to-date' };
};

/**
 * Without a figure the download counts as 0%; 42.6 becomes 43.
 */
export const downloading = (percent = 0): UpdateState => ({ step: 'downloading', percent: Math.round(percent) });

/**
 * Null leaves the status paragraph empty, which hides it.
 */
export const statusLine = (state: UpdateState): string | null => {
  switch (state.step) {
    case 'idle':
      return null;
    case 'checking':
      return 'Checking for updates…';
    case 'up-to-date':
      return "You're on the latest version.";
    case 'no-feed':
      return "No update feed is set for this copy, so it can't look for new versions.";
    case 'available':
      return `${state.version ? `Version ${state.version}` : 'A new version'} is available.`;
    case 'downloading':
      return `Downloading update… ${state.percent}%`;
    case 'downloaded':
      return 'Update downloaded — restart to install.';
    case 'error':
      return `Update error: ${state.message}`;
  }
};
