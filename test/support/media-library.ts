/** A media library folder with small files that the prober can read. Import it before anything of `main/`. */
import fs, { mkdirSync, rmSync, writeFileSync } from 'node:fs';
import { syncBuiltinESMExports } from 'node:module';
import { dirname, join } from 'node:path';
import { run } from '../../main/database/index.ts';
import { testFolder } from './user-data.ts';

/** The prober reads sounds of any rate; browsers play those from 3000 samples a second. */
export const PLAYABLE = 8000;

/** Silence. What a file is called plays no part in how it is read. */
export const sound = (seconds: number, bytesPerSecond = 100): Buffer => {
  const size = seconds * bytesPerSecond;
  const header = Buffer.alloc(44);
  header.write('RIFF');
  header.writeUInt32LE(36 + size, 4);
  header.write('WAVEfmt ', 8);
  header.writeUInt32LE(16, 16);
  header.writeUInt16LE(1, 20);
  header.writeUInt16LE(1, 22);
  header.writeUInt32LE(bytesPerSecond, 24);
  header.writeUInt32LE(bytesPerSecond, 28);
  header.writeUInt16LE(1, 32);
  header.writeUInt16LE(8, 34);
  header.write('data', 36);
  header.writeUInt32LE(size, 40);
  return Buffer.concat([header, Buffer.alloc(size, 128)]);
};

export const library = join(testFolder, 'library');

export const put = (path: string, content: Buffer | string = sound(3)) => {
  const file = join(library, path);
  mkdirSync(dirname(file), { recursive: true });
  writeFileSync(file, content);
  return file;
};

/** Chooses the media library folder, as the Settings screen does. */
export const chooseLibrary = (folder: string | null) => {
  run('DELETE FROM general_settings');
  run('INSERT INTO general_settings (file_library_directory) VALUES (?)', folder);
};

/** Starts the test with an empty media library folder. */
export const openTestLibrary = () => {
  rmSync(library, { recursive: true, force: true });
  mkdirSync(library);
  chooseLibrary(library);
};

/** The readings of the library during some work for which the core would wait as long as a slow drive takes. */
export const readingsThatHold = async (work: () => Promise<unknown>): Promise<string[]> => {
  const held: string[] = [];
  const { existsSync, statSync, readdirSync, readFileSync, openSync } = fs;
  const usual = { existsSync, statSync, readdirSync, readFileSync, openSync };
  for (const [name, usually] of Object.entries(usual)) {
    const read = usually as (...values: unknown[]) => unknown;
    const noted = (path: unknown, ...rest: unknown[]) => {
      if (String(path).startsWith(library)) held.push(`${name} ${path}`);
      return read(path, ...rest);
    };
    Object.assign(fs, { [name]: noted });
  }
  syncBuiltinESMExports();
  try {
    await work();
  } finally {
    Object.assign(fs, usual);
    syncBuiltinESMExports();
  }
  return held;
};
