/*
 * Runs the search for moved song files from the page's request to the stored row: files are put on
 * disk, songs are written as rows, and a check, an approval, an undo or a swap then goes through
 * the registered handlers or straight to its function. What counts is what the rows hold
 * afterwards, read back as folder and name, and the reason given for each refusal. Database and
 * library are opened anew before each test, while the page is shared by them all. Within a test
 * the order matters, since later steps build on the rows that earlier ones changed.
 */
import assert from 'node:assert/strict';
import { join } from 'node:path';
import { beforeEach, test } from 'node:test';
import type { RepairEntry, RepairPlan } from '../../lib/common/library/repair.ts';
import { openTestDatabase } from '../../test/support/database.ts';
import { chooseLibrary, library, openTestLibrary, put, sound } from '../../test/support/media-library.ts';
import { openPage } from '../../test/support/page.ts';
import { testFolder } from '../../test/support/user-data.ts';
import { rows, run } from '../database/index.ts';
import { missingVideos, registerLibrary, settleImportedFolders } from './index.ts';
import { swapVideoFile } from './relink.ts';

registerLibrary();
const page = openPage();
// Relinks, refusals and failed length readings are logged through the console, so its methods do
// nothing here.
Object.assign(console, { log: () => {}, warn: () => {}, error: () => {} });
beforeEach(() => {
  openTestDatabase();
  openTestLibrary();
  // The page outlives a test, so progress left from an earlier one would be counted with the next.
  page.pushes.length = 0;
});

/**
 * The title is the id, so a refusal that names the other song ends in that id. The length of 7
 * lets a newly read one stand out.
 */
const addSong = (id: string, filename: string, { folder = '', is_demo = 0 } = {}) =>
  run(
    'INSERT INTO videos (id, filename, title, duration, folder, is_demo) VALUES (?, ?, ?, 7, ?, ?)',
    id,
    filename,
    id,
    folder,
    is_demo,
  );
/**
 * A song directly in the library folder has an empty folder and reads as "/here.mp4". The order is
 * that of insertion, whatever was changed since.
 */
const places = () =>
  rows<{ folder: string; filename: string }>('SELECT folder, filename FROM videos ORDER BY rowid').map(
    ({ folder, filename }) => `${folder}/${filename}`,
  );

test('a check proposes, the host approves, and an undo gives the old name back', async () => {
  put('Friday/Moved.mp4');
  put('Band - Song (1).mp4');
  put('Taken.mp4');
  put('here.mp4');
  addSong('here', 'here.mp4');
  addSong('moved', 'moved.mp4');
  addSong('renamed', 'Band - Song.mp4', { folder: 'Old' });
  addSong('demo', 'demo.mp4', { is_demo: 1 });
  const before = places();
  const plan = (await page.ask('check-video-files')) as RepairPlan;
  assert.deepEqual(places(), before);
  // The total is 3 for four rows, because the check reads only songs that are not of the demo.
  assert.deepEqual(
    page.pushes.map(({ values }) => values[0]),
    [
      { current: 1, total: 3 },
      { current: 3, total: 3 },
    ],
  );
  // The proposal carries the name as the disk spells it, so "moved.mp4" becomes "Moved.mp4". The
  // empty folder of the second is the library folder itself.
  assert.deepEqual(
    plan.healed.map(({ id, newFolder, newFilename }) => [id, newFolder, newFilename]),
    [
      ['moved', 'Friday', 'Moved.mp4'],
      ['renamed', '', 'Band - Song (1).mp4'],
    ],
  );

  const entry = plan.healed[0] as RepairEntry;
  // Each change spoils the entry for "moved" at a different step. A blank name is not nullish, so
  // it does not fall back to the old name and counts as incomplete; names and folders are checked
  // before the disk, and the disk before the database.
  const bad: [change: object, reason: RegExp][] = [
    [{ newFilename: ' ' }, /^Incomplete repair entry$/],
    [{ newFilename: '../Taken.mp4' }, /^Only files inside the library folder can be linked$/],
    [{ newFolder: '../library' }, /^Only files inside/],
    [{ newFilename: 'gone.mp4' }, /^gone.mp4 is no longer in the library folder$/],
    [{ newFilename: 'here.mp4', newFolder: '' }, /^here.mp4 is already used by another entry: here$/],
    [{ id: 'nobody', newFilename: 'Taken.mp4', newFolder: '' }, /^No video found/],
    // As if it had been mended by hand while the host was asked.
    [{ folder: 'Before' }, /^This song plays moved.mp4 by now$/],
  ];
  // The spoilt entries go first: once "moved" is relinked, the one that asks for here.mp4 would be
  // refused as changed meanwhile, not as taken. All share one transaction, and a refusal does not
  // undo the others.
  const answer = await page.ask('apply-video-repairs', [
    ...bad.map(([change]) => ({ ...entry, ...change })),
    ...plan.healed,
  ]);
  assert.ok('applied' in answer);
  assert.equal(answer.applied, 2);
  assert.equal(answer.failures.length, bad.length);
  // Failures are gathered in the order of the entries, so the index pairs each with its reason.
  bad.forEach(([, reason], index) => {
    assert.match(answer.failures[index]?.reason ?? '', reason);
  });
  assert.deepEqual(places(), ['/here.mp4', 'Friday/Moved.mp4', '/Band - Song (1).mp4', '/demo.mp4']);

  // No file lies at Old/Band - Song.mp4, and the undo succeeds all the same: it checks only the
  // form of the name and whether another song has it.
  const undone = await page.ask('revert-video-match', 'renamed', 'Band - Song.mp4', 'Old');
  assert.deepEqual(undone, { success: true, filename: 'Band - Song.mp4', folder: 'Old' });
  assert.deepEqual(await page.ask('revert-video-match', 'renamed', 'HERE.mp4', ''), {
    error: 'HERE.mp4 is now used by another entry: here',
  });
  assert.deepEqual(await page.ask('apply-video-match', 'renamed', 'Band - Song (1).mp4', ''), {
    success: true,
    filename: 'Band - Song (1).mp4',
    folder: '',
  });
  const outside = { error: 'Only files inside the library folder can be linked' };
  // The file exists, but a name with a slash is not a plain name; the folder has to come on its
  // own.
  assert.deepEqual(await page.ask('apply-video-match', 'renamed', 'Friday/Moved.mp4', ''), outside);
});

