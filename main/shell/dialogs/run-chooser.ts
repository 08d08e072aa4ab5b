import { spawn } from 'node:child_process';
import type { PushTarget } from '../channels.ts';
import { desktop } from '../windows/desktop.ts';
import { BrowserWindow } from '../windows/window.ts';

/**
 * Runs one of the system's own programs to its end, above the window that asks: behind it, the covered window would seem to
 * hang. It goes with that window. The values it works with go by its environment, never as code.
 */
export const runChooser = (window: PushTarget, program: string, parameters: readonly string[], values: object = {}) =>
  new Promise<string | null>((resolve, reject) => {
    const chooser = spawn(program, parameters, {
      stdio: ['ignore', 'pipe', 'ignore'],
      env: { ...process.env, CHOOSER: JSON.stringify(values) },
    });
    const end = () => chooser.kill();
    if (window instanceof BrowserWindow) {
      window.once('closed', end);
      desktop.keepAbove(chooser, window);
    }
    const parts: Buffer[] = [];
    chooser.stdout.on('data', (part: Buffer) => parts.push(part));
    chooser.on('error', reject);
    chooser.on('close', (code) => {
      if (window instanceof BrowserWindow) window.off('closed', end);
      const answer = Buffer.concat(parts)
        .toString()
        .replace(/\r?\n$/, '');
      resolve(code === 0 && answer ? answer : null);
    });
  });
