/*
 * Tests the adding of media and folders from the page's request down to the rows in the database.
 * Most tests lay files in a library folder, ask a channel as the page would, and compare the
 * counts, the rows and the progress that was pushed. Where something has to happen in the middle
 * of an import, the test passes its own window or its own lengthOf and acts from there. The page
 * is shared by the tests, while the database and the library are opened again before each.
 */
import assert from 'node:assert/strict';
import { chmodSync, mkdirSync, renameSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { beforeEach, test } from 'node:test';
import { IMPORT_BUSY_MESSAGE, newFolderOutcome, newImportCounts } from '../../lib/common/library/import.ts';
import type { RepairPlan } from '../../lib/common/library/repair.ts';
import type { Song } from '../../lib/common/library/song.ts';
import { openTestDatabase } from '../../test/support/database.ts';
import {
  chooseLibrary,
  library,
  openTestLibrary,
  put,
  readingsThatHold,
  sound,
} from '../../test/support/media-library.ts';
import { openPage } from '../../test/support/page.ts';
import { testFolder } from '../../test/support/user-data.ts';
import { row, rows, run } from '../database/index.ts';
import { answerRequest } from '../shell/channels.ts';
import { importMediaFile } from './import-file.ts';
import { registerLibrary } from './index.ts';
import { readLibraryFile } from './library-file.ts';
import { getVideoDurationInSeconds } from './media-prober.ts';
import { SongNames } from './song-names.ts';

registerLibrary();
const page = openPage();
// The imports log what they add and what fails, and many failures here are intended.
Object.assign(console, { log: () => {}, warn: () => {}, error: () => {} });

beforeEach(() => {
  openTestDatabase();
  openTestLibrary();
  // Emptied in place, because the one page object serves the whole run of tests.
  page.pushes.length = 0;
});

/**
 * In order of insertion, so a test can compare the order in which songs were added.
 */
const songs = () => rows<Song>('SELECT * FROM videos ORDER BY rowid');
/**
 * Writes the row directly, without the file name parser or SongNames. The default duration of 7
 * goes with the files made by sound(7); columns that are not named get the defaults of the table.
 */
const addSong = (song: Partial<Song> & { id: string; filename: string }) => {
  const values = { title: 'Old', duration: 7, ...song };
  const columns = Object.keys(values);
  run(
    `INSERT INTO videos (${columns}) VALUES (${columns.map(() => '?')})`,
    ...(Object.values(values) as (string | number | null)[]),
  );
};

test('files become songs in the order they were picked, and the page hears of each', async () => {
  // The lengths run down from 30 to 1, so a length that went to the wrong file would show: "Song
  // 0" must get 30.
  const files = Array.from({ length: 30 }, (_, index) => put(`Band - Song ${index}.mp4`, sound(30 - index)));
  // Becomes the fifth of 31 files. Its name tells no artist, which makes it the one song counted
  // in needsArtist.
  files.splice(4, 0, put('Only a title.mp3'));
  const counts = await page.ask('add-videos', files);
  assert.deepEqual(counts, { ...newImportCounts(), added: 31, needsArtist: 1 });
  const added = songs();
  assert.deepEqual(
    added.map(({ filename }) => join(library, filename)),
    files,
  );
  const { artist, title, duration, folder, updatedAt, is_demo } = added[0] as Song;
  assert.deepEqual([artist, title, duration, folder, updatedAt, is_demo], ['Band', 'Song 0', 30, '', null, 0]);
  assert.deepEqual([added[4]?.artist, added[4]?.title], [null, 'Only a title']);
  // Lengths are read side by side, yet progress must come file by file, from 1 to 31.
  assert.deepEqual(
    page.pushes.map(({ values }) => (values[0] as { processed: number }).processed),
    files.map((_, index) => index + 1),
  );
  const last = { processed: 31, total: 31, added: 31, duplicates: 0, unreadable: 0, errored: 0 };
  assert.deepEqual(page.pushes.at(-1), { channel: 'add-videos-progress', values: [last] });
});

test('every file that is not added is counted for what it is', async () => {
  addSong({ id: 'known', filename: 'Known.mp4' });
  put('Known.mp4', sound(7));
  // The ten paths add up to the counts below: 1 added, 3 duplicates, 1 unreadable, 2 unreachable
  // (too deep, or in a hidden folder) and 3 outside. The path with ".." starts with the library's
  // own path and still leads out of it, and the number 7 stands for input that is no path at all.
  const paths = [
    put('Band - New.mp4'),
    join(library, 'Band - New.mp4'),
    join(library, 'KNOWN.MP4'),
    put('Other/known.mp4', sound(9)),
    put('broken.mp4', 'no media'),
    put('1/2/3/4/5/deep.mp4'),
    put('.hidden/song.mp4'),
    join(testFolder, 'outside.mp4'),
    `${library}/../library-two/near.mp4`,
    7 as unknown as string,
  ];
  assert.deepEqual(await page.ask('add-videos', paths), {
    ...newImportCounts(),
    added: 1,
    duplicates: 3,
    unreadable: 1,
    unreadableFiles: ['broken.mp4'],
    unreachable: 2,
    outside: 3,
    differentFiles: ['Other/known.mp4'],
  });
  // "Known.mp4" stays where it was: its own file is still there, so the copy in "Other" is
  // reported as different and not followed.
  assert.deepEqual(
    songs().map(({ filename, folder }) => [filename, folder]),
    [
      ['Known.mp4', ''],
      ['Band - New.mp4', ''],
    ],
  );
});

test('one name is one song, also beyond A to Z and when something else writes meanwhile', async () => {
  addSong({ id: 'cafe', filename: 'Café.mp4' });
  // The first name is "Café" in capitals with the accent as a separate character, so it is a known
  // song. The last two differ in case alone and make one song between them: 2 added, 2 duplicates.
  const names = ['CAFE\u0301.mp4', 'เพลง รัก.mp4', 'ЖАР.mp4', 'Жар.mp4'];
  assert.deepEqual(
    await page.ask(
      'add-videos',
      names.map((name) => put(name)),
    ),
    {
      ...newImportCounts(),
      added: 2,
      duplicates: 2,
      needsArtist: 2,
    },
  );

  const names2 = new SongNames();
  // Writes a song of the same name while importMediaFile waits for the length. The second look at
  // the names then finds another answer than the first, the loop goes round again, and the file
  // ends as a duplicate instead of a second song.
  const lengthOf = async () => {
    addSong({ id: 'meanwhile', filename: 'SONG ÉTÉ.mp4' });
    return 3;
  };
  const result = await importMediaFile(put('Song été.mp4'), '', { names: names2, lengthOf });
  assert.deepEqual([result.status, result.id], ['duplicate', 'meanwhile']);
});

test('however slow the drive is, the core never waits for it', async () => {
  put('here.mp4');
  put('80s/moved.mp4');
  addSong({ id: 'here', filename: 'HERE.mp4' });
  addSong({ id: 'moved', filename: 'moved.mp4' });
  // One file of each kind: a song known under another spelling, a new one, and one whose song has
  // to move to "80s".
  const files = [join(library, 'here.mp4'), put('new.mp4'), join(library, '80s', 'moved.mp4')];
  const list = join(testFolder, 'songs.json');
  writeFileSync(list, JSON.stringify([{ id: 'listed', title: 'Listed', filename: 'listed.mp4', normalized: 0 }]));
  const work = async () => {
    await page.ask('add-videos', files);
    await page.ask('add-media-folders', ['80s'], { createPlaylists: true });
    await readLibraryFile(list);
    await page.ask('apply-video-repairs', ((await page.ask('check-video-files')) as RepairPlan).healed);
  };
  assert.deepEqual(await readingsThatHold(work), []);
  // Shows that the work was really done: here, moved, new and the listed one make four.
  assert.equal(songs().length, 4);
});

test('a song follows its file to another folder', async () => {
  // No file lies in "Gone", which is what lets the song move. It keeps its id and takes the
  // spelling of the file found, but counts as a duplicate, since no song was added.
  addSong({ id: 'moved', filename: 'song.mp4', folder: 'Gone' });
  const counts = await page.ask('add-videos', [put('Song.mp4')]);
  assert.deepEqual(counts, { ...newImportCounts(), duplicates: 1 });
  const { id, filename, folder } = songs()[0] as Song;
  assert.deepEqual([id, filename, folder], ['moved', 'Song.mp4', '']);
});

test("a host's own copy takes the place of a Demo Night song, with its own length", async () => {
  mkdirSync(join(testFolder, 'Demo Night'), { recursive: true });
  // Demo Night's files lie beside the library, not in it. Both are made with sound(7), so the
  // host's "same" matches in size and "Longer" does not.
  for (const name of ['same', 'longer']) {
    writeFileSync(join(testFolder, 'Demo Night', `${name}.mp4`), sound(7));
    addSong({ id: name, filename: `${name}.mp4`, is_demo: 1 });
  }
  put('same.mp4', sound(7));
  put('Longer.mp4', sound(12));
  const offered = await page.ask('list-media-to-add');
  // Demo songs are not among the names that count as in the library, so the host's copies are
  // still offered.
  assert.ok(offered.success && offered.files.every(({ inLibrary }) => !inLibrary));
  const counts = await page.ask(
    'add-videos',
    offered.files.map(({ path }) => path),
  );
  // Both songs change over to the host's files, but just the one that differs is named. Its length
  // is read anew, 12 for 7; the other keeps the stored one.
  assert.deepEqual(counts, { ...newImportCounts(), duplicates: 2, replacedDemo: ['Longer.mp4'] });
  assert.deepEqual(
    songs().map(({ filename, duration, is_demo }) => [filename, duration, is_demo]),
    [
      ['same.mp4', 7, 0],
      ['Longer.mp4', 12, 0],
    ],
  );
});

test('another media library folder ends the import, and the rest is told', async () => {
  const files = Array.from({ length: 10 }, (_, index) => put(`${index}.mp4`));
  // Runs on each progress message, so the library changes right after the third file. The fourth
  // call of next() sees another folder and stops: 10 files less 3 leaves 7.
  const deliver = (_channel: string, [progress]: readonly unknown[]) => {
    if ((progress as { processed: number }).processed === 3) chooseLibrary(testFolder);
  };
  const window = { closed: false, deliver };
  // Asked without the shared page, because the window has to act on the progress itself.
  const counts = await answerRequest('add-videos', { window }, [files]);
  assert.deepEqual(counts, { ...newImportCounts(), added: 3, needsArtist: 3, stopped: 7 });
  assert.equal(songs().length, 3);
});

test('a second import is refused while one runs, and none is after one that failed', async () => {
  const busy = { ...newFolderOutcome(), success: false, busy: true, message: IMPORT_BUSY_MESSAGE };
  // Not awaited, so that the requests below arrive while this import holds the lock.
  const first = page.ask('add-videos', [put('Band - Song.mp4')]);
  assert.deepEqual(await page.ask('add-videos', [put('Other.mp4')]), busy);
  assert.deepEqual(await page.ask('add-media-folders', [], {}), busy);
  assert.equal((await first).added, 1);
  // An import that throws must free the lock as well, or the next request would be answered as
  // busy for good.
  await assert.rejects(page.ask('add-videos', null as unknown as string[]));
  assert.equal((await page.ask('add-videos', [])).busy, undefined);
});

// The prober here is a shell script, which Windows can not start this way.
test('a song gets the length that the prober tells, in good time', { skip: process.platform === 'win32' }, async () => {
  const prober = join(testFolder, 'prober');
  const probe = (script: string, timeout?: number) => {
    writeFileSync(prober, `#!/bin/sh\n${script}\n`);
    chmodSync(prober, 0o755);
    return getVideoDurationInSeconds('/some file.mp4', prober, timeout);
  };
  // A line on the error stream, a TAG line and a value that is no number must all be passed over.
  // The quoted 215.5 counts, even though the program ends with exit code 1.
  const lying = 'echo duration=99 >&2; echo TAG:duration=98; echo duration=N/A; echo \'duration="215.5"\'; exit 1';
  assert.equal(await probe(lying), 215.5);
  await assert.rejects(probe('echo TAG:duration=98'), /No duration found/);
  // With exec the shell becomes the sleep itself, so ending the prober leaves no child running.
  // The limit of 100 milliseconds reads as 0.1 s in the message.
  await assert.rejects(probe('exec sleep 60', 100), /no answer within 0.1 s/);
  await assert.rejects(getVideoDurationInSeconds('/some file.mp4', join(testFolder, 'none')), /ENOENT/);
  await assert.rejects(getVideoDurationInSeconds('/some file.mp4', undefined), /no ffprobe/);
});

test('folders become playlists with their songs in the order of the files', async () => {
  // "Song 2" comes in three spellings across two folders and is one song. "Broken" has a file that
  // can not be read, "Empty" has no media.
  put('80s/Rock/Song 10.mp4');
  put('80s/Rock/song 2.mp4');
  put('80s/Rock/SONG 2.mp4');
  put('90s/rock/Song 2.mp4');
  put('90s/rock/Own.mp3');
  put('Broken/x.mp4', 'no media');
  put('Empty/x.txt');
  run("INSERT INTO playlists (id, name) VALUES ('here', 'ROCK')");
  // The first two are one folder, written with either slash, and are described once. From
  // "../library" on, the picks are no folders to add and drop out.
  const picked = ['80s\\Rock', '80s/Rock', '90s/rock', 'Broken', 'Empty', '../library', '', '/tmp', '.x', 'gone'];

  const described = await page.ask('select-media-folders', picked);
  const rock = { playlistExists: true, files: 3, folder: '80s/Rock', name: 'Rock', newPlaylistName: 'Rock (2)' };
  // "ROCK" is stored, so both folders report an existing playlist and the second must also avoid
  // the name just given to the first. "Broken" still counts its file, because nothing has been
  // probed yet.
  assert.deepEqual(described, {
    canceled: false,
    folders: [
      rock,
      { ...rock, files: 2, folder: '90s/rock', name: 'rock', newPlaylistName: 'rock (3)' },
      { playlistExists: false, files: 1, folder: 'Broken', name: 'Broken', newPlaylistName: 'Broken' },
      { playlistExists: false, files: 0, folder: 'Empty', name: 'Empty', newPlaylistName: 'Empty' },
    ],
  });

  const answer = await page.ask('add-media-folders', picked, { createPlaylists: true });
  assert.ok(answer.success);
  const { playlists, empty, playlistsFailed, added, duplicates, unreadable } = answer;
  // Six files: 3 new songs, 2 further spellings of "Song 2" and 1 unreadable. "Broken" ends among
  // the empty ones, since its file made no song.
  assert.deepEqual([empty, playlistsFailed, added, duplicates, unreadable], [['Broken', 'Empty'], [], 3, 2, 1]);
  assert.deepEqual(
    playlists.map(({ name, songs }) => [name, songs]),
    [
      ['Rock (2)', 2],
      ['rock (3)', 2],
    ],
  );
  const songNames = rows<{ filename: string }>(
    `SELECT filename FROM playlist_videos JOIN videos ON videos.id = videoId ORDER BY playlist_videos.rowid`,
  ).map(({ filename }) => filename.toLowerCase());
  // Song 2 comes before Song 10, by number and not by letter. Names are compared in lower case
  // because the song keeps the spelling of whichever file came first.
  assert.deepEqual(songNames, ['song 2.mp4', 'song 10.mp4', 'own.mp3', 'song 2.mp4']);
  // Files are listed under the name their song is stored with, so both spellings in 80s/Rock show
  // the same one.
  assert.deepEqual(await page.ask('get-media-folders'), [
    {
      folder: '80s/Rock',
      files: songs()
        .slice(0, 1)
        .flatMap(({ filename }) => [filename, filename])
        .concat('Song 10.mp4'),
    },
    { folder: '90s/rock', files: ['Own.mp3', songs()[0]?.filename] },
  ]);
});

test('a folder that was cut short makes no playlist, and neither does one that can not be written', async () => {
  for (const folder of ['A', 'B', 'C']) {
    for (const name of ['1', '2', '3']) put(`${folder}/${folder}${name}.mp4`);
  }
  // Fails at the first song of playlist "A", when the playlist's own row is already written. That
  // row has to go again with it.
  run(`CREATE TRIGGER fail BEFORE INSERT ON playlist_videos
       WHEN (SELECT name FROM playlists WHERE id = NEW.playlistId) = 'A' BEGIN SELECT RAISE(ABORT, 'disk full'); END`);
  const deliver = (_channel: string, [progress]: readonly unknown[]) => {
    // Seven files are A, B and the first of C. By then the playlists of A and B have been tried,
    // and C is cut short with 2 files left.
    if ((progress as { processed: number }).processed === 7) chooseLibrary(null);
  };
  const answer = await answerRequest('add-media-folders', { window: { closed: false, deliver } }, [
    ['A', 'B', 'C'],
    { createPlaylists: true },
  ]);
  const { playlists, playlistsFailed, stopped } = answer as ReturnType<typeof newFolderOutcome>;
  assert.deepEqual([playlists.map(({ name }) => name), playlistsFailed, stopped], [['B'], ['A'], 2]);
  // Neither the failed "A" nor the unfinished "C" leaves a playlist behind, but the songs already
  // made stay: 7 of them.
  assert.deepEqual(rows('SELECT name FROM playlists'), [{ name: 'B' }]);
  assert.equal(songs().length, 7);
});

test('without a media library folder nothing is offered or added, and one that is not there is named', async () => {
  // The folder is still the chosen one but is gone from the disk, as with a drive that was
  // unplugged.
  renameSync(library, `${library}-away`);
  const message = `${library} is not there. Connect its drive, or choose another folder in Settings.`;
  const named = { success: false, reason: 'error', message };
  assert.deepEqual(await page.ask('list-media-to-add'), named);
  assert.deepEqual(await page.ask('list-media-folders-to-add'), named);
  assert.deepEqual(await page.ask('check-video-files'), { error: message });
  // The id belongs to no song, yet the missing folder is what gets answered.
  assert.deepEqual(await page.ask('apply-video-match', 'any', 'any.mp4', ''), { error: message });
  // With no library to read there are no folders to describe, and that looks the same as a
  // canceled choice.
  assert.deepEqual(await page.ask('select-media-folders', ['A']), { canceled: true, folders: [] });
  assert.deepEqual(await page.ask('get-media-folders'), []);
  assert.deepEqual(await page.ask('add-media-folders', ['A'], {}), {
    ...newFolderOutcome(),
    success: false,
    message,
  });
  // Now no folder is chosen at all, which has a reason of its own instead of a message.
  chooseLibrary(null);
  assert.deepEqual(await page.ask('list-media-to-add'), { success: false, reason: 'no-library' });
  assert.equal(row('SELECT 1 FROM playlists'), undefined);
});
