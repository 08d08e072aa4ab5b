/**
 * A packaged copy lies in a folder of versions, each in a folder by its number and complete from the moment that it has this
 * name. The link `current` beside them leads to the one that starts. Where the host may not write there, newer versions lie in
 * a folder of the same make among the host's own data.
 */
import { execFileSync } from 'node:child_process';
import { existsSync, readlinkSync, renameSync, rmSync, symlinkSync } from 'node:fs';
import { readdir, readFile, rm } from 'node:fs/promises';
import { basename, dirname, join } from 'node:path';
import { compareVersions } from '../common/versions.ts';

export const CURRENT = 'current';

/** What starts a version, from its own folder: the same in all of them, since an older one starts a newer one. */
export const NODE = 'node_modules/node/bin/node';
export const ENTRY = 'main/start.ts';

/** The public half of the key that releases are signed with. Copies without one, such as a checkout, never change. */
export const PUBLIC_KEY = 'release-key.pem';

const currentIn = (versions: string): string | undefined => {
  try {
    const version = readlinkSync(join(versions, CURRENT));
    return existsSync(join(versions, version, ENTRY)) ? version : undefined;
  } catch {
    return undefined;
  }
};

/** The folder of the version that is to run, for the one that lies in `application`. */
export const newestVersion = (application: string, hostsVersions: string): string => {
  if (!existsSync(join(application, PUBLIC_KEY))) return application;
  const versions = dirname(application);
  const installed = currentIn(versions) ?? basename(application);
  const hosts = currentIn(hostsVersions);
  return hosts && compareVersions(hosts, installed) === 1 ? join(hostsVersions, hosts) : join(versions, installed);
};

/** Where a version is made ready; the process is named, so that others see whether it still runs. */
export const unfinishedVersion = (versions: string, version: string) => join(versions, `.${version}-${process.pid}`);

/** From now on the version that was made ready starts, unless another copy has put a newer one in force. */
export const switchTo = (versions: string, version: string) => {
  if (compareVersions(version, currentIn(versions)) !== 1) return;
  const ready = unfinishedVersion(versions, version);
  const place = join(versions, version);
  // The laptop can lose its power right afterwards.
  execFileSync('sync', ['-f', ready]);
  if (!existsSync(place)) renameSync(ready, place);
  const link = join(versions, `.${CURRENT}-${process.pid}`);
  rmSync(link, { force: true });
  symlinkSync(version, link);
  renameSync(link, join(versions, CURRENT));
};

/** The command line of every process of this computer, by its number. */
const runningProcesses = async (): Promise<Map<string, string>> => {
  const numbers = (await readdir('/proc')).filter((name) => /^\d+$/.test(name));
  const commands = await Promise.all(
    numbers.map((number) => readFile(`/proc/${number}/cmdline`, 'utf8').catch(() => '')),
  );
  return new Map(numbers.map((number, index) => [number, commands[index] ?? '']));
};

/** Removes the versions before this one, and what was left unfinished. One that still runs on another user's data stays. */
export const removeOldVersions = async (versions: string, running: string) => {
  const processes = await runningProcesses();
  const isNeeded = (name: string) => {
    const [, version, process] = /^\.?([\d.]+)(?:-(\d+))?$/.exec(name) ?? [];
    if (!version) return true;
    if (process) return processes.has(process);
    if (compareVersions(version, running) !== -1) return true;
    return [...processes.values()].some((command) => command.startsWith(`${join(versions, name)}/`));
  };
  for (const name of await readdir(versions).catch(() => [])) {
    if (!isNeeded(name)) await rm(join(versions, name), { recursive: true, force: true });
  }
};
