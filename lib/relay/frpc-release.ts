/** Which tunnel client programs are official builds, and where they are published. */
import { createHash } from 'node:crypto';
import { createReadStream } from 'node:fs';
import { pipeline } from 'node:stream/promises';
import { BINARY_SHA256 } from './frpc-digests.ts';

/** The one version that is fetched and run. Another one needs `node scripts/frpc-digests.ts` with it. */
export const FRP_VERSION = '0.64.0';

/** Where the frp project publishes its releases. */
export const FRP_RELEASES = 'https://github.com/fatedier/frp/releases/download';

export type FrpcDigests = Readonly<Record<string, string>>;

const SYSTEMS: Readonly<Record<string, string>> = { win32: 'windows', darwin: 'darwin', linux: 'linux' };
const ARCHITECTURES: Readonly<Record<string, string>> = { x64: 'amd64', arm64: 'arm64' };

export interface FrpcArchive {
  key: string;
  fileName: string;
}

export const archiveNamed = (key: string): FrpcArchive => ({
  key,
  fileName: `frp_${FRP_VERSION}_${key}${key.startsWith('windows') ? '.zip' : '.tar.gz'}`,
});

/** The archive for a machine; null where no tunnel can be opened. */
export const archiveFor = (platform: string, arch: string, known: FrpcDigests = BINARY_SHA256): FrpcArchive | null => {
  const key = `${SYSTEMS[platform]}_${ARCHITECTURES[arch]}`;
  return known[key] ? archiveNamed(key) : null;
};

/** Another architecture's build counts too: a Mac that once ran the application as x86 holds that one, and runs it. */
export const isOfficialFrpc = (
  hash: string | undefined,
  platform: string,
  known: FrpcDigests = BINARY_SHA256,
): boolean =>
  !!hash && Object.entries(known).some(([key, digest]) => key.startsWith(`${SYSTEMS[platform]}_`) && digest === hash);

export const sha256File = async (path: string): Promise<string> => {
  const hash = createHash('sha256');
  await pipeline(createReadStream(path), hash);
  return hash.digest('hex');
};
