/** Has the tunnel client program ready to run, and only ever an official build of it. */
import { execFile } from 'node:child_process';
import { chmod, mkdir, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { errorMessage } from '../common/error-message.ts';
import { fileExists } from '../files/file-exists.ts';
import { download } from './download.ts';
import { archiveFor, FRP_RELEASES, FRP_VERSION, type FrpcDigests, isOfficialFrpc, sha256File } from './frpc-release.ts';
import { unpackFrpc } from './unpack-frpc.ts';

const run = promisify(execFile);

const MESSAGES = {
  FRPC_DOWNLOAD: 'Could not download the secure connection program. Check the internet connection and try again.',
  FRPC_INTEGRITY:
    'The secure connection program failed its safety check and was removed. Try again, and contact support if this repeats.',
};

/** The program could not be had, or was not what it should be. Neither is for the host to mend on this computer. */
export class FrpcError extends Error {
  readonly code: keyof typeof MESSAGES;

  constructor(code: keyof typeof MESSAGES, message: string) {
    super(message);
    this.code = code;
  }
}

/** What the host reads of it. */
export const frpcFetchMessage = ({ code }: FrpcError): string => MESSAGES[code];

const allowOnMac = async (program: string) => {
  try {
    await run('xattr', ['-d', 'com.apple.quarantine', program]);
    console.log('Quarantine removed');
  } catch (error) {
    console.warn('xattr error (quarantine removal):', errorMessage(error));
  }
};

export interface FrpcInstallation {
  /** The installation's own folder. */
  folder: string;
  platform?: string;
  arch?: string;
  digests?: FrpcDigests;
  releases?: string;
}

/** The path of the program. Checked before every launch: hosts are told to keep virus scanners out of its folder. */
export const installedFrpc = async ({
  folder,
  platform = process.platform,
  arch = process.arch,
  digests,
  releases = FRP_RELEASES,
}: FrpcInstallation): Promise<string> => {
  const archive = archiveFor(platform, arch, digests);
  if (!archive) throw new Error(`No secure connection program is published for ${platform} ${arch}`);
  await mkdir(folder, { recursive: true });
  const program = join(folder, platform === 'win32' ? 'frpc.exe' : 'frpc');
  const digest = () =>
    sha256File(program).catch((error) => {
      console.error('frpc hash error:', errorMessage(error));
      return undefined;
    });

  if (await fileExists(program)) {
    const found = await digest();
    if (isOfficialFrpc(found, platform, digests)) return program;
    console.warn('frpc is not the official build; removing it and downloading again. sha256:', found);
    await rm(program, { force: true, recursive: true });
  }

  const address = `${releases}/v${FRP_VERSION}/${archive.fileName}`;
  console.log('Downloading frpc from:', address);
  try {
    await download(address, join(folder, archive.fileName));
  } catch (error) {
    console.error('Download error:', errorMessage(error));
    throw new FrpcError('FRPC_DOWNLOAD', errorMessage(error));
  }
  await unpackFrpc(folder, archive).catch((error) => {
    console.error('Extraction error:', errorMessage(error));
    throw error;
  });
  console.log('Extraction completed');
  await rm(join(folder, archive.fileName));
  if (platform === 'darwin') await allowOnMac(program);
  await chmod(program, 0o755);
  const fresh = await digest();
  if (isOfficialFrpc(fresh, platform, digests)) return program;
  await rm(program, { force: true });
  throw new FrpcError('FRPC_INTEGRITY', `The downloaded program did not match the official build (sha256 ${fresh})`);
};
