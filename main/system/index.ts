/*
 * Answers pages' questions about the application, its files and the system's language, and opens
 * web addresses outside the application.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { ApplicationInfo } from '../../lib/common/system/application-info.ts';
import { fileExists } from '../../lib/files/file-exists.ts';
import { applicationFolder, fileUrl, handle, openExternal } from '../shell/index.ts';
import { registerFileChoosers } from './file-choosers.ts';

const applicationInfo = (): ApplicationInfo =>
  JSON.parse(readFileSync(join(applicationFolder, 'package.json'), 'utf8'));

/** Pages pass on addresses that come from outside, so this is where anything but a web address ends. */
const openWebAddress = async (address: string) => {
  try {
    // Throws on text that is no absolute address, which then ends in the log below; the page is
    // not told of either refusal.
    const url = new URL(address);
    if (url.protocol !== 'https:' && url.protocol !== 'http:') {
      console.warn('Refused to open a non-web URL:', url.protocol);
      return;
    }
    // The parsed form goes out, not the text given, so what was checked is what is opened.
    await openExternal(url.href);
  } catch (error) {
    console.error('Open external error:', error);
  }
};

export const registerSystem = () => {
  handle('get-app-info', applicationInfo);
  handle('get-file-url', (_caller, path) => fileUrl(path));
  handle('check-file-exists', (_caller, path) => fileExists(path));
  handle('open-external', (_caller, address) => openWebAddress(address));
  // `baseName` drops Unicode extensions: 'de-DE-u-nu-latn' becomes 'de-DE'.
  handle('get-system-locale', () => new Intl.Locale(Intl.DateTimeFormat().resolvedOptions().locale).baseName);
  registerFileChoosers();
};
