import { spawn } from 'node:child_process';

/** Runs one of the system's own programs to its end. The values it works with go by its environment, never as code. */
export const runChooser = (program: string, parameters: readonly string[], values: object = {}) =>
  new Promise<string | null>((resolve, reject) => {
    const chooser = spawn(program, parameters, {
      stdio: ['ignore', 'pipe', 'ignore'],
      env: { ...process.env, CHOOSER: JSON.stringify(values) },
    });
    const parts: Buffer[] = [];
    chooser.stdout.on('data', (part: Buffer) => parts.push(part));
    chooser.on('error', reject);
    chooser.on('close', (code) => {
      const answer = Buffer.concat(parts)
        .toString()
        .replace(/\r?\n$/, '');
      resolve(code === 0 && answer ? answer : null);
    });
  });
