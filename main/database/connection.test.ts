/*
 * Tests the promises of the connection against real files: nested transactions, a full disk, a
 * file in use by another program, and numbers that cannot be read back. Each test begins with a
 * newly opened test database and mostly judges by the genres left in it.
 */
import assert from 'node:assert/strict';
import { DatabaseSync } from 'node:sqlite';
import { beforeEach, test } from 'node:test';
import { openTestDatabase } from '../../test/support/database.ts';
import { insertRow, row, rows, run, transaction, updateRow } from './connection.ts';
import { dbPath } from './start.ts';

beforeEach(openTestDatabase);

/**
 * The name serves as the id too, so adding the same name twice fails on the key.
 */
const addGenre = (name: string) => run('INSERT INTO genres (id, name) VALUES (?, ?)', name, name);
const genres = () => rows<{ name: string }>('SELECT name FROM genres ORDER BY name').map(({ name }) => name);

test('a failed inner transaction takes back its own work only, a failed outer one everything', () => {
  transaction(() => {
    addGenre('kept');
    assert.throws(() =>
      transaction(() => {
        addGenre('lost');
        // This duplicate throws after 'lost' went in, so the savepoint has something to take back.
        addGenre('kept');
      }),
    );
    transaction(() => addGenre('kept too'));
  });
  assert.deepEqual(genres(), ['kept', 'kept too']);

  assert.throws(() =>
    transaction(() => {
      transaction(() => addGenre('inner'));
      throw new Error('outer');
    }),
  );
  assert.deepEqual(genres(), ['kept', 'kept too']);
});

test('a full disk undoes the whole transaction, even when the caller overlooks it', () => {
  addGenre('here');
  const pages = row<{ page_count: number }>('PRAGMA page_count')?.page_count;
  // With the limit at the present size the file cannot grow, which SQLite reports as a full disk.
  row(`PRAGMA max_page_count = ${pages}`);
  // After the swallowed error the work either just ends, and the commit is refused, or opens an
  // inner transaction, which is refused before its savepoint.
  for (const goOn of [() => {}, () => transaction(() => addGenre('late'))]) {
    assert.throws(
      () =>
        transaction(() => {
          run("DELETE FROM genres WHERE name = 'here'");
          try {
            addGenre('x'.repeat(1_000_000));
          } catch {}
          goOn();
        }),
      /nothing was changed/,
    );
    assert.deepEqual(genres(), ['here']);
  }
  assert.equal(addGenre('next'), 1, 'the next transaction works again');
});

test('a save waits for a program that reads the file, and says so when that one goes on', (context) => {
  const reader = new DatabaseSync(dbPath);
  context.after(() => reader.close());
  // The read inside an open transaction keeps a shared lock until COMMIT, so a writer cannot
  // finish. Each of the two attempts below first waits out the busy timeout.
  reader.exec('BEGIN; SELECT * FROM genres');
  assert.throws(() => addGenre('kept out'), /^Error: Another program is using the database of Tavelo Bingo\./);
  assert.throws(() => transaction(() => addGenre('kept out')), /Another program is using the database/);
  reader.exec('COMMIT');
  transaction(() => addGenre('let in'));
  assert.deepEqual(genres(), ['let in']);
});

test('a number too large to be read is never stored: it would keep the whole table from every screen', () => {
  run('CREATE TABLE counts (id TEXT PRIMARY KEY, count INTEGER)');
  insertRow('counts', { id: 'here', count: 1 });
  // 1e18 lies above 2^53 - 1, about 9e15, the largest integer that is read as a number. Reading
  // the row back throws, and the transaction removes it.
  assert.throws(() => insertRow('counts', { id: 'new', count: 1e18 }), RangeError);
  assert.throws(() => updateRow('counts', 'here', { count: 1e18 }), RangeError);
  assert.deepEqual(rows('SELECT * FROM counts'), [{ id: 'here', count: 1 }]);
});
