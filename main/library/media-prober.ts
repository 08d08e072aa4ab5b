/** Reads the length of media files with ffprobe, a program of its own. */
import { spawn } from 'node:child_process';
import { existsSync } from 'node:fs';
import { createRequire } from 'node:module';
import { constants, setPriority } from 'node:os';
import { join } from 'node:path';
import { errorMessage } from '../../lib/common/error-message.ts';
import { applicationFolder } from '../shell/paths.ts';

/** A file on a dying disk can hold the prober for ever. */
const PROBE_TIMEOUT_MS = 20_000;

const shippedProber = (): string | undefined => {
  try {
    return createRequire(import.meta.url)('@ffprobe-installer/ffprobe').path;
  } catch (error) {
    // The package has none for this system, or its program was not installed.
    console.error('ffprobe not found; video duration detection will be unavailable.', errorMessage(error));
    return undefined;
  }
};

const findProber = (): string | undefined => {
  const own = join(applicationFolder, 'resources', process.platform === 'win32' ? 'ffprobe.exe' : 'ffprobe');
  return existsSync(own) ? own : shippedProber();
};

/** Undefined when there is none: every new file then counts as unreadable. */
export const ffprobePath = findProber();

/** Probing many files must not take the processor from the venue screen. */
const stepBack = (pid: number | undefined) => {
  try {
    if (pid) setPriority(pid, constants.priority.PRIORITY_BELOW_NORMAL);
  } catch {
    // It has ended already.
  }
};

/** The length of a media file in seconds. */
export const getVideoDurationInSeconds = (
  path: string,
  prober: string | undefined,
  timeout = PROBE_TIMEOUT_MS,
): Promise<number> =>
  new Promise((resolve, reject) => {
    if (!prober) throw new Error('There is no ffprobe');
    const probe = spawn(prober, ['-v', 'error', '-show_format', '-show_streams', path], {
      stdio: ['ignore', 'pipe', 'ignore'],
      windowsHide: true,
    });
    stepBack(probe.pid);
    let output = '';
    probe.stdout.setEncoding('utf8').on('data', (text) => {
      output += text;
    });
    // A prober that waits for a lost drive can't even be killed, so its end is not awaited.
    const timer = setTimeout(() => {
      probe.kill('SIGKILL');
      probe.unref();
      reject(new Error(`ffprobe gave no answer within ${timeout / 1000} s`));
    }, timeout);
    probe.on('error', reject);
    probe.on('close', () => {
      clearTimeout(timer);
      // Tags and messages can speak of durations too; only the prober's own lines begin so.
      const duration = /^duration="?(\d+(?:\.\d+)?)"?/m.exec(output)?.[1];
      if (duration) resolve(Number(duration));
      else reject(new Error('No duration found in ffprobe output'));
    });
  });
