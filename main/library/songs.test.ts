/*
 * Takes songs through deleting, editing, finding their path and moving between computers, mostly
 * by asking as a page does and then reading the rows. The helpers write rows directly, so a test
 * can set up states that a request might refuse, such as a folder that leads out of the library.
 * Database and library are opened anew before each test. Where a request can fail in part, the
 * tests check both what is reported and what was kept.
 */
import assert from 'node:assert/strict';
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { beforeEach, test } from 'node:test';
import type { Song } from '../../lib/common/library/song.ts';
import { openTestDatabase } from '../../test/support/database.ts';
import { chooseLibrary, library, openTestLibrary, put } from '../../test/support/media-library.ts';
import { openPage } from '../../test/support/page.ts';
import { testFolder } from '../../test/support/user-data.ts';
import { row, rows, run } from '../database/index.ts';
import { songsInPlay } from '../play/index.ts';
import { registerLibrary } from './index.ts';
import { readLibraryFile, writeLibraryFile } from './library-file.ts';
import { videoFullPath } from './song-paths.ts';

registerLibrary(songsInPlay);
const page = openPage();
beforeEach(() => {
  openTestDatabase();
  openTestLibrary();
});

/**
 * The file name follows from the id unless given, so most tests can name a song by its id alone.
 */
const addSong = (id: string, { folder = '', filename = `${id}.mp4`, is_demo = 0 } = {}) =>
  run(
    'INSERT INTO videos (id, filename, title, folder, is_demo) VALUES (?, ?, ?, ?, ?)',
    id,
    filename,
    `Title of ${id}`,
    folder,
    is_demo,
  );
/**
 * The list may exist already, as "Friday" does for its second song; the insert is then ignored and
 * only the song is added.
 */
const addToPlaylist = (name: string, song: string) => {
  run('INSERT OR IGNORE INTO playlists (id, name) VALUES (?, ?)', `list ${name}`, name);
  run(
    'INSERT INTO playlist_videos (id, playlistId, videoId) VALUES (?, ?, ?)',
    `${name} ${song}`,
    `list ${name}`,
    song,
  );
};
const addToQueue = (song: string) =>
  run("INSERT INTO current_queue (id, videoId, title, artist, fullVideoPath) VALUES (?, ?, '', '', '')", song, song);

test('a song that a playlist or the queue needs stays, and the host learns why', async () => {
  for (const id of ['free', 'listed', 'queued', 'both', 'withoutId', 'played']) addSong(id);
  addToPlaylist('Friday', 'listed');
  addToPlaylist('Monday', 'listed');
  addToPlaylist('', 'withoutId');
  addToPlaylist('Friday', 'both');
  addToQueue('both');
  addToQueue('queued');
  run("INSERT INTO played_videos (id, videoId, title, artist) VALUES ('p', 'played', '', '')");

  // Eight entries, each counted once: "free" and "played" are deleted, "gone" is missing, and five
  // are blocked. The last is no id at all, and must not stop the others.
  const ids = ['free', 'listed', 'queued', 'both', 'withoutId', 'played', 'gone', { no: 'id' } as unknown as string];
  const { blocked, ...counts } = await page.ask('delete-videos', ids);
  assert.deepEqual(counts, { success: true, deleted: 2, missing: 1 });
  // The entry that is no id has no playlists key, so its third value is false, not an empty list.
  assert.deepEqual(
    blocked.map((song) => [song.id, song.reason, 'playlists' in song && song.playlists]),
    [
      ['listed', 'in-playlist', ['Friday', 'Monday']],
      ['queued', 'in-queue', []],
      ['both', 'in-playlist-and-queue', ['Friday']],
      ['withoutId', 'in-playlist', []],
      [ids.at(-1), 'error', false],
    ],
  );
  // Having been played does not keep a song; its entry in the history goes with it.
  assert.equal(row('SELECT 1 FROM played_videos'), undefined);
  assert.equal((await page.ask('delete-video', 'listed')).success, false);
  assert.deepEqual(await page.ask('can-delete-video', 'gone'), { canDelete: true });
  // A bare id in place of the list is answered as a failure and does not throw.
  assert.equal((await page.ask('delete-videos', 'free' as unknown as string[])).success, false);
});

test('a preview of a deletion tells what would go, and deletes nothing', async () => {
  addSong('song');
  // The count is 1 for two ids, since "gone" would not be deleted, and the song is still listed
  // afterwards.
  const { deleted } = await page.ask('delete-videos', ['song', 'gone'], { preview: true });
  assert.deepEqual([deleted, (await page.ask('get-videos')).length], [1, 1]);
});

