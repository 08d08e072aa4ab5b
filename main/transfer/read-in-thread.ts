import { Worker } from 'node:worker_threads';
import { tooLarge } from '../../lib/transfer/archive.ts';
import type { ExportPiece } from './export-reader.ts';

/** The record in a file that the host picked, read outside the core. A file that holds no record gives an empty one. */
export const readInThread = (path: string) =>
  new Promise<Record<string, unknown>>((resolve, reject) => {
    const record: Record<string, unknown> = Object.create(null);
    const reader = new Worker(new URL('./export-reader.ts', import.meta.url), { workerData: path });
    reader.on('message', (piece: ExportPiece | null) => {
      if (!piece) return resolve(record);
      const [key, value, more] = piece;
      if (more) (record[key] as unknown[]).push(...(value as unknown[]));
      else record[key] = value;
    });
    // Brackets in brackets, thousands deep, are no host's.
    reader.once('error', (error) => reject(error instanceof RangeError ? tooLarge() : error));
    reader.once('exit', () => reject(new Error('This file could not be read.')));
  });
