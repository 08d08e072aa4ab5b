/** Fetches Demo Night's songs and makes its playlist and its cards: all of it, or nothing but whole files for the next time. */
import { mkdir } from 'node:fs/promises';
import { join } from 'node:path';
import { failureMessage } from '../../lib/account/failure-message.ts';
import type { DemoNightInstalled } from '../../lib/common/demo-night/demo-night.ts';
import { DEMO_GRID_SIZE, type DemoNightManifest, normaliseManifest } from '../../lib/demo-night/manifest.ts';
import { downloadTrack, trackOnDisk } from '../../lib/demo-night/tracks.ts';
import { patientFetch } from '../../lib/http/patient-fetch.ts';
import { readCapped } from '../../lib/http/read-capped.ts';
import { noteMilestone } from '../account/index.ts';
import { generateCardsForPlaylist } from '../cards/index.ts';
import { config } from '../configuration/index.ts';
import { transaction } from '../database/index.ts';
import { addDemoPlaylist, demoNightDir, Probers, playlistsChanged } from '../library/index.ts';
import { type PushTarget, push } from '../shell/index.ts';
import { readState } from './state.ts';

/** The sandbox makes the songs when their list is first asked for. */
const LIST_SILENCE_MS = 60_000;
const MAX_LIST_BYTES = 1024 * 1024;
const PROGRESS_EVERY_MS = 250;

const fetchManifest = async (signal: AbortSignal): Promise<DemoNightManifest> => {
  const answer = await patientFetch(fetch, `${config.SERVER_URL}/demo-night/manifest`, LIST_SILENCE_MS, { signal });
  if (!answer.ok) {
    await answer.body?.cancel();
    throw new Error(`The Demo Night track list is unavailable (${answer.status}). Try again later.`);
  }
  const text = (await readCapped(answer, MAX_LIST_BYTES)).toString();
  return normaliseManifest(JSON.parse(text), config.DEMO_URL_PREFIX);
};

/** Tells the page how far it is: at once when a track is done, and now and then while one arrives. */
const startProgress = (page: PushTarget, { totalBytes, tracks }: DemoNightManifest) => {
  const count = tracks.length;
  let doneBytes = 0;
  let done = 0;
  let toldAt = 0;
  const tell = () => {
    toldAt = performance.now();
    push(page, 'demo-night-progress', { doneBytes, totalBytes, done, count });
  };
  tell();
  return {
    add(bytes: number) {
      doneBytes += bytes;
      if (performance.now() - toldAt >= PROGRESS_EVERY_MS) tell();
    },
    trackDone() {
      done += 1;
      tell();
    },
  };
};

const fetchTracks = async (manifest: DemoNightManifest, page: PushTarget, signal: AbortSignal) => {
  const dir = demoNightDir();
  await mkdir(dir, { recursive: true });
  const progress = startProgress(page, manifest);
  for (const track of manifest.tracks) {
    signal.throwIfAborted();
    if (await trackOnDisk(dir, track)) progress.add(track.size);
    else await downloadTrack(dir, { file: track, onBytes: progress.add, signal });
    progress.trackDone();
  }
};

const readLengths = async ({ tracks }: DemoNightManifest) => {
  using probers = new Probers();
  return await Promise.all(
    tracks.map(async ({ filename }) => ({
      filename,
      length: await probers.lengthOf(join(demoNightDir(), filename)),
    })),
  );
};

const install = async (page: PushTarget, signal: AbortSignal) => {
  const manifest = await fetchManifest(signal);
  await fetchTracks(manifest, page, signal);
  // Only files were missing.
  if (readState().installed) return;

  const songs = await readLengths(manifest);
  // From here to the end nothing may wait: the host has called it off by now, or has Demo Night.
  signal.throwIfAborted();
  transaction(() => {
    const deck = generateCardsForPlaylist(addDemoPlaylist(manifest.playlistName, songs), DEMO_GRID_SIZE, false);
    if (!deck.success) throw new Error(deck.message);
  });
  playlistsChanged();
  console.log(`Demo Night installed: ${songs.length} songs (manifest v${manifest.version}).`);
  noteMilestone('demo_installed');
};

export const installDemoNight = async (page: PushTarget, signal: AbortSignal): Promise<DemoNightInstalled> => {
  try {
    await install(page, signal);
    return { success: true, ...readState(), installing: false };
  } catch (error) {
    if (signal.aborted) return { success: false, canceled: true };
    console.error('Demo Night install failed:', error);
    return { success: false, message: failureMessage(error) || 'Demo Night could not be installed.' };
  }
};
