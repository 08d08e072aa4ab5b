import { readFileSync } from 'node:fs';
import { writeFile } from 'node:fs/promises';
import { homedir } from 'node:os';
import { dirname, isAbsolute, join } from 'node:path';
import { fileExists } from '../../../lib/files/file-exists.ts';
import { userDataPath } from '../paths.ts';
import type { OpenChooser, SaveChooser } from '../types.ts';

/** Hosts keep each kind of file in a place of its own: cards to print here, pictures there. */
const kindOf = ({ folder, filters }: OpenChooser): string => {
  const extensions = filters?.[0]?.extensions ?? [];
  if (folder) return 'folder';
  return extensions.includes('png') ? 'picture' : (extensions[0] ?? '*');
};

let known: Record<string, string> | undefined;

/** From this run and those before it. */
const lastFolders = (): Record<string, string> => {
  try {
    known ??= Object(JSON.parse(readFileSync(userDataPath('last-folders.json'), 'utf8')));
  } catch {
    known ??= {};
  }
  return known ?? {};
};

/** Where a chooser opens: where it is told to, else where the host was last with this kind of file. */
export const startOf = async (chooser: OpenChooser | SaveChooser): Promise<string> => {
  const { defaultPath = '' } = chooser;
  if (isAbsolute(defaultPath)) return defaultPath;
  const last = lastFolders()[kindOf(chooser)];
  return join(last && (await fileExists(last)) ? last : homedir(), defaultPath);
};

export const keepFolder = async (chooser: OpenChooser | SaveChooser, chosen: string) => {
  const { folder = false }: OpenChooser = chooser;
  const folders = lastFolders();
  folders[kindOf(chooser)] = folder ? chosen : dirname(chosen);
  // A disk that is full forgets it with the end of the run.
  await writeFile(userDataPath('last-folders.json'), JSON.stringify(folders)).catch(() => {});
};
