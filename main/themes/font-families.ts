import { readFile, writeFile } from 'node:fs/promises';
import { fontFoldersSignature, systemFontDirs } from '../../lib/cards/fonts/font-folders.ts';
import { listInChild, StartFailed } from '../../lib/cards/fonts/font-process.ts';
import { listFontFamilies } from '../../lib/cards/fonts/font-scan.ts';
import { errorMessage } from '../../lib/common/error-message.ts';
import type { FontListAnswer } from '../../lib/common/themes/list.ts';
import { applicationVersion, userDataPath } from '../shell/index.ts';

const isFamilies = (families: unknown): families is string[] =>
  Array.isArray(families) && families.length > 0 && families.every((family) => typeof family === 'string');

const readKept = async (path: string, stamp: string): Promise<string[] | undefined> => {
  try {
    const kept = JSON.parse(await readFile(path, 'utf8'));
    return kept.stamp === stamp && isFamilies(kept.families) ? kept.families : undefined;
  } catch {
    return undefined;
  }
};

const readFamilies = async (folders: string[]): Promise<string[]> => {
  try {
    return await listInChild(folders);
  } catch (error) {
    if (!(error instanceof StartFailed)) throw error;
    console.error('themes-list-fonts: the font process failed, listing in-process:', error);
    return listFontFamilies(folders);
  }
};

/** The families installed on this computer. Reading them takes seconds, so the list is kept until a font comes or goes. */
export const loadFontFamilies = async (folders = systemFontDirs()): Promise<string[]> => {
  const path = userDataPath('font-families.json');
  // With the version in it, a better way of reading families is never hidden behind an older version's list.
  const stamp = `${applicationVersion}:${await fontFoldersSignature(folders)}`;
  const kept = await readKept(path, stamp);
  if (kept) return kept;
  const families = await readFamilies(folders);
  // None at all is a scan that went wrong, not a computer without fonts.
  if (families.length) await writeFile(path, JSON.stringify({ stamp, families })).catch(() => {});
  return families;
};

/** Read once a run; a failed reading is tried again by the next request. */
let families: Promise<string[]> | undefined;

export const answerFontList = async (): Promise<FontListAnswer> => {
  try {
    families ??= loadFontFamilies();
    return { success: true, families: await families };
  } catch (error) {
    families = undefined;
    console.error('themes-list-fonts:', error);
    return { success: false, families: [], message: `The installed fonts could not be listed: ${errorMessage(error)}` };
  }
};
