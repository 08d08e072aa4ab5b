import { mkdirSync } from 'node:fs';
import { homedir } from 'node:os';
import { dirname, join, resolve } from 'node:path';

/** The application's own files: the folder that holds `main/`. */
export const applicationFolder = resolve(import.meta.dirname, '..', '..');

const systemDataFolder = () => {
  if (process.platform === 'win32') return process.env.APPDATA ?? join(homedir(), 'AppData', 'Roaming');
  if (process.platform === 'darwin') return join(homedir(), 'Library', 'Application Support');
  return process.env.XDG_CONFIG_HOME || join(homedir(), '.config');
};

/** What the host keeps: the database, the browser's profile and everything else that outlives a run. */
export const userDataFolder = resolve(process.env.TAVELO_BINGO_USER_DATA || join(systemDataFolder(), 'Tavelo Bingo'));

/** Makes the folder, for its owner alone: the database in it holds players' addresses. */
export const ownUserDataFolder = () => mkdirSync(userDataFolder, { recursive: true, mode: 0o700 });

/** A file or folder of the host's data; the folder around it exists afterwards. */
export const userDataPath = (...parts: string[]) => {
  const path = join(userDataFolder, ...parts);
  mkdirSync(dirname(path), { recursive: true });
  return path;
};
