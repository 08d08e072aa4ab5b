import { Worker } from 'node:worker_threads';
import type { CheckProgress } from '../common/library/repair.ts';
import type { DiskJobs } from './disk-worker.ts';

/**
 * Reads the library folder on a thread of its own: a large library, or a slow drive, must not hold the core and the venue
 * screen with it.
 */
export const readLibrary = <Job extends keyof DiskJobs>(
  job: Job,
  values: Parameters<DiskJobs[Job]>,
  onProgress?: (progress: CheckProgress) => void,
): Promise<ReturnType<DiskJobs[Job]>> =>
  new Promise((resolve, reject) => {
    const worker = new Worker(new URL('./disk-worker.ts', import.meta.url), { workerData: { job, values } });
    worker.on('message', ({ progress, answer }) => {
      if (progress) onProgress?.(progress);
      else resolve(answer);
    });
    worker.on('error', reject);
    worker.on('exit', () => reject(new Error('Reading the library folder was cut off')));
  });
