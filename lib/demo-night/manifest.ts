/**
 * The track list of Demo Night, as the account server sends it. Anybody on the way could have written it, so it is rebuilt
 * here: a bad one can neither send the application elsewhere nor write outside the Demo Night folder.
 */
import { basename } from 'node:path';
import { nameKey } from '../common/library/name-key.ts';
import type { RemoteFile } from '../http/downloaded.ts';
import { isSafeAddress } from '../http/safe-address.ts';

/** On 5 × 5 cards with a free centre, 24 songs would put the same ones on every card. */
export const DEMO_GRID_SIZE = 4;

const DEFAULT_PLAYLIST_NAME = 'Demo Night';
const MAX_PLAYLIST_NAME = 100;
const MAX_TRACKS = 100;
const MAX_TRACK_BYTES = 200 * 1024 * 1024;
const MAX_TOTAL_BYTES = 1024 * 1024 * 1024;
const MAX_NAME = 200;

export type DemoTrack = RemoteFile;

export interface DemoNightManifest {
  /** 0 when the list has none. */
  readonly version: number;
  readonly playlistName: string;
  readonly tracks: readonly DemoTrack[];
  readonly totalBytes: number;
}

type Entry = Readonly<Record<string, unknown>>;

const isEntry = (value: unknown): value is Entry =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** "Artist - Title.mp4": the name of one file on every system, from which a song can be made. */
export const isPlainMediaName = (name: unknown): name is string =>
  typeof name === 'string' &&
  name.length <= MAX_NAME &&
  name === basename(name) &&
  // biome-ignore lint/suspicious/noControlCharactersInRegex: they are what must not be there
  !/^\.|[/\\<>:"|?*\0-\x1f]/.test(name) &&
  /^.+ - .+\.mp4$/i.test(name);

/** `prefix` is the folder of the tracks: "/demo-night/" at the root of a file store. */
export const isDemoUrl = (url: unknown, prefix: string): url is string => {
  if (typeof url !== 'string' || !url.startsWith(prefix) || !isSafeAddress(url)) return false;
  const { origin, pathname } = new URL(url);
  return `${origin}${pathname}` === url && /^\/demo-night\/[a-z\d/-]+\.mp4$/.test(pathname);
};

const isSize = (size: unknown): size is number =>
  Number.isInteger(size) && Number(size) > 0 && Number(size) <= MAX_TRACK_BYTES;

const isDigest = (digest: unknown): digest is string => typeof digest === 'string' && /^[\da-f]{64}$/.test(digest);

const normaliseTrack = (track: unknown, name: string, prefix: string): DemoTrack => {
  if (!isEntry(track)) throw new Error(`${name} is not readable.`);
  const { url, filename, size, sha256 } = track;
  if (!isDemoUrl(url, prefix)) throw new Error(`${name} has an address the app will not use.`);
  if (!isPlainMediaName(filename)) throw new Error(`${name} has a filename the app will not use.`);
  if (!isSize(size)) throw new Error(`${name} has an impossible size.`);
  if (!isDigest(sha256)) throw new Error(`${name} has no checksum.`);
  return { url, filename, size, sha256 };
};

/** Throws what the host gets to read when the list is of no use. */
export const normaliseManifest = (input: unknown, prefix: string): DemoNightManifest => {
  if (!isEntry(input) || !Array.isArray(input.tracks)) throw new Error('The Demo Night track list could not be read.');
  const { length } = input.tracks;
  if (length < 1 || length > MAX_TRACKS) throw new Error('The Demo Night track list is empty or too long.');

  const names = new Set<string>();
  const tracks = input.tracks.map((entry, index) => {
    const track = normaliseTrack(entry, `Demo Night track ${index + 1}`, prefix);
    const key = nameKey(track.filename);
    if (names.has(key)) throw new Error(`Demo Night lists ${track.filename} twice.`);
    names.add(key);
    return track;
  });
  if (length <= DEMO_GRID_SIZE ** 2) throw new Error('Demo Night has too few songs for bingo cards.');
  const totalBytes = tracks.reduce((sum, { size }) => sum + size, 0);
  if (totalBytes > MAX_TOTAL_BYTES) {
    throw new Error('Demo Night is larger than expected, so it was not downloaded.');
  }

  const playlistName = typeof input.playlistName === 'string' ? input.playlistName.trim() : '';
  return {
    version: Number.isInteger(input.version) ? Number(input.version) : 0,
    playlistName: playlistName.slice(0, MAX_PLAYLIST_NAME) || DEFAULT_PLAYLIST_NAME,
    tracks,
    totalBytes,
  };
};
