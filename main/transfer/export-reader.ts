import { parentPort, workerData } from 'node:worker_threads';
import { readExport, tooLarge } from '../../lib/transfer/archive.ts';
import { isRow } from '../../lib/transfer/configuration-file.ts';

/**
 * Reads an export in a thread of its own: unpacking and parsing a large file takes seconds, and the core must go on answering
 * meanwhile. The record goes over in pieces, since the core takes each of them in one go.
 */
export type ExportPiece = readonly [key: string, value: unknown, more: boolean];

const ROWS_AT_ONCE = 1000;

/** Far above any host's songs, cards or players; the core stores them all in one go. */
const MOST_ROWS = 250_000;

const record = await readExport(workerData);
if (isRow(record)) {
  for (const [key, value] of Object.entries(record)) {
    if (!Array.isArray(value)) {
      parentPort?.postMessage([key, value, false] satisfies ExportPiece);
      continue;
    }
    if (value.length > MOST_ROWS) throw tooLarge();
    for (let at = 0; at === 0 || at < value.length; at += ROWS_AT_ONCE) {
      parentPort?.postMessage([key, value.slice(at, at + ROWS_AT_ONCE), at > 0] satisfies ExportPiece);
    }
  }
}
parentPort?.postMessage(null);
