import { createWriteStream } from 'node:fs';
import { readFile, stat } from 'node:fs/promises';
import { Readable } from 'node:stream';
import { buffer } from 'node:stream/consumers';
import { pipeline } from 'node:stream/promises';
import { crc32 } from 'node:zlib';
import yauzl from 'yauzl';
import yazl from 'yazl';

export interface ArchiveEntry {
  name: string;
  text: Iterable<string>;
}

const ENTRY_OPTIONS = { compress: true, compressionLevel: 9 };

/**
 * Writes a ZIP archive and answers its size in bytes. Resolves when the file itself is closed: the archive reports its end
 * while bytes may still be on their way to the disk.
 */
export const writeArchive = async (path: string, entries: readonly ArchiveEntry[]): Promise<number> => {
  const archive = new yazl.ZipFile();
  const file = createWriteStream(path);
  const written = pipeline(archive.outputStream, file);
  archive.on('error', (error) => file.destroy(error));
  for (const { name, text } of entries) {
    const source = Readable.from(text, { objectMode: false });
    source.on('error', (error) => file.destroy(error));
    archive.addReadStream(source, name, ENTRY_OPTIONS);
  }
  archive.end();
  await written;
  return file.bytesWritten;
};

/** Ten times what a host with a hundred decks of a hundred cards writes, and half of what the runtime could hold. */
const LONGEST_TEXT = 256 * 1024 * 1024;
export const tooLarge = () => new Error('This file is too large to import.');

/** Passes the text on as long as an import could read it back: a file that none can read is no copy of anything. */
export function* readable(pieces: Iterable<string>): Generator<string> {
  let size = 0;
  for (const piece of pieces) {
    size += Buffer.byteLength(piece);
    if (size > LONGEST_TEXT) {
      throw new Error(
        'This configuration is too large to be imported again. Delete card themes with large pictures first.',
      );
    }
    yield piece;
  }
}

const openArchive = (path: string) => yauzl.openPromise(path, { lazyEntries: true });

/** The text of the one file of an archive that imports read; nothing is unpacked to the disk. */
const readDataEntry = async (path: string): Promise<string> => {
  const archive = await openArchive(path);
  try {
    for await (const entry of archive.eachEntry()) {
      if (entry.fileName !== 'data.json') continue;
      if (entry.uncompressedSize > LONGEST_TEXT) throw tooLarge();
      const data = await buffer(await archive.openReadStreamPromise(entry));
      if (crc32(data) !== entry.crc32) throw new Error('This file is damaged. Copy it from the other computer again.');
      return data.toString('utf8');
    }
    throw new Error('No data.json found in ZIP');
  } finally {
    archive.close();
  }
};

/** The record that an export wrote: from "data.json" inside an archive, or from that file itself. */
export const readExport = async (path: string): Promise<unknown> => {
  if (path.endsWith('.zip')) return JSON.parse(await readDataEntry(path));
  if ((await stat(path)).size > LONGEST_TEXT) throw tooLarge();
  return JSON.parse(await readFile(path, 'utf8'));
};
