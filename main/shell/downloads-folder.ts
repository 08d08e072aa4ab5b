import { existsSync, readFileSync } from 'node:fs';
import { homedir } from 'node:os';
import { join } from 'node:path';

/** Linux desktops name it in the host's language, and keep the name in a file. */
const namedByDesktop = (): string | undefined => {
  const file = join(process.env.XDG_CONFIG_HOME || join(homedir(), '.config'), 'user-dirs.dirs');
  if (!existsSync(file)) return undefined;
  const [, folder] = /^XDG_DOWNLOAD_DIR="(.+)"$/m.exec(readFileSync(file, 'utf8')) ?? [];
  return folder?.replace(/^\$HOME/, homedir());
};

/** Where the host's browser saves what they download; their home folder when there is no such place. */
export const downloadsFolder = (): string => {
  const folder = namedByDesktop() ?? join(homedir(), 'Downloads');
  return existsSync(folder) ? folder : homedir();
};
