import { dirname } from 'node:path';
import { fileExists } from '../../lib/files/file-exists.ts';
import { relativeFolder } from '../../lib/library/folders.ts';
import { type Configuration, isRow } from '../../lib/transfer/configuration-file.ts';
import { row } from '../database/index.ts';
import { libraryDirectory } from '../library/index.ts';
import type { HostDialogs } from './dialogs.ts';

const ownLogo = () =>
  row<{ file: string | null }>('SELECT logo_image_file AS file FROM card_generation_settings LIMIT 1')?.file;

/**
 * Every player's phone is shown the card logo. So a file from outside makes a picture of this laptop the logo only by the host's
 * word, unless it was that before or lies among the songs.
 */
export const confirmLogo = async (ask: HostDialogs['ask'], data: Configuration): Promise<Configuration> => {
  const settings = data.card_generation_settings;
  if (!isRow(settings)) return data;
  const logo = settings.logo_image_file;
  if (typeof logo !== 'string' || logo === ownLogo() || !(await fileExists(logo))) return data;
  if (relativeFolder(libraryDirectory(), dirname(logo)) !== null) return data;
  const answer = await ask({
    type: 'question',
    title: 'Card Logo',
    message: "Show this picture on cards and players' phones?",
    detail: logo,
    buttons: ['Show Picture', 'No Logo'],
    defaultId: 1,
    cancelId: 1,
  });
  return answer === 0 ? data : { ...data, card_generation_settings: { ...settings, logo_image_file: null } };
};
