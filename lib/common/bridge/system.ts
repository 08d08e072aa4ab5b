import type { ApplicationInfo } from '../system/application-info.ts';
import { as, type LaterRequest, request } from './define.ts';

/** Application information, file URLs of local paths, whether a file exists, opening web links, QR-code images and the system locale (several subsystems). */
export const system = {
  getAppInfo: request('get-app-info', as<() => ApplicationInfo>()),
  getFileURL: request('get-file-url', as<(path: string) => string>()),
  checkFileExists: request('check-file-exists', as<(path: string) => boolean>()),
  openExternal: request('open-external', as<(address: string) => void>()),
  getQRDataURL: request('generate-qr-data-url', as<LaterRequest>()),
  getSystemLocale: request('get-system-locale', as<() => string>()),
};
