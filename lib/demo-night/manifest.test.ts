/*
 * Holds the rules for a Demo Night track list against tables of good and bad input. A small
 * builder makes valid tracks in which one entry can be spoilt, so a refusal can be traced to a
 * single field. Whole lists go through normaliseManifest, while names and addresses are also tried
 * directly on the two checks it calls for each track.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { isDemoUrl, isPlainMediaName, normaliseManifest } from './manifest.ts';

const PREFIX = 'https://files.example/demo-night/';
const GIB = 1024 ** 3;

type Track = Readonly<Record<string, unknown>>;

/**
 * The change goes to the second track alone, hence "track 2" in the messages; spreading `false`
 * adds nothing to the others. Callers that change a track ask for 17, the shortest list accepted,
 * as 4 × 4 = 16 is still too few.
 */
const tracks = (count: number, changed: Track = {}): Track[] =>
  Array.from({ length: count }, (_, index) => ({
    url: `${PREFIX}song-${index}.mp4`,
    filename: `Band - Song ${index}.mp4`,
    size: 1000,
    sha256: 'ab'.repeat(32),
    ...(index === 1 && changed),
  }));

test('a track list is refused for whatever could do harm, in words for the host', () => {
  // Tracks are checked before their number is, so a list of two with a null fails on track 2 and
  // not for being short. In the last case each size is 64 MiB, within the limit for one track, but
  // 20 of them make 1.25 GiB.
  const cases: [input: unknown, message: string][] = [
    [[], 'The Demo Night track list could not be read.'],
    [{ tracks: [] }, 'The Demo Night track list is empty or too long.'],
    [{ tracks: tracks(101) }, 'The Demo Night track list is empty or too long.'],
    [{ tracks: [...tracks(1), null] }, 'Demo Night track 2 is not readable.'],
    [
      { tracks: tracks(17, { url: 'https://other.example/demo-night/a.mp4' }) },
      'Demo Night track 2 has an address the app will not use.',
    ],
    [
      { tracks: tracks(17, { filename: '../Band - Song.mp4' }) },
      'Demo Night track 2 has a filename the app will not use.',
    ],
    [{ tracks: tracks(17, { size: 200 * 1024 * 1024 + 1 }) }, 'Demo Night track 2 has an impossible size.'],
    [{ tracks: tracks(17, { size: '1000' }) }, 'Demo Night track 2 has an impossible size.'],
    [{ tracks: tracks(17, { sha256: 'AB'.repeat(32) }) }, 'Demo Night track 2 has no checksum.'],
    [{ tracks: tracks(17, { filename: 'BAND - Song 0.mp4' }) }, 'Demo Night lists BAND - Song 0.mp4 twice.'],
    [{ tracks: tracks(16) }, 'Demo Night has too few songs for bingo cards.'],
    [
      { tracks: tracks(20).map((track) => ({ ...track, size: GIB / 16 })) },
      'Demo Night is larger than expected, so it was not downloaded.',
    ],
  ];
  for (const [input, message] of cases) assert.throws(() => normaliseManifest(input, PREFIX), { message });
});

test('only what is known of a track list is passed on', () => {
  // The version is text and becomes 0, the name is trimmed before it is cut to 100 characters, and
  // `run` is dropped from the second track.
  const list = normaliseManifest(
    { version: '3', playlistName: ` ${'n'.repeat(120)}`, tracks: tracks(17, { run: 1 }) },
    PREFIX,
  );
  assert.deepEqual(list, { version: 0, playlistName: 'n'.repeat(100), tracks: tracks(17), totalBytes: 17_000 });
  assert.equal(normaliseManifest({ playlistName: ' ', tracks: tracks(17) }, PREFIX).playlistName, 'Demo Night');
});

test('a track is saved only under the plain name of a song', () => {
  // The limit is 200 characters: "A - " and ".mp4" take 8, so 192 more just fit and 193 do not.
  const names: [name: unknown, plain: boolean][] = [
    ['Café 80 - Für Elise (Live).MP4', true],
    [`A - ${'b'.repeat(192)}.mp4`, true],
    [`A - ${'b'.repeat(193)}.mp4`, false],
    ['No artist.mp4', false],
    ['A -B.mp4', false],
    ['A - B.mp3', false],
    ['.A - B.mp4', false],
    ['folder/A - B.mp4', false],
    ['folder\\A - B.mp4', false],
    ['A - B?.mp4', false],
    ['A - B\n.mp4', false],
    [7, false],
  ];
  for (const [name, plain] of names) assert.equal(isPlainMediaName(name), plain, String(name));
});

test('a track is fetched only from the folder of the store', () => {
  const store = 'http://127.0.0.1:8000/demo-night/';
  // Parsing resolves `..` and `%2e%2e` and keeps the query out of the path, so the rebuilt address
  // differs from the one given.
  const addresses: [address: string, prefix: string, good: boolean][] = [
    [`${PREFIX}set-1/song-2.mp4`, PREFIX, true],
    [`${store}song.mp4`, store, true],
    [`${PREFIX}song.mp4?to=elsewhere`, PREFIX, false],
    [`${PREFIX}../song.mp4`, PREFIX, false],
    [`${PREFIX}Song.mp4`, PREFIX, false],
    [`${PREFIX}%2e%2e/song.mp4`, PREFIX, false],
    ['http://files.example/demo-night/song.mp4', 'http://files.example/demo-night/', false],
    ['https://files.example/demo-night/song.mp4', '', true],
    ['https://files.example/other/song.mp4', '', false],
  ];
  for (const [address, prefix, good] of addresses) assert.equal(isDemoUrl(address, prefix), good, address);
});
