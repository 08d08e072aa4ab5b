// Inflating and searching a whole PDF takes long enough to hold up the core.
import { parentPort, workerData } from 'node:worker_threads';
import { missingFromPdf } from './pdf-text-chars.ts';

parentPort?.postMessage(missingFromPdf(workerData.bytes, workerData.items));
