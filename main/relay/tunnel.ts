/** Publishes a port of this computer under a game's own address, by a client program that connects out to the maker's server. */
import { type ChildProcess, execFile, spawn } from 'node:child_process';
import { once } from 'node:events';
import { readFile, rm, writeFile } from 'node:fs/promises';
import { setTimeout as delay } from 'node:timers/promises';
import { promisify } from 'node:util';
import { serverWords } from '../../lib/account/failure-message.ts';
import { errorMessage } from '../../lib/common/error-message.ts';
import { FrpcError, frpcFetchMessage, installedFrpc } from '../../lib/relay/install-frpc.ts';
import { type TunnelCredentials, tunnelConfiguration } from '../../lib/relay/tunnel-configuration.ts';
import { fetchWithAuth } from '../account/index.ts';
import { config, requireConfig } from '../configuration/index.ts';
import { userDataPath } from '../shell/index.ts';

const CREDENTIALS_TIMEOUT = 15_000;
const ROUNDS = 30;
const ROUND_MS = 500;

/** What a tunnel leads to. Each has its own files, so that neither publishes the other's port. */
const PROFILES = {
  game: { name: 'bingo-game', files: 'frpc', log: 'frpc', feature: 'Digital tunnel' },
  claim: { name: 'bingo-claim', files: 'frpc-claim', log: 'frpc(claim)', feature: 'Player Pass claim tunnel' },
} as const;

export type TunnelProfile = keyof typeof PROFILES;

const configurationFile = (profile: TunnelProfile) => userDataPath(`${PROFILES[profile].files}.toml`);
const logFile = (profile: TunnelProfile) => userDataPath(`${PROFILES[profile].files}.log`);

/**
 * Why a tunnel did not come up. Where it failed decides what the host can do: "credentials" and "program" are the internet's,
 * "client" and "connection" most often a virus scanner's or a firewall's.
 */
export class TunnelError extends Error {
  readonly step: 'credentials' | 'program' | 'client' | 'connection';

  constructor(step: TunnelError['step'], message: string) {
    super(message);
    this.step = step;
  }
}

/** A configuration holds a secret, and outlives a crash. */
export const removeTunnelConfigurations = () =>
  Promise.all(
    (Object.keys(PROFILES) as TunnelProfile[]).map((profile) => rm(configurationFile(profile), { force: true })),
  );

const requestCredentials = async (): Promise<TunnelCredentials> => {
  const response = await fetchWithAuth(`${config.SERVER_URL}/tunnel-credentials`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    signal: AbortSignal.timeout(CREDENTIALS_TIMEOUT),
  });
  const body = await response.json().catch(() => null);
  if (!response.ok) throw new Error(serverWords(body) ?? `HTTP ${response.status}`);
  return Object(body);
};

/** The client tells how it fares in its log alone. */
const connected = async (file: string) => {
  for (let round = 0; round < ROUNDS; round += 1) {
    await delay(ROUND_MS);
    const log = (await readFile(file, 'utf8').catch(() => '')).toLowerCase();
    if (log.includes('start proxy success')) return;
    if (log.includes('failed') || log.includes('error')) {
      console.error('Tunnel connection failed:', log);
      throw new TunnelError('connection', 'Error detected in logs');
    }
  }
  throw new TunnelError('connection', 'Timeout');
};

const launch = async (program: string, profile: TunnelProfile): Promise<ChildProcess> => {
  const { log } = PROFILES[profile];
  const client = spawn(program, ['-c', configurationFile(profile)], {
    detached: true,
    stdio: ['ignore', 'pipe', 'pipe'],
  });
  client.stdout.on('data', (text) => console.log(`${log} stdout:`, String(text)));
  client.stderr.on('data', (text) => console.error(`${log} stderr:`, String(text)));
  client.on('error', (error) => console.error('Spawn error:', error.message));
  await once(client, 'spawn');
  client.unref();
  return client;
};

/** On a Mac, clients that earlier runs left behind end too. Only their command lines name our configuration. */
const endLeftovers = async (profile: TunnelProfile) => {
  try {
    const { stdout } = await promisify(execFile)('ps', ['-axww', '-o', 'pid=,command=']);
    const ours = stdout.split('\n').filter((line) => line.includes(` -c ${configurationFile(profile)}`));
    for (const line of ours) process.kill(Number.parseInt(line, 10));
    console.log(`Ended ${ours.length} frpc processes on macOS`);
  } catch (error) {
    console.error('Kill error:', errorMessage(error));
  }
};

export interface Tunnel {
  /** Where players go, without a "/" at the end. */
  url: string;
  /** Never fails. */
  close(): Promise<void>;
}

const fail = (step: TunnelError['step']) => (error: unknown) => {
  if (error instanceof FrpcError) throw new TunnelError('program', frpcFetchMessage(error));
  throw error instanceof TunnelError ? error : new TunnelError(step, errorMessage(error));
};

/** The verified client program, ready to run. */
const ensureFrpc = () => installedFrpc({ folder: userDataPath('frpc') });

/** Opens the tunnel of a game whose code the account holds. Fails with a `TunnelError`, and leaves nothing behind then. */
export const openTunnel = async (
  { profile, code, localPort }: { profile: TunnelProfile; code: string; localPort: number },
  { program = ensureFrpc, platform = process.platform as string } = {},
): Promise<Tunnel> => {
  requireConfig(['SERVER_URL', 'DOMAIN'], PROFILES[profile].feature);
  const credentials = await requestCredentials().catch(fail('credentials'));
  const files = { configuration: configurationFile(profile), log: logFile(profile) };
  let client: ChildProcess | undefined;
  const close = async () => {
    if (platform === 'darwin') await endLeftovers(profile);
    client?.kill();
    await rm(files.configuration, { force: true }).catch((error) =>
      console.error('Tunnel error:', errorMessage(error)),
    );
  };
  try {
    const port = { name: PROFILES[profile].name, code, localPort, logFile: files.log };
    // A file that is there keeps its permissions, and last night's log would tell of last night's tunnel.
    for (const file of Object.values(files)) await rm(file, { force: true });
    await writeFile(files.configuration, tunnelConfiguration(credentials, port), { mode: 0o600 });
    client = await launch(await program(), profile);
    await connected(files.log);
  } catch (error) {
    await close();
    await rm(files.log, { force: true });
    return fail('client')(error);
  }
  console.log('Tunnel connected successfully');
  return { url: `https://${code.toLowerCase()}.${config.DOMAIN}`, close };
};
