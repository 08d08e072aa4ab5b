/*
 * Runs backups and restores against real SQLite files in a test folder and checks both the answers
 * given and what the files then hold. A test writes rows through the application's connection,
 * copies them out with backUpTo and brings a file back with restoreFrom, whose restart argument
 * stands in for the application's next start. Where a copy must be inspected or altered, a second
 * DatabaseSync opens it beside the live connection. Scripted hosts take the place of the dialogs:
 * each one chooses a given path and records the boxes shown to it.
 */
import assert from 'node:assert/strict';
import { linkSync, readdirSync, readFileSync, symlinkSync, writeFileSync } from 'node:fs';
import { join, relative } from 'node:path';
import { DatabaseSync } from 'node:sqlite';
import { beforeEach, mock, test } from 'node:test';
import { openTestDatabase, startQuietly } from '../../test/support/database.ts';
import { hostWho } from '../../test/support/host-dialogs.ts';
import { testFolder } from '../../test/support/user-data.ts';
import { closeConnection, dbPath, initDB, row, run, transaction } from '../database/index.ts';
import { beginDigitalGame, forgetDigitalGame, seeWhetherPlaying } from '../game/index.ts';
import { backUpDatabase } from './backup.ts';
import { copyDatabase } from './copy-database.ts';
import { restoreDatabase } from './restore.ts';
import { removeUnfinishedCopies } from './unfinished-copies.ts';

beforeEach(openTestDatabase);

const at = (name: string) => join(testFolder, name);
const backUpTo = (path: string) => backUpDatabase(hostWho(path));
/**
 * The name doubles as the id. The result of run is passed on, and a later test compares it with 1
 * to prove that the write went through.
 */
const addPlaylist = (name: string) => run('INSERT INTO playlists (id, name) VALUES (?, ?)', name, name);
/**
 * Takes a row without any order, so the answer is definite only while the table holds a single
 * playlist; with none it is undefined.
 */
const playlist = () => row<{ name: string }>('SELECT name FROM playlists')?.name;

/** The restart is the next start on the same file. */
const restoreFrom = (path: string, restart = startQuietly) => restoreDatabase(hostWho(path), restart);

test('a backup brings everything back, over a safety copy of what was there', async () => {
  addPlaylist('before');
  assert.deepEqual(await backUpTo(at('good.db')), { success: true, path: at('good.db') });
  run("UPDATE playlists SET name = 'after'");

  await restoreFrom(at('good.db'));
  assert.equal(playlist(), 'before');
  // The rest of the name is not known here, so the prefix has to do. If no safety copy exists, the
  // path falls back to the folder itself, which SQLite cannot open, and the test fails.
  const safetyCopy = readdirSync(testFolder).find((name) => name.startsWith('tavelo-bingo-prerestore-'));
  using saved = new DatabaseSync(at(safetyCopy ?? ''), { readOnly: true });
  assert.equal(saved.prepare('SELECT name FROM playlists').get()?.name, 'after');
});

test('a backup takes the place of a database that cannot be opened, whose file is kept', async () => {
  addPlaylist('before');
  await backUpTo(at('good.db'));
  closeConnection();
  // Overwrites the first 8192 bytes, and with them the header by which SQLite recognises its
  // files. fill changes the buffer in place and returns it, so damaged holds the whole file for
  // the comparison further down.
  const damaged = readFileSync(dbPath).fill(7, 0, 8192);
  writeFileSync(dbPath, damaged);
  mock.method(console, 'error', () => {});
  assert.equal(initDB()?.isDamaged, true);
  // SQLite looks for a journal of this name when it opens a database, so a restore must set it
  // aside together with the damaged file and not leave it next to the new one.
  writeFileSync(`${dbPath}-journal`, 'half written');

  const host = hostWho(at('good.db'));
  await restoreDatabase(host, startQuietly);
  assert.equal(playlist(), 'before');
  assert.deepEqual(host.boxes, [], 'nothing would be lost, so nothing is asked');
  const kept = readdirSync(testFolder)
    .filter((name) => name.startsWith('tavelo-bingo-prerestore-'))
    .sort();
  // Sorting puts a name before the same name with a suffix, so the database comes first and its
  // journal second. Only the last two count, whatever earlier copies the folder holds.
  const [file = '', journal = ''] = kept.slice(-2);
  assert.ok(damaged.equals(readFileSync(at(file))));
  assert.equal(readFileSync(at(journal), 'utf8'), 'half written');
});

