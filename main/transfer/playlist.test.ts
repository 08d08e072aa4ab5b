import assert from 'node:assert/strict';
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { beforeEach, test } from 'node:test';
import { readExport } from '../../lib/transfer/archive.ts';
import type { PlaylistFile } from '../../lib/transfer/playlist-file.ts';
import { openTestDatabase } from '../../test/support/database.ts';
import { contents, fillEveryTable } from '../../test/support/full-set-up.ts';
import { hostWho } from '../../test/support/host-dialogs.ts';
import { openTestLibrary, put, readingsThatHold } from '../../test/support/media-library.ts';
import { testFolder } from '../../test/support/user-data.ts';
import { row, rows, run } from '../database/index.ts';
import type { HostDialogs } from './dialogs.ts';
import { exportPlaylist } from './export-playlist.ts';
import { importPlaylist } from './import-playlist.ts';

const archive = join(testFolder, 'friday.zip');

beforeEach(() => {
  openTestDatabase();
  openTestLibrary();
  fillEveryTable();
  // A playlist that is loaded on Play Game is refused, so the imports below need this cleared; one
  // test sets it again to meet that refusal.
  run('UPDATE game_settings SET current_playlist_id = NULL');
});

/**
 * `presses` maps a dialog's title to the index of the button to press.
 */
const importFrom = (path: string, presses = {}) => importPlaylist(hostWho(path, presses));
/**
 * Success becomes a word that none of the expected patterns match, so an import that should have
 * failed cannot pass for one that did.
 */
const errorOf = (answer: { success: boolean; error?: string }) => (answer.success ? 'imported' : (answer.error ?? ''));

/**
 * The result is plain JSON, not a ZIP, and each call overwrites the same path, so import one
 * changed file before making the next.
 */
const changedFile = async (change: (file: PlaylistFile) => unknown) => {
  await exportPlaylist('playlist', hostWho(archive));
  const path = join(testFolder, 'changed.json');
  writeFileSync(path, JSON.stringify(change((await readExport(archive)) as PlaylistFile)));
  return path;
};

/**
 * Compares by file name and start time because the ids of songs may differ between computers. The
 * rowid gives the order in which the songs were inserted.
 */
const songsOf = (name: string) =>
  rows<{ filename: string; startTime: number }>(
    `SELECT filename, startTime FROM playlists JOIN playlist_videos ON playlistId = playlists.id
     JOIN videos ON videos.id = videoId WHERE playlists.name = ? ORDER BY playlist_videos.rowid`,
    name,
  );

test('a playlist arrives with its songs in order and its cards pointing at the songs of that computer', async () => {
  const sent = songsOf('Friday');
  assert.deepEqual(await exportPlaylist('playlist', hostWho(archive)), { success: true, path: archive });

  openTestDatabase();
  openTestLibrary();
  put('Eighties/song.mp4');
  // The two names differ only in case; a link to the wrong one would show in the comparison with
  // `sent`.
  run(
    "INSERT INTO videos (id, filename, title) VALUES ('other', 'DEMO.mp4', 'Other'), ('here', 'demo.mp4', 'My title')",
  );
  // Kept out here because `readingsThatHold` gives back its own list, not the answer of the work
  // it runs.
  let answer: unknown;
  const importing = async () => {
    answer = await importFrom(archive);
  };
  assert.deepEqual(await readingsThatHold(importing), [], 'a slow drive holds up nobody');
  assert.deepEqual(answer, {
    success: true,
    playlistName: 'Friday',
    missingVideos: 0,
    newVideoRows: 1,
    unmappedCells: 0,
    gridsRemapped: 2,
  });
  assert.deepEqual(songsOf('Friday'), sent);
  // This is the one new row counted above: it takes the folder where the file lies here, and both
  // cards must carry its new id.
  const song = row<{ id: string; folder: string }>("SELECT id, folder FROM videos WHERE filename = 'song.mp4'");
  assert.equal(song?.folder, 'Eighties');
  const cards = rows<{ grid: string; cardNumber: number }>('SELECT grid, cardNumber FROM cards ORDER BY rowid');
  assert.deepEqual(
    cards.map(({ grid, cardNumber }) => [JSON.parse(grid)[0][0].id, cardNumber]),
    [
      [song?.id, 1],
      [song?.id, 2],
    ],
  );
  assert.equal(row<{ title: string }>("SELECT title FROM videos WHERE id = 'here'")?.title, 'My title');
});

test('an import takes the place of the playlist of its name, and tells what goes with it', async () => {
  // Differs from "Friday" only in case, and must survive: an import replaces the playlist of
  // exactly its name.
  run("INSERT INTO playlists (id, name) VALUES ('lower', 'friday')");
  await exportPlaylist('playlist', hostWho(archive));
  const host = hostWho(archive, { 'Repair Media Links': 1 });
  assert.equal((await importPlaylist(host)).success, true);
  assert.equal(host.boxes[0]?.defaultId, 1, 'Enter cancels');
  assert.match(
    host.boxes[0]?.detail ?? '',
    /^Videos: 3\nCards: 2\nRequired videos: 1\n\nThis also deletes the game played on the existing playlist, and those games leave 1 player' Player Pass pages\. This cannot be undone\.$/,
  );
  assert.deepEqual(rows('SELECT name FROM playlists ORDER BY name'), [{ name: 'Friday' }, { name: 'friday' }]);
  assert.deepEqual(rows('SELECT * FROM game_history'), []);
  assert.deepEqual(rows('SELECT entity FROM sync_outbox ORDER BY entity'), [
    { entity: 'attendance' },
    { entity: 'wins' },
  ]);
});

