/*
 * Takes the one program file out of a downloaded archive and puts it directly in the folder, using
 * yauzl for Windows keys and the system's `tar` for the others.
 */
import { execFile } from 'node:child_process';
import { createWriteStream } from 'node:fs';
import { join } from 'node:path';
import { pipeline } from 'node:stream/promises';
import { promisify } from 'node:util';
import yauzl from 'yauzl';
import { FRP_VERSION, type FrpcArchive } from './frpc-release.ts';

const run = promisify(execFile);

const unzip = async (archive: string, name: string, program: string) => {
  const zip = await yauzl.openPromise(archive, { lazyEntries: true });
  try {
    for await (const entry of zip.eachEntry()) {
      if (entry.fileName !== name) continue;
      // Awaited here so that the `finally` does not close the archive while the copy is still
      // running.
      return await pipeline(await zip.openReadStreamPromise(entry), createWriteStream(program));
    }
    throw new Error(`${name} is not in the archive`);
  } finally {
    zip.close();
  }
};

/** Takes the program out of its archive in `folder`, beside which it lies then. Answers with its path. */
export const unpackFrpc = async (folder: string, { key, fileName }: FrpcArchive): Promise<string> => {
  const archive = join(folder, fileName);
  const inside = `frp_${FRP_VERSION}_${key}`;
  if (key.startsWith('windows')) {
    const program = join(folder, 'frpc.exe');
    await unzip(archive, `${inside}/frpc.exe`, program);
    return program;
  }
  // Naming the member leaves the rest of the archive packed, and stripping one component drops the
  // `frp_…` folder, so the file lands at the path returned below.
  await run('tar', ['-xzf', archive, '-C', folder, '--strip-components=1', `${inside}/frpc`]);
  return join(folder, 'frpc');
};
