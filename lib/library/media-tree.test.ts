import assert from 'node:assert/strict';
import { mkdirSync, mkdtempSync, rmSync, symlinkSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { after, beforeEach, test } from 'node:test';
import { cleanFolder, relativeFolder, walkable } from './folders.ts';
import { fileFinder, foldersWithFiles, importedFolder, localPlace } from './found-files.ts';
import { foldersToAdd, listMediaTree, mediaInFolder, mediaToAdd } from './media-tree.ts';

const outside = mkdtempSync(join(tmpdir(), 'media-tree-'));
const library = join(outside, 'library');
after(() => rmSync(outside, { recursive: true }));
beforeEach(() => {
  // With `force`, since no library exists yet before the first test.
  rmSync(library, { recursive: true, force: true });
  mkdirSync(library);
});

const put = (...paths: string[]) => {
  for (const path of paths) {
    mkdirSync(dirname(join(library, path)), { recursive: true });
    writeFileSync(join(library, path), '');
  }
};
const placesIn = (files: { folder: string; name: string }[]) => files.map(({ folder, name }) => `${folder}/${name}`);

test('a folder from outside is rebuilt or refused', () => {
  const cases: [value: unknown, folder: string | null][] = [
    [null, ''],
    ['', ''],
    ['a\\b', 'a/b'],
    ['a//b/', 'a/b'],
    ["80's? & more…", "80's? & more…"],
    ['x'.repeat(400), 'x'.repeat(400)],
    ['x'.repeat(401), null],
    ['/etc', null],
    ['\\\\server', null],
    ['a/../..', null],
    ['a/.. /b', null],
    ['./a', null],
    ['a\tb', null],
    [7, null],
    [['a'], null],
  ];
  for (const [value, folder] of cases) assert.equal(cleanFolder(value), folder, String(value));
  // The platform is passed in, so both answers are checked on whatever system runs the test: a
  // drive letter means something only on Windows.
  assert.equal(cleanFolder('C:x', 'linux'), 'C:x');
  assert.equal(cleanFolder('C:x', 'win32'), null);
  // Four parts are exactly MAX_DEPTH and still reached; a fifth, or a part that starts with a dot,
  // is not.
  assert.deepEqual(['', 'a/b/c/d', 'a/b/c/d/e', 'a/.b'].map(walkable), [true, true, false, false]);
});

test('a folder is told relative to the library, through links too', () => {
  put('Rock/One.mp4');
  symlinkSync(library, join(outside, 'linked'));
  symlinkSync(outside, join(library, 'way out'));
  assert.equal(relativeFolder(join(outside, 'linked'), join(library, 'Rock')), 'Rock');
  assert.equal(relativeFolder(library, library), '');
  // A path that does not exist cannot be resolved through links, so it is compared as written.
  assert.equal(relativeFolder(library, join(library, 'not there', 'yet')), 'not there/yet');
  // "way out" lies in the library by its path, but its link resolves to the parent, which gives
  // "..". A backslash inside one name is refused because cleanFolder would turn it into two
  // folders.
  for (const folder of [outside, join(library, 'way out'), join(library, 'a\\b'), null]) {
    assert.equal(relativeFolder(library, folder), null);
  }
  // The link lies beside the library, where beforeEach does not reach.
  rmSync(join(outside, 'linked'));
});

test('the library is walked in the order a file browser shows', () => {
  put('Song 10.mp4', 'song 2.mkv', 'notes.txt', '._Song 10.mp4', '.mp4');
  put('B/a.MP3', 'A/z.flac', 'A/Inner/x.mp4', '.hidden/x.mp4', '1/2/3/4/deep.mp4', '1/2/3/4/5/too deep.mp4');
  symlinkSync(join(library, 'A'), join(library, 'link to A'));
  const { files, truncated } = listMediaTree(library);
  // Numbers compare as numbers, so 2 comes before 10. Folder "4" is at depth 4 and is read, while
  // "5" below it is not. The link to A is no directory entry, so its songs are not listed twice.
  const expected = ['/song 2.mkv', '/Song 10.mp4', '1/2/3/4/deep.mp4', 'A/z.flac', 'A/Inner/x.mp4', 'B/a.MP3'];
  assert.deepEqual(placesIn(files), expected);
  assert.equal(truncated, false);
  assert.deepEqual(mediaInFolder(join(library, 'gone')), []);
});

test('the walk ends at its limit of folders and says so', () => {
  put('A/1.mp4', 'B/2.mp4', 'C/3.mp4');
  // The library folder counts too: with A, B and C that makes four, so a limit of 4 is just enough
  // and a limit of 3 leaves C unread.
  assert.equal(listMediaTree(library, { maxFolders: 4 }).truncated, false);
  const { files, truncated } = listMediaTree(library, { maxFolders: 3 });
  assert.deepEqual([placesIn(files), truncated], [['A/1.mp4', 'B/2.mp4'], true]);
  assert.equal(foldersToAdd(library, { maxFolders: 3 }).truncated, true);
});

test('folders to add hold songs somewhere below', () => {
  put('Loose.mp4', 'Mixed/Disc 1/a.mp4', 'Mixed/Disc 1/b.mp3', 'Mixed/Empty/Inner/x.txt', 'Only mkv/a.mkv', 'Z/a.mp4');
  // Mixed has no songs of its own but stays for the sake of Disc 1. Empty and Inner are entered
  // and taken out again, and a folder with only an .mkv does not count, though the walk itself
  // lists such files.
  assert.deepEqual(foldersToAdd(library).folders, [
    { folder: 'Mixed', name: 'Mixed', depth: 1, files: 0 },
    { folder: 'Mixed/Disc 1', name: 'Disc 1', depth: 2, files: 2 },
    { folder: 'Z', name: 'Z', depth: 1, files: 1 },
  ]);
});

test('a file is known under any case and either form of its accents', () => {
  put('CAFÉ.mp4', 'New.mp4', 'Set/cafe\u0301.mp4', 'Set/other.mp4', 'Else/CAFÉ.MP4', 'None/other.mp4');
  const songs = ['Café.mp4'];
  assert.deepEqual(mediaToAdd(library, songs), [
    { name: 'CAFÉ.mp4', inLibrary: true },
    { name: 'New.mp4', inLibrary: false },
  ]);
  // The names come back in the song's spelling, not the disk's. The loose file adds no folder.
  assert.deepEqual(foldersWithFiles(listMediaTree(library).files, songs), [
    { folder: 'Else', files: songs },
    { folder: 'Set', files: songs },
  ]);
});

test("an imported song's folder is believed only when its file is there", () => {
  const here = { folder: 'Here', name: 'a.mp4' };
  const folderOf = (song: object, exists: boolean, found = true) =>
    localPlace(
      song,
      () => exists,
      () => (found ? here : undefined),
    ).folder;
  assert.equal(folderOf({ filename: 'a.mp4', folder: 'There' }, true), 'There');
  assert.equal(folderOf({ filename: 'a.mp4', folder: 'There' }, false), 'Here');
  assert.equal(folderOf({ filename: 'a.mp4', folder: 'There' }, false, false), 'There');
  // A name that is not text is not searched for, so the song keeps its place although the lookup
  // would have found a file.
  assert.equal(folderOf({ filename: { a: 1 }, folder: 'There' }, false), 'There');
  const spelled = ['B/Song.mp4', 'C/song.mp4'].map((path) => ({ folder: path.slice(0, 1), name: path.slice(2) }));
  const places = ['song.mp4', 'SONG.mp4'].map((name) => fileFinder(spelled)(name)?.folder);
  // "song.mp4" is spelled exactly so in C and passes over B; "SONG.mp4" has no exact match and
  // takes the first that differs only in case, in B.
  assert.deepEqual(places, ['C', 'B'], 'the exact name goes first');
  assert.equal(importedFolder({ folder: '../up' }), '');
  assert.equal(importedFolder({ folder: 'There', is_demo: 1 }), '');
});