test('an import that brings other cards says when those that go were printed', async () => {
  run(`UPDATE playlists SET createdAt = NULL, cardsGeneratedAt = '2025-03-07', pdfExportedAt = '2025-03-09'
       WHERE id = 'playlist'`);
  await exportPlaylist('playlist', hostWho(archive));
  // Button 1 cancels, so asking changes nothing and the stored playlist is there for the next
  // call.
  const told = async () => {
    const host = hostWho(archive, { 'Import Playlist': 1 });
    await importPlaylist(host);
    return host.boxes[0]?.detail ?? '';
  };
  assert.doesNotMatch(await told(), /printed/, 'the same deck');
  // The archive still says 7 March, so 8 March here means another deck. The warning then gives the
  // day of `pdfExportedAt`, 9 March.
  run("UPDATE playlists SET cardsGeneratedAt = '2025-03-08' WHERE id = 'playlist'");
  assert.match(await told(), /\n\nThe existing playlist's cards were printed on 9 Mar 2025\. New cards take over/);
});

/**
 * The first three lack the shape of an export. The NOT NULL cases are refused by the database
 * itself, so they test that rows already written are undone. The last number fits SQLite's 64-bit
 * integer but exceeds 9007199254740991, the largest safe integer in JavaScript.
 */
const DAMAGED: readonly [why: RegExp, change: (file: PlaylistFile) => unknown][] = [
  [/^This file is not a Tavelo Bingo playlist export\./, (file) => [file]],
  [/^This file is not a Tavelo Bingo playlist export\./, ({ cards, ...cutShort }) => cutShort],
  [/^This file is not a Tavelo Bingo playlist export\./, ({ playlist, ...configuration }) => configuration],
  [/NOT NULL/, (file) => ({ ...file, videos: file.videos.slice(1, 2) })],
  [/NOT NULL/, (file) => ({ ...file, cards: [...file.cards, {}] })],
  [/too large/, (file) => ({ ...file, playlist: { ...file.playlist, batchSize: '99999999999999999' } })],
];

test('an import that fails leaves the playlist, its cards, its games and their players as they were', async () => {
  // The cases share one database without a reset, which works only while each failed import leaves
  // nothing behind.
  for (const [why, change] of DAMAGED) {
    const path = await changedFile(change);
    // Taken after the export in `changedFile`, so that a difference can only come from the import.
    const before = contents();
    assert.match(errorOf(await importFrom(path)), why);
    assert.deepEqual(contents(), before, String(why));
  }

  await exportPlaylist('playlist', hostWho(archive));
  run("UPDATE game_settings SET current_playlist_id = 'playlist'");
  const host = hostWho(archive);
  assert.equal(
    errorOf(await importPlaylist(host)),
    '"Friday" is loaded on Play Game. Load another playlist first, then import.',
  );
  // The refusal comes before any question is put to the host.
  assert.deepEqual(host.boxes, []);
});

test('files that moved or are missing are told', async () => {
  // Of the two cells only "gone" counts as unmapped, which makes the 1 expected below; the free
  // cell names no song.
  const path = await changedFile((file) => ({
    ...file,
    metadata: null,
    cards: [{ cardNumber: 1, grid: JSON.stringify([[{ id: 'gone', title: 'Gone' }, { id: '__free__' }]]) }],
  }));
  put('New place/song.mp4');
  // Changes the row while the question is open and then accepts. The repair must not overwrite a
  // folder that changed after it was proposed.
  const mendsItThemselves: HostDialogs['ask'] = async ({ title }) => {
    if (title === 'Repair Media Links') run("UPDATE videos SET folder = 'By hand' WHERE id = 'song'");
    return 0;
  };
  await importPlaylist({ ...hostWho(path), ask: mendsItThemselves });
  const folderNow = () => row<{ folder: string }>("SELECT folder FROM videos WHERE id = 'song'")?.folder;
  assert.equal(folderNow(), 'By hand');

  run("UPDATE videos SET folder = '80s' WHERE id = 'song'");
  const host = hostWho(path);
  const answer = await importPlaylist(host);
  assert.deepEqual(answer.success && [answer.missingVideos, answer.unmappedCells], [0, 1]);
  // Box 0 is the import question, box 1 the offer to relink. Accepting it leaves no video missing.
  assert.match(host.boxes[1]?.detail ?? '', /• 80s\/song\.mp4\n {5}→ New place\/song\.mp4$/);
  assert.equal(folderNow(), 'New place');

  // Without a library folder the song that was just relinked counts as missing again.
  run("UPDATE general_settings SET file_library_directory = ''");
  const withoutLibrary = await importFrom(path);
  assert.equal(withoutLibrary.success && withoutLibrary.missingVideos, 1);
  const report = readdirSync(testFolder).findLast((name) => name.startsWith('playlist-missing-videos-')) ?? '';
  assert.match(
    readFileSync(join(testFolder, report), 'utf8'),
    /Missing Videos \(1\):\n- song\.mp4\n\nCard cells with no matching video in this export \(1\):\n- Gone\n\nNo video library directory is set/,
  );
});
