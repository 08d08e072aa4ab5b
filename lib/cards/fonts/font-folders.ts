import { createHash } from 'node:crypto';
import type { Dirent } from 'node:fs';
import { readdir, stat } from 'node:fs/promises';
import { homedir } from 'node:os';
import { basename, join } from 'node:path';

/** How many levels below a font folder still count. */
const MAX_DEPTH = 5;
const FONT_FILE = /\.(ttf|otf|ttc|otc)$/i;
/** A font of placeholders: it would make every character look covered. */
const NOT_A_FONT = /^LastResort/i;

export const isPlaceholderFont = (name: string) => NOT_A_FONT.test(name);

/** Where this operating system keeps installed fonts. */
export const systemFontDirs = (
  platform: string = process.platform,
  environment: Partial<Record<string, string>> = process.env,
  home = homedir(),
): string[] => {
  if (platform === 'darwin') {
    return ['/System/Library/Fonts', '/Library/Fonts', join(home, 'Library/Fonts'), '/System/Library/AssetsV2'];
  }
  if (platform === 'win32') {
    const { WINDIR, SystemRoot, LOCALAPPDATA } = environment;
    const own = LOCALAPPDATA ? [join(LOCALAPPDATA, 'Microsoft', 'Windows', 'Fonts')] : [];
    return [join(WINDIR || SystemRoot || 'C:\\Windows', 'Fonts'), ...own];
  }
  return ['/usr/share/fonts', '/usr/local/share/fonts', join(home, '.fonts'), join(home, '.local/share/fonts')];
};

/** On macOS, fonts that can still be downloaded lie beside those that have been; only the latter count. */
const skipDir = (parent: string, name: string): boolean =>
  name === 'PreinstalledAssetsV2' ||
  (basename(parent) === 'AssetsV2' && !name.startsWith('com_apple_MobileAsset_Font'));

const entriesOf = (folder: string): Promise<Dirent[]> => readdir(folder, { withFileTypes: true }).catch(() => []);

const subfolders = (folder: string, entries: Dirent[]) =>
  entries.filter((entry) => entry.isDirectory() && !skipDir(folder, entry.name)).map(({ name }) => name);

/** The font files in a folder and below it. Links are never followed as folders. */
export const fontFilesIn = async (folder: string, depth = 0): Promise<string[]> => {
  const entries = await entriesOf(folder);
  const files = entries
    .filter(({ name }) => FONT_FILE.test(name) && !NOT_A_FONT.test(name))
    .filter((entry) => !entry.isDirectory())
    .map(({ name }) => join(folder, name));
  if (depth === MAX_DEPTH) return files;
  const below = subfolders(folder, entries).map((name) => fontFilesIn(join(folder, name), depth + 1));
  return [...files, ...(await Promise.all(below)).flat()];
};

const changeTimes = async (folder: string, depth = 0): Promise<string[]> => {
  const found = await stat(folder).catch(() => null);
  if (!found) return [`${folder}:-`];
  const own = `${folder}:${found.mtimeMs}`;
  if (depth === MAX_DEPTH) return [own];
  const names = subfolders(folder, await entriesOf(folder)).sort((a, b) => a.localeCompare(b));
  const below = await Promise.all(names.map((name) => changeTimes(join(folder, name), depth + 1)));
  return [own, ...below.flat()];
};

/**
 * A fingerprint of the font folders. Installing or removing a font changes the time of the folder that holds it, which may
 * lie several levels down, so every folder counts.
 */
export const fontFoldersSignature = async (folders: readonly string[]): Promise<string> => {
  const times = await Promise.all(folders.map((folder) => changeTimes(folder)));
  return createHash('sha256').update(times.flat().join('|')).digest('hex').slice(0, 32);
};
