import { spawn } from 'node:child_process';
import { pathToFileURL } from 'node:url';

/** The system's own way of opening an address. Nothing here is read as a command. */
const opener = (address: string): [program: string, ...parameters: string[]] => {
  if (process.platform === 'win32') return ['rundll32', 'url.dll,FileProtocolHandler', address];
  return [process.platform === 'darwin' ? 'open' : 'xdg-open', address];
};

/** Opens an address in the program that the system keeps for it. The caller decides which addresses may be opened. */
export const openExternal = (address: string): Promise<boolean> =>
  new Promise((resolve) => {
    const [program, ...parameters] = opener(address);
    const opening = spawn(program, parameters, { stdio: 'ignore', detached: true });
    opening.once('error', () => resolve(false));
    opening.once('spawn', () => resolve(true));
    opening.unref();
  });

export const fileUrl = (path: string): string => pathToFileURL(path).href;
