import { as, type LaterMessage, type LaterPush, type LaterRequest, message, push, request } from './define.ts';

/** The auto-updater: check, download, restart and its pushes. */
export const updater = {
  check: request('check-for-updates', as<LaterRequest>()),
  download: message('download-update', as<LaterMessage>()),
  restart: message('restart-app', as<LaterMessage>()),
  onUpdateAvailable: push('update-available', as<LaterPush>()),
  onUpdateNotAvailable: push('update-not-available', as<LaterPush>()),
  onUpdateDownloaded: push('update-downloaded', as<LaterPush>()),
  onDownloadProgress: push('download-progress', as<LaterPush>()),
  onError: push('update-error', as<LaterPush>()),
};
