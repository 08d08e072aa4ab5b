import { availableParallelism } from 'node:os';
import { basename } from 'node:path';
import { setImmediate as nextTurn } from 'node:timers/promises';
import {
  IMPORT_BUSY_MESSAGE,
  type ImportBusy,
  type MediaImportCounts,
  newFolderOutcome,
  newImportCounts,
} from '../../lib/common/library/import.ts';
import { songPathText } from '../../lib/common/library/song.ts';
import type { FileToImport } from '../../lib/library/place-files.ts';
import { type PushTarget, push } from '../shell/index.ts';
import { type ImportResult, importMediaFile } from './import-file.ts';
import { Probers } from './probers.ts';
import { SongNames } from './song-names.ts';
import { libraryDirectory } from './song-paths.ts';

/** Known files are handled without waiting, so a long run of them would hold the core, and the venue screen with it. */
const IMPORT_YIELD_EVERY = 50;

/** How many files are probed side by side. */
const PROBES_AT_ONCE = Math.max(4, availableParallelism());

let running = false;

/** Whether songs are being added. What replaces the whole library asks this first. */
export const mediaImportRunning = (): boolean => running;

/** Runs one import, or answers that another one is under way: two could both add one name. */
export const oneMediaImport = async <Answer>(work: () => Promise<Answer>): Promise<Answer | ImportBusy> => {
  if (running) return { ...newFolderOutcome(), success: false, busy: true, message: IMPORT_BUSY_MESSAGE };
  running = true;
  try {
    return await work();
  } finally {
    running = false;
  }
};

const countImport = (counts: MediaImportCounts, result: ImportResult, label: string) => {
  if (result.status === 'added') {
    counts.added += 1;
    if (result.needsArtist) counts.needsArtist += 1;
  } else if (result.status === 'duplicate') {
    counts.duplicates += 1;
    if (result.different) counts.differentFiles.push(label);
    if (result.replacedDemo) counts.replacedDemo.push(label);
  } else {
    counts[result.status] += 1;
    counts[`${result.status}Files` as const].push(label);
  }
};

/** The files of one import, taken one after another while the lengths of the next ones are being read. */
export class ImportRun implements Disposable {
  readonly counts = newImportCounts();
  readonly #library: string | null;
  readonly #files: readonly FileToImport[];
  readonly #page: PushTarget;
  readonly #names = new SongNames();
  readonly #probers = new Probers();
  readonly #lengths = new Map<string, Promise<number>>();
  #probed = 0;
  #processed = 0;

  constructor(library: string | null, files: readonly FileToImport[], page: PushTarget) {
    this.#library = library;
    this.#files = files;
    this.#page = page;
  }

  [Symbol.dispose]() {
    this.#probers[Symbol.dispose]();
  }

  /** Handles the next file and tells the page. Undefined once the media library folder is another one. */
  async next(): Promise<{ id: string | null } | undefined> {
    const file = this.#files[this.#processed];
    if (!file || libraryDirectory() !== this.#library) {
      this.counts.stopped = this.#files.length - this.#processed;
      return undefined;
    }
    this.#probeAhead();
    const id = await this.#take(file);
    this.#processed += 1;
    if (this.#processed % IMPORT_YIELD_EVERY === 0) await nextTurn();
    const { added, duplicates, unreadable, errored } = this.counts;
    push(this.#page, 'add-videos-progress', {
      processed: this.#processed,
      total: this.#files.length,
      added,
      duplicates,
      unreadable,
      errored,
    });
    return { id };
  }

  async #take({ path, folder, unreachable }: FileToImport): Promise<string | null> {
    if (folder === null) this.counts.outside += 1;
    else if (unreachable) this.counts.unreachable += 1;
    else {
      const lengthOf = (wanted: string) => this.#lengths.get(wanted) ?? this.#probers.lengthOf(wanted);
      const result = await importMediaFile(path, folder, { names: this.#names, lengthOf });
      this.#lengths.delete(path);
      countImport(this.counts, result, songPathText(folder, basename(path)));
      return result.id;
    }
    return null;
  }

  #probeAhead() {
    const end = Math.min(this.#files.length, this.#processed + PROBES_AT_ONCE);
    for (; this.#probed < end; this.#probed += 1) {
      const { path, folder, unreachable } = this.#files[this.#probed] ?? { path: '', folder: null };
      if (folder === null || unreachable || this.#names.findVideoByName(basename(path))) continue;
      const length = this.#probers.lengthOf(path);
      // A failure belongs to the file's own turn.
      length.catch(() => {});
      this.#lengths.set(path, length);
    }
  }
}