test('two songs of one file name, as a library file can bring them, both find their file again', async () => {
  put('Friday/Twice.mp4');
  addSong('first', 'twice.mp4');
  addSong('second', 'twice.mp4', { folder: 'Old' });
  const { healed, missing } = (await page.ask('check-video-files')) as RepairPlan;
  // One file can heal only one of the two, so the second is left as missing.
  assert.deepEqual([healed.map(({ id }) => id), missing.map(({ id }) => id)], [['first'], ['second']]);
  assert.deepEqual(await page.ask('apply-video-repairs', healed), { applied: 1, failures: [] });
  // The new name belongs to both songs by then, but "second" is among its owners, so it is not
  // refused.
  assert.equal(await swapVideoFile('second', join(library, 'Friday', 'Twice.mp4')), 'Twice.mp4');
  assert.deepEqual(places(), ['Friday/Twice.mp4', 'Friday/Twice.mp4']);
  assert.deepEqual(await page.ask('revert-video-match', 'first', 'twice.mp4', ''), {
    success: true,
    filename: 'twice.mp4',
    folder: '',
  });
});

test('a file picked by hand must be a song the library can show, and brings its own length', async () => {
  addSong('song', 'old.mp4', { is_demo: 1 });
  addSong('other', 'other.mp4');
  addSong('beyonce', 'Beyoncé.mp4');
  // The first path lies outside the library, the second is five folders deep where four are
  // allowed. The last two differ from a stored name only in case or in how the accent is written,
  // and being in another folder does not help them.
  const refusals: [path: string, error: RegExp][] = [
    [join(testFolder, 'x.mp4'), /^Choose a file inside your media library folder/],
    [put('1/2/3/4/5/x.mp4'), /^That file is too deep .* up to 4 folders below it\.$/],
    [put('.hidden/x.mp4'), /hidden folder/],
    [put('New/OTHER.mp4'), /^OTHER.mp4 is already used by another song in your library: other$/],
    [put('New/BEYONCE\u0301.mp4'), /in your library: beyonce$/],
  ];
  for (const [path, error] of refusals) {
    const answer = await swapVideoFile('song', path);
    assert.match((answer as { error: string }).error, error);
  }
  assert.equal(await swapVideoFile('song', put('New/new.flac', sound(12))), 'new.flac');
  // The swap also turns a demo song into one of the library, and the 12 seconds of the new file
  // replace the stored 7.
  assert.deepEqual(rows("SELECT filename, folder, is_demo, duration FROM videos WHERE id = 'song'"), [
    { filename: 'new.flac', folder: 'New', is_demo: 0, duration: 12 },
  ]);
});

test('imported songs find their file, as this disk writes its name', async () => {
  put('Friday/SONG.mp4');
  put('loose.mp4');
  addSong('song', 'Song.mp4', { folder: 'There' });
  addSong('gone', 'gone.mp4');
  await settleImportedFolders();
  assert.deepEqual(places(), ['Friday/SONG.mp4', '/gone.mp4']);
  // Only the file name is compared, without regard to case: "x/LOOSE.mp4" is found as loose.mp4
  // although there is no folder x.
  const names = ['song.MP4', 'gone.mp4', 'x/LOOSE.mp4', 'no song.mp4'];
  assert.deepEqual(await missingVideos(library, names), ['gone.mp4', 'no song.mp4']);

  // Without a library folder the settling ends quietly, while requests from the page are answered
  // with an error.
  chooseLibrary(null);
  await settleImportedFolders();
  assert.deepEqual(await page.ask('apply-video-match', 'song', 'loose.mp4', ''), { error: 'Library path not set.' });
  assert.match(((await page.ask('check-video-files')) as { error: string }).error, /^Library path not set\. Please/);
});
