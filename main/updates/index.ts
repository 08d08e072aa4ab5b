/**
 * New versions. A page asks for them, the host has one fetched while the night goes on, and it takes this one's place at the
 * next quit.
 */
import { existsSync, readFileSync } from 'node:fs';
import { mkdtemp, rmdir } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { errorMessage } from '../../lib/common/error-message.ts';
import type { UpdateCheck } from '../../lib/common/updates/updates.ts';
import { compareVersions } from '../../lib/common/versions.ts';
import { type Feed, newestRelease } from '../../lib/updates/feed.ts';
import { fetchVersion } from '../../lib/updates/fetch-version.ts';
import type { Release } from '../../lib/updates/release.ts';
import { PUBLIC_KEY, removeOldVersions, switchTo } from '../../lib/updates/versions.ts';
import { config } from '../configuration/index.ts';
import { applicationFolder, applicationVersion, handle, listen, push, userDataPath } from '../shell/index.ts';
import { mainWindow } from '../windows/index.ts';

/** The application on this computer, as it was packaged. */
let copy = { folder: applicationFolder, version: applicationVersion };

let download: AbortController | undefined;
/** What was fetched in this run and starts next time. */
let fetched: { versions: string; version: string } | undefined;

/** Undefined for a copy that was not told where versions are, or whose makers they are. */
const ownFeed = (): Feed | undefined => {
  const key = join(copy.folder, PUBLIC_KEY);
  if (!config.UPDATE_FEED_URL || !existsSync(key)) return;
  return { url: config.UPDATE_FEED_URL, key: readFileSync(key, 'utf8') };
};

const isNewer = ({ version }: Release) => compareVersions(version, copy.version) === 1;

const checkForUpdates = async (): Promise<UpdateCheck> => {
  const feed = ownFeed();
  if (!feed) return { available: false };
  console.log('Checking for update...');
  try {
    const release = await newestRelease(feed);
    if (!isNewer(release)) {
      console.log('Update not available:', release);
      push(mainWindow(), 'update-not-available');
      return { available: false, info: null };
    }
    console.log('Update available:', release.version);
    push(mainWindow(), 'update-available', release);
    return { available: true, info: release };
  } catch (error) {
    console.error('Check for updates error:', error);
    return { error: errorMessage(error) };
  }
};

/** Tells the console of each whole per cent. */
const progressOf = (size: number) => {
  let received = 0;
  let told = 0;
  return (bytes: number) => {
    received += bytes;
    const progress = { percent: (100 * received) / size };
    if (progress.percent < told + 1) return;
    told = Math.floor(progress.percent);
    console.log('Download progress:', progress);
    push(mainWindow(), 'download-progress', progress);
  };
};

const hostsVersions = () => userDataPath('versions');

/** Beside this version, or with the host's own data where they may not write there. */
const placeForVersions = (): Promise<string> => {
  const besides = dirname(copy.folder);
  return mkdtemp(join(besides, '.try-'))
    .then(rmdir)
    .then(() => besides, hostsVersions);
};

const downloadUpdate = async () => {
  const feed = ownFeed();
  if (!feed) return;
  if (download) {
    console.log('Update download already in progress; ignoring the second request');
    return;
  }
  download = new AbortController();
  try {
    // The feed may have moved on since the page asked.
    const release = await newestRelease(feed);
    if (!isNewer(release)) throw new Error('There is no newer version any more.');
    if (fetched?.version !== release.version) {
      const versions = await placeForVersions();
      const onBytes = progressOf(release.size);
      await fetchVersion({ feed: feed.url, release, versions, onBytes, signal: download.signal });
      fetched = { versions, version: release.version };
    }
    console.log('Update downloaded:', release);
    push(mainWindow(), 'update-downloaded', release);
  } catch (error) {
    if (download.signal.aborted) return;
    console.error('Download update error:', error);
    push(mainWindow(), 'update-error', errorMessage(error));
  } finally {
    download = undefined;
  }
};

/** For the quit, which waits for no download. */
export const stopUpdateDownload = () => download?.abort();

/** For the end of the quit: from here on the version that was fetched starts instead of this one. */
export const installUpdate = () => {
  try {
    if (fetched) switchTo(fetched.versions, fetched.version);
  } catch (error) {
    console.error('Update install error:', error);
  }
};

/** Once the console is open, so that until then there still is a version that is known to open it. */
export const removeVersionsBefore = async () => {
  if (!existsSync(join(copy.folder, PUBLIC_KEY))) return;
  for (const versions of new Set([dirname(copy.folder), hostsVersions()])) {
    await removeOldVersions(versions, copy.version).catch((error) =>
      console.warn('An old version could not be removed:', errorMessage(error)),
    );
  }
};

/** `restart` quits and starts the application again. */
export const registerUpdates = (restart: () => void, packaged = copy) => {
  copy = packaged;
  handle('check-for-updates', checkForUpdates);
  listen('download-update', downloadUpdate);
  listen('restart-app', () => {
    if (fetched) restart();
  });
};
