import { as, type LaterRequest, request } from './define.ts';

/** Application information, file URLs of local paths, whether a file exists, opening web links, QR-code images and the system locale (several subsystems). */
export const system = {
  getAppInfo: request('get-app-info', as<LaterRequest>()),
  getFileURL: request('get-file-url', as<LaterRequest>()),
  checkFileExists: request('check-file-exists', as<LaterRequest>()),
  openExternal: request('open-external', as<LaterRequest>()),
  getQRDataURL: request('generate-qr-data-url', as<LaterRequest>()),
  getSystemLocale: request('get-system-locale', as<LaterRequest>()),
};
