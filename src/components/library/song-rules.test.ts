/*
 * Checks the rules behind the library's lists without drawing anything: the folder index, the
 * search, the sort by text, and how lengths and genres are written. Each test calls the plain
 * functions directly, most of them over a table of inputs and expected results. The tests share no
 * state, so their order does not matter.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { listedFolder, mediaFolderIndex } from './media-folder-index.ts';
import { clockText, formatDuration, genresText } from './song-details.ts';
import { byText, type SearchField, songSearch } from './song-search.ts';

test('a folder holds its own songs and those of the folders below it', () => {
  const index = mediaFolderIndex([
    { folder: 'Rock/80s', files: ['a.mp4', 'b.mp4'] },
    { folder: 'Rock/90s', files: ['c.mp4'] },
    { folder: 'Rockabilly', files: ['a.mp4'] },
  ]);
  // 'Rock' is listed although no entry names it, because it lies above two that do. 'Rockabilly'
  // only begins with the same letters, so c.mp4 must not count as being below it or the reverse.
  assert.deepEqual(index.folders, ['Rock', 'Rock/80s', 'Rock/90s', 'Rockabilly']);
  const holding = (file: string) => index.folders.filter((folder) => index.has(folder, file));
  assert.deepEqual(holding('a.mp4'), ['Rock', 'Rock/80s', 'Rockabilly']);
  assert.deepEqual(holding('c.mp4'), ['Rock', 'Rock/90s']);
  assert.equal(listedFolder(index, 'Rock/80s'), 'Rock/80s');
  assert.equal(listedFolder(index, 'Gone'), '');
});

test('a search looks where it is told to, and takes a missing artist for an empty one', () => {
  const songs = [
    { title: 'Africa', artist: 'Toto' },
    { title: 'Toto Cutugno Medley', artist: null },
    { title: 'Zombie', artist: 'The Cranberries' },
    { title: 'Halo', artist: 'Beyonce\u0301' },
  ];
  // The spaces around ' TOTO ' are trimmed before the comparison. 'BEYONCÉ' must find an artist
  // written with a separate combining accent.
  const cases: [string, SearchField, string[]][] = [
    [' TOTO ', 'title-artist', ['Africa', 'Toto Cutugno Medley']],
    ['toto', 'title', ['Toto Cutugno Medley']],
    ['toto', 'artist', ['Africa']],
    ['BEYONCÉ', 'artist', ['Halo']],
    ['  ', 'artist', ['Africa', 'Toto Cutugno Medley', 'Zombie', 'Halo']],
  ];
  for (const [text, field, found] of cases) {
    assert.deepEqual(
      songs.filter(songSearch(text, field)).map(({ title }) => title),
      found,
      `${text} in ${field}`,
    );
  }
});

test('equal titles keep their order in both directions', () => {
  // The letter becomes the title and the digit records the starting order, so a1 and a2 tie.
  const songs = ['b1', 'a1', 'b2', 'a2'].map((id) => ({ id, title: id[0] ?? null }));
  const ids = (descending: boolean) => songs.toSorted(byText(({ title }) => title, descending)).map(({ id }) => id);
  assert.deepEqual(ids(false), ['a1', 'a2', 'b1', 'b2']);
  // Descending negates the comparison instead of reversing the list, so b1 still comes before b2.
  assert.deepEqual(ids(true), ['b1', 'b2', 'a1', 'a2']);
});

test('lengths are rounded to whole seconds before they are split', () => {
  // 59.5 becomes 60 before it is split, which gives 1:00 and not 0:60. A length of 0 reads as
  // unknown here, while clockText writes it as 0:00.
  const lengths: [number | null, string][] = [
    [null, '—'],
    [0, '—'],
    [59.5, '1:00'],
    [61, '1:01'],
    [119.7, '2:00'],
    [5000, '83:20'],
  ];
  for (const [duration, text] of lengths) assert.equal(formatDuration(duration), text);
  assert.equal(clockText(0), '0:00');
});

test('a song shows the genres that still exist, in its own order', () => {
  const names = new Map([
    ['1', 'Rock'],
    ['2', 'Pop'],
  ]);
  // 'null' is valid JSON but no list, so it takes another path than '{broken', which fails to
  // parse.
  const cases: [string | null, string][] = [
    ['["2","gone","1"]', 'Pop, Rock'],
    ['["gone"]', '—'],
    [null, '—'],
    ['{broken', '—'],
    ['null', '—'],
  ];
  for (const [genreIds, text] of cases) assert.equal(genresText({ genreIds }, names), text);
});