test('a restore leaves the host signed in as they are, also from a backup that knows of no sign-in', async () => {
  // The join has no condition: one row in each table gives one pair, and an empty table on either
  // side would give undefined.
  const account = () => row('SELECT refreshToken, email FROM auth_tokens, profiles');
  const signIn = (refreshToken: string) => {
    run('INSERT OR REPLACE INTO auth_tokens (id, refreshToken) VALUES (1, ?)', refreshToken);
    run('UPDATE profiles SET email = ?', `${refreshToken}@harbour.example`);
  };
  signIn('spent');
  await backUpTo(at('good.db'));
  await backUpTo(at('older.db'));
  {
    // Closed at the end of this block by using, so nothing holds the file open when the restore
    // reads it.
    using older = new DatabaseSync(at('older.db'));
    older.exec('DROP TABLE auth_tokens; DROP TABLE profiles');
  }
  signIn('fresh');
  for (const name of ['good.db', 'older.db']) {
    await restoreFrom(at(name));
    assert.deepEqual(account(), { refreshToken: 'fresh', email: 'fresh@harbour.example' }, name);
  }
});

test('a backup that begins in the middle of a write is complete', async () => {
  // Not awaited yet: node:sqlite copies on another thread, so the first step can fall into the
  // transaction that this thread holds open below. copyDatabase then has to try again.
  const copied = copyDatabase(at('busy.db'));
  transaction(() => {
    addPlaylist('new');
    // As long as it takes the copy to begin.
    Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, 50);
  });
  await copied;
  using copy = new DatabaseSync(at('busy.db'), { readOnly: true });
  assert.equal(copy.prepare('SELECT name FROM playlists').get()?.name, 'new');
});

test('a backup that another program worked on comes back as a file that is complete by itself', async () => {
  await backUpTo(at('good.db'));
  {
    using elsewhere = new DatabaseSync(at('good.db'));
    // The journal mode is recorded in the database file itself, so this backup would carry WAL,
    // with its side files, into the application.
    elsewhere.exec('PRAGMA journal_mode = WAL');
  }
  await restoreFrom(at('good.db'));
  assert.deepEqual(row('PRAGMA journal_mode'), { journal_mode: 'delete' });
});

test('what a backup would go on doing in the application stays behind', async () => {
  addPlaylist('mine');
  await backUpTo(at('armed.db'));
  {
    using elsewhere = new DatabaseSync(at('armed.db'));
    // The trigger's name contains a double quote, so removing it works only if the name is quoted
    // properly. Left in place, it would empty playlists at the genre inserted below.
    elsewhere.exec(`CREATE TRIGGER "a ""trap" AFTER INSERT ON genres BEGIN DELETE FROM playlists; END;
      CREATE VIEW lookout AS SELECT * FROM profiles`);
  }
  await restoreFrom(at('armed.db'));
  run("INSERT INTO genres (id, name) VALUES ('rock', 'Rock')");
  assert.equal(playlist(), 'mine');
  assert.equal(row("SELECT name FROM sqlite_schema WHERE type IN ('trigger', 'view')"), undefined);
});

test('copies that a killed import or restore left behind go at the next start, and nothing else does', () => {
  const kept = ['tavelo-bingo-backup-1.db', 'holiday.part'];
  // The finished backup and the foreign .part file must stay; these three carry the application's
  // own name together with an ending for unfinished work.
  const left = ['tavelo-bingo-backup-2.db.part', 'tavelo-bingo.db.restoring', 'tavelo-bingo.db.restoring-journal'];
  for (const name of [...kept, ...left]) writeFileSync(at(name), '');
  removeUnfinishedCopies();
  const names = readdirSync(testFolder);
  assert.deepEqual(
    [kept, left].map((files) => files.filter((name) => names.includes(name))),
    [kept, []],
  );
});

