import type { DownloadProgress, UpdateCheck, UpdateInformation } from '../updates/updates.ts';
import { as, message, push, request } from './define.ts';

/** The auto-updater: check, download, restart and its pushes. */
export const updater = {
  check: request('check-for-updates', as<() => UpdateCheck>()),
  download: message('download-update', as<() => void>()),
  restart: message('restart-app', as<() => void>()),
  onUpdateAvailable: push('update-available', as<(information: UpdateInformation) => void>()),
  onUpdateNotAvailable: push('update-not-available', as<() => void>()),
  onUpdateDownloaded: push('update-downloaded', as<(information: UpdateInformation) => void>()),
  onDownloadProgress: push('download-progress', as<(progress: DownloadProgress) => void>()),
  onError: push('update-error', as<(message: string) => void>()),
};
