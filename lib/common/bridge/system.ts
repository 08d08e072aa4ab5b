import type { ApplicationInfo } from '../system/application-info.ts';
import { as, message, request } from './define.ts';

/** What several screens ask of the computer. */
export const system = {
  getAppInfo: request('get-app-info', as<() => ApplicationInfo>()),
  getFileURL: request('get-file-url', as<(path: string) => string>()),
  checkFileExists: request('check-file-exists', as<(path: string) => boolean>()),
  openExternal: request('open-external', as<(address: string) => void>()),
  getQRDataURL: request(
    'generate-qr-data-url',
    as<(text: string, options?: { width?: number; margin?: number }) => string>(),
  ),
  /** Closes the console, which has asked the host already. */
  closeConsole: message('close-console', as<() => void>()),
  getSystemLocale: request('get-system-locale', as<() => string>()),
};
