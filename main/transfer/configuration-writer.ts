/*
 * Runs from top to bottom as a worker: it takes its job from workerData, opens the snapshot
 * read-only, packs the sections and a list of the files they need into an archive, and posts the
 * result of writeArchive to the parent. List sections are handed over as functions and read while
 * the JSON is being written, so the database has to stay open until writeArchive is done.
 */
import { DatabaseSync } from 'node:sqlite';
import { parentPort, workerData } from 'node:worker_threads';
import { readable, writeArchive } from '../../lib/transfer/archive.ts';
import {
  CONFIGURATION_SECTIONS,
  type ExportFacts,
  type Row,
  requiredFiles,
  requiredFilesText,
  withoutPrivateValues,
} from '../../lib/transfer/configuration-file.ts';
import { jsonPieces, LazyList } from '../../lib/transfer/json-pieces.ts';
import { travellingThemes } from './travelling-themes.ts';

/**
 * Writes a Share Configuration from a snapshot of the database, in a thread of its own: a large library takes seconds, and
 * the core must go on answering. Rows travel one at a time, so memory stays small whatever the size.
 */
export interface WriterJob extends ExportFacts {
  snapshot: string;
  archive: string;
  schemaVersion: readonly Row[];
}

const { snapshot, archive, exportDate, appVersion, schemaVersion }: WriterJob = workerData;
const database = new DatabaseSync(snapshot, { readOnly: true });

/**
 * A table name cannot be a bound parameter, so it is quoted into the text; the names come from
 * CONFIGURATION_SECTIONS or are literals below.
 */
const rowsOf = (table: string): Iterable<Row> => database.prepare(`SELECT * FROM "${table}" ORDER BY rowid`).iterate();
/**
 * An empty table gives an empty object, so callers need no check for undefined.
 */
const rowOf = (table: string): Row => database.prepare(`SELECT * FROM "${table}" ORDER BY rowid LIMIT 1`).get() ?? {};

function* travelling(section: string): Generator<Row> {
  for (const row of rowsOf(section)) yield withoutPrivateValues(section, row);
}

const sections = Object.entries(CONFIGURATION_SECTIONS).map(([name, kind]): [string, unknown] => {
  if (kind === 'themes') return [name, travellingThemes(database)];
  if (kind === 'row') return [name, withoutPrivateValues(name, rowOf(name))];
  return [name, new LazyList(() => travelling(name))];
});

/**
 * Worked out before the archive is begun, because the metadata that opens data.json already
 * contains this list.
 */
const files = requiredFiles({
  videos: rowsOf('videos'),
  generalSettings: rowOf('general_settings'),
  promos: rowsOf('preEventPromos'),
  soundEffects: rowsOf('sound_effects'),
  cardSettings: rowOf('card_generation_settings'),
});
const metadata = { exportDate, schemaVersion, appVersion, requiredFiles: files };

const bytes = await writeArchive(archive, [
  { name: 'data.json', text: readable(jsonPieces({ metadata, ...Object.fromEntries(sections) })) },
  { name: 'required-files.txt', text: [requiredFilesText({ exportDate, appVersion }, files)] },
]);
database.close();
parentPort?.postMessage(bytes);