test('the live file is no place for a backup, however it is named', async () => {
  symlinkSync(dbPath, at('link.db'));
  linkSync(dbPath, at('same.db'));
  const before = readFileSync(dbPath);
  // The same file in four guises: its full path, a relative one, a symbolic link and a hard link.
  // Comparing path text would miss the last three; device and inode numbers agree for all of them.
  for (const path of [dbPath, relative('.', dbPath), at('link.db'), at('same.db')]) {
    assert.deepEqual(await backUpTo(path), {
      success: false,
      error: 'Choose a location other than the live database file.',
    });
  }
  assert.ok(before.equals(readFileSync(dbPath)));
});

test('a backup that cannot be written says where', async () => {
  // The bytes go to an unfinished file first, yet the message must name the path that the host
  // chose.
  const path = at('no folder/good.db');
  assert.deepEqual(await backUpTo(path), { success: false, error: `no such file or directory: ${path}` });
});

test('what is no whole backup is refused and changes nothing', async () => {
  addPlaylist('mine');
  writeFileSync(at('text.db'), 'not a database '.repeat(100));
  // SQLite accepts a file without content as an empty database, so this one fails for its lack of
  // tables and not for its format.
  new DatabaseSync(at('empty.db')).close();
  await backUpTo(at('damaged.db'));
  const bytes = readFileSync(at('damaged.db'));
  // Spares the first 12288 bytes, header included, so the file still looks like a database and the
  // damage lies further in.
  writeFileSync(at('damaged.db'), bytes.fill(7, 3 * 4096, 30 * 4096));

  const refusals = {
    'text.db': /^Not a valid Tavelo Bingo backup: file is not a database$/,
    'empty.db': /^Not a valid Tavelo Bingo backup: missing Tavelo Bingo tables$/,
    'damaged.db': /^Not a valid Tavelo Bingo backup: ./,
    'missing.db': /^Not a valid Tavelo Bingo backup: unable to open database file$/,
  };
  for (const [name, error] of Object.entries(refusals)) {
    // A refusal has to come before the restart. If restart were called, its failure would come
    // back as the error, which matches none of the patterns.
    const answer = await restoreFrom(at(name), () => assert.fail('restarted'));
    assert.match(answer?.error ?? '', error, name);
    assert.equal(playlist(), 'mine');
  }
});

test('a restore that cannot finish leaves a database that is open', async () => {
  await backUpTo(at('good.db'));
  const restart = () => {
    throw new Error('no second copy');
  };
  assert.deepEqual(await restoreFrom(at('good.db'), restart), { success: false, error: 'no second copy' });
  // One changed row shows that the connection is open and takes writes after the failed restart.
  assert.equal(addPlaylist('next'), 1);
});

test('a restore waits for the host and for the end of a round', async (context) => {
  addPlaylist('mine');
  await backUpTo(at('good.db'));
  run("UPDATE playlists SET name = 'newer'");
  const before = readdirSync(testFolder);
  // The number is the index of the button pressed in the box of that title; here 1 calls the
  // restore off.
  assert.deepEqual(await restoreDatabase(hostWho(at('good.db'), { 'Restore Backup': 1 }), startQuietly), {
    success: false,
    canceled: true,
  });
  beginDigitalGame({ id: 'phones', code: 'ABCD', playlistId: 'mine', playlistName: '' });
  const duringGame = await restoreFrom(at('good.db'));
  forgetDigitalGame();
  assert.match(duringGame?.error ?? '', /^A phone game is running/);
  // Registered before the state is set, so a failing assertion cannot leave later tests with a
  // round in progress.
  context.after(() => seeWhetherPlaying(() => false));
  seeWhetherPlaying(() => true);
  assert.match((await restoreFrom(at('good.db')))?.error ?? '', /^A round has begun/);
  assert.equal(playlist(), 'newer');
  assert.deepEqual(readdirSync(testFolder), before, 'no copy is left behind');
});