test('an edit keeps what it does not touch and is stamped', async () => {
  addSong('song', { folder: 'Rock' });
  // The edit leaves out the folder, which must survive it. No genre exists yet, so both genre ids
  // are unknown, and they are stored as given.
  const edit = {
    id: 'song',
    title: 'New',
    artist: '',
    genreIds: ['a', 'gone'],
    normalized: 0,
    compression: 1,
    gain: 1,
  };
  await page.ask('update-video', edit);
  const song = await page.ask('get-video', 'song');
  assert.deepEqual([song?.title, song?.genreIds, song?.folder], ['New', '["a","gone"]', 'Rock']);
  // Only a time in the full ISO form comes back unchanged from this round trip; a missing stamp
  // would throw.
  assert.equal(new Date(song?.updatedAt ?? '').toISOString(), song?.updatedAt);
  await assert.rejects(page.ask('update-video', { ...edit, title: ' ' }), /needs a title/);
  assert.equal((await page.ask('get-video', 'song'))?.title, 'New');
  await page.ask('add-genre', { name: 'Pop' });
  assert.deepEqual(
    (await page.ask('get-genres')).map(({ name }) => name),
    ['Pop'],
  );
});

test('a song has the path of the file it plays from, and never one outside its folder', async () => {
  addSong('rock', { folder: 'A/B' });
  addSong('demo', { is_demo: 1, folder: 'A' });
  addSong('up', { folder: '../..' });
  addSong('away', { filename: '../../secret.mp4' });
  // Asked twice, with and without a library folder. The last id belongs to no song and gets null.
  const paths = async () =>
    Promise.all(['rock', 'demo', 'up', 'away', 'gone'].map((id) => page.ask('get-video-full-path', id)));
  const demo = join(testFolder, 'Demo Night', 'demo.mp4');
  // The demo song ignores its folder and lies in Demo Night. A folder that climbs out is dropped,
  // so "up" is looked for in the library folder itself, while a file name that climbs out gives no
  // path.
  assert.deepEqual(await paths(), [join(library, 'A', 'B', 'rock.mp4'), demo, join(library, 'up.mp4'), null, null]);
  // A missing folder is looked up by the file name, but an empty one is taken as it is: the same
  // name leads to A/B in the one case and to the library folder in the other.
  assert.equal(videoFullPath({ filename: 'rock.mp4' }), join(library, 'A', 'B', 'rock.mp4'));
  assert.equal(videoFullPath({ filename: 'rock.mp4', folder: '' }), join(library, 'rock.mp4'));
  // Only the demo song has a path without a library folder.
  chooseLibrary('');
  assert.deepEqual(await paths(), [null, demo, null, null, null]);
});

test('a library file brings its songs to another computer, pointed at the files there', async () => {
  addSong('here', { folder: 'There' });
  addSong('moved', { folder: 'There' });
  addSong('missing', { folder: 'There' });
  addSong('demo', { is_demo: 1 });
  const file = join(testFolder, 'library.json');
  await writeLibraryFile(file);
  const written: Song[] = JSON.parse(readFileSync(file, 'utf8'));
  assert.deepEqual(written, await page.ask('get-videos'));
  // The same songs from another computer: under ids of their own, and a Mac writes accents apart.
  run("UPDATE videos SET filename = 'É.mp4' WHERE id = 'here'");
  // New ids force the import to recognise songs by file name. MOVED.MP4, MISSING.MP4 and DEMO.MP4
  // match rows in spite of their case; HERE.MP4 does not, as that row was just renamed.
  const others = written.map((song) => ({ ...song, id: `${song.id} there`, filename: song.filename.toUpperCase() }));
  // The added entry writes its accent as a separate character and in lower case, and still has to
  // match the renamed row.
  writeFileSync(file, JSON.stringify([...others, { ...others[0], filename: 'e\u0301.mp4' }]));
  await readLibraryFile(file);
  assert.equal(rows('SELECT 1 FROM videos').length, 4 + 1, 'only HERE.MP4 is new');

  run("DELETE FROM videos WHERE id LIKE '% there'");
  openTestDatabase();
  // The library folder is a setting in the database, so it has to be chosen again after that is
  // reopened.
  chooseLibrary(library);
  put('There/here.mp4');
  put('Here/Moved.mp4');
  // JSON leaves out keys that are undefined, so these two entries reach the file without a title
  // and without an id.
  const withoutTitle = { ...written[0], id: 'untitled', filename: 'untitled.mp4', title: undefined };
  const withoutId = { ...written[0], id: undefined };
  writeFileSync(
    file,
    JSON.stringify([
      ...written,
      withoutTitle,
      withoutId,
      { ...written[0], id: 'bad', filename: 'bad.mp4', artist: {} },
      written[0],
    ]),
  );
  // The import rejects because of the bad entries, yet the four good songs are kept, and the
  // repeated one adds no second row.
  await assert.rejects(readLibraryFile(file));
  // "moved" follows its file to the folder Here. "missing" has no file anywhere and keeps the
  // folder it came with.
  assert.deepEqual(rows('SELECT id, folder, is_demo FROM videos ORDER BY rowid'), [
    { id: 'here', folder: 'There', is_demo: 0 },
    { id: 'moved', folder: 'Here', is_demo: 0 },
    { id: 'missing', folder: 'There', is_demo: 0 },
    { id: 'demo', folder: '', is_demo: 0 },
  ]);
  // Valid JSON that is not a list is refused with a message of its own.
  writeFileSync(file, '{}');
  await assert.rejects(readLibraryFile(file), /no list of songs/);
});
