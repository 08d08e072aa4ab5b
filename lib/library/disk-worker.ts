/** The thread's side of `readLibrary`: does one job and ends. */
import { parentPort, workerData } from 'node:worker_threads';
import { foldersWithFiles } from './found-files.ts';
import { localPlaces, missingFiles } from './local-files.ts';
import { foldersToAdd, listMediaTree, mediaToAdd } from './media-tree.ts';
import { pickedFolders } from './picked-folders.ts';
import { placeFiles } from './place-files.ts';
import { findMoved, planRepair } from './repair-plan.ts';

const jobs = {
  mediaToAdd,
  foldersToAdd: (library: string) => foldersToAdd(library),
  foldersWithFiles: (library: string, songNames: readonly string[]) =>
    foldersWithFiles(listMediaTree(library).files, songNames),
  localPlaces,
  missingFiles,
  pickedFolders,
  placeFiles,
  findMoved,
  // A function cannot be posted to a thread, so progress leaves as messages of its own, ahead of
  // the answer.
  planRepair: (request: Parameters<typeof planRepair>[0]) =>
    planRepair(request, (progress) => parentPort?.postMessage({ progress })),
};
export type DiskJobs = typeof jobs;

const { job, values } = workerData as { job: keyof DiskJobs; values: never[] };
// The job's result is posted without being awaited, so a job has to return a plain value that can
// be cloned, not a promise. One that throws posts no answer; the error ends the thread.
parentPort?.postMessage({ answer: (jobs[job] as (...values: never[]) => unknown)(...values) });
