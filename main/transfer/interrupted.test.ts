/*
 * Checks that each transfer leaves either its complete result or what was there before. The first
 * group runs an operation in a child process and kills it at a random moment, or limits how large
 * its files may grow, then compares what is left with the states around an undisturbed run. The
 * second stays in this process and makes one writing statement after another fail during an
 * import.
 */
import assert from 'node:assert/strict';
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { copyFileSync, mkdtempSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { DatabaseSync, StatementSync } from 'node:sqlite';
import { before, describe, test } from 'node:test';
import { setTimeout } from 'node:timers/promises';
import { readExport } from '../../lib/transfer/archive.ts';
import { openTestDatabase, startQuietly } from '../../test/support/database.ts';
import { dice, seed } from '../../test/support/dice.ts';
import { contents, fillEveryTable } from '../../test/support/full-set-up.ts';
import { hostWho } from '../../test/support/host-dialogs.ts';
import type { Operation } from '../../test/support/one-transfer.ts';
import { testFolder } from '../../test/support/user-data.ts';
import { closeConnection, dbPath, row, run } from '../database/index.ts';
import { backUpDatabase } from './backup.ts';
import { exportConfiguration } from './export-configuration.ts';
import { exportPlaylist } from './export-playlist.ts';
import { importConfiguration } from './import-configuration.ts';
import { importPlaylist } from './import-playlist.ts';

/** A little more than the largest file that any of the operations writes, in the units of `ulimit -f`. */
const MOST_BLOCKS = 2000;
const rounds = Number(process.env.CRASH_ROUNDS ?? 3);
const program = join(import.meta.dirname, '../../test/support/one-transfer.ts');
const at = (name: string) => join(testFolder, name);

const fillWithCards = (count: number) => {
  openTestDatabase();
  fillEveryTable();
  // A playlist that is still loaded would be refused by importPlaylist.
  run('UPDATE game_settings SET current_playlist_id = NULL');
  // Each grid holds 500 random bytes as 1000 hex digits, so 300 cards come to about 300,000
  // characters. Random content also keeps the archives from shrinking to almost nothing.
  run(
    `WITH RECURSIVE numbers (n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM numbers WHERE n < ?)
     INSERT INTO cards (id, playlistId, grid, cardNumber) SELECT n, 'playlist', '[["' || hex(randomblob(500)) || '"]]', n FROM numbers`,
    count,
  );
  closeConnection();
  startQuietly();
};

before(async () => {
  fillWithCards(300);
  await exportConfiguration(hostWho(at('set-up.zip')));
  await exportPlaylist('playlist', hostWho(at('friday.zip')));
  await backUpDatabase(hostWho(at('good.db')));
  // The files hold 300 generated cards, the database that the runs start from 200, so before and
  // after can be told apart by counting.
  fillWithCards(200);
  // The file is copied on its own, so the connection is closed first to have everything in it.
  closeConnection();
  copyFileSync(dbPath, at('old.db'));
});

interface Case {
  operation: Operation;
  /** The file that the operation replaces, and what it holds before. */
  writes: string;
  earlier: string;
  /** The file that the host picks, when it is another one. */
  picks?: string;
}

const cases: readonly Case[] = [
  { operation: 'export a configuration', writes: 'picked.zip', earlier: 'set-up.zip' },
  { operation: 'export a playlist', writes: 'picked.zip', earlier: 'friday.zip' },
  { operation: 'back up', writes: 'picked.db', earlier: 'good.db' },
  { operation: 'import a configuration', writes: 'tavelo-bingo.db', earlier: 'old.db', picks: 'set-up.zip' },
  { operation: 'import a playlist', writes: 'tavelo-bingo.db', earlier: 'old.db', picks: 'friday.zip' },
  { operation: 'restore', writes: 'tavelo-bingo.db', earlier: 'old.db', picks: 'good.db' },
];

/** How much is in an archive or a database; one that is damaged cannot be read. */
const stateOf = async ({ writes }: Case, path: string): Promise<string> => {
  if (writes.endsWith('.zip')) {
    const data = (await readExport(path)) as Record<string, { length?: number }>;
    // A section without a length, such as the metadata, is written as null, so the export date
    // does not make two runs differ.
    return JSON.stringify(Object.entries(data).map(([name, rows]) => [name, rows?.length]));
  }
  using database = new DatabaseSync(path);
  const all = (sql: string) => database.prepare(sql).all();
  // A milestone is noted at the end of an import, and once more at the next start.
  const tables = all(
    "SELECT name FROM sqlite_schema WHERE type = 'table' AND name NOT LIKE 'sqlite_%' AND name <> 'usage_milestones'",
  );
  // A sound database gives exactly one row: ok from the first check and none from the second.
  const findings = [...all('PRAGMA integrity_check'), ...all('PRAGMA foreign_key_check')];
  assert.deepEqual(
    findings.map((finding) => ({ ...finding })),
    [{ integrity_check: 'ok' }],
  );
  return JSON.stringify(tables.map(({ name }) => [name, all(`SELECT count(*) AS count FROM "${name}"`)[0]?.count]));
};

interface Trouble {
  killAfter?: number;
  /** No file can grow beyond this, as on a full disk. */
  blocks?: number;
}

/** Runs the operation in a process and a folder of its own, and tells how it ended and what it left. */
const runCase = async (one: Case, { killAfter, blocks }: Trouble = {}) => {
  const folder = mkdtempSync(at('run-'));
  const written = join(folder, one.writes);
  copyFileSync(at('old.db'), join(folder, 'tavelo-bingo.db'));
  copyFileSync(at(one.earlier), written);
  const command = [process.execPath, ...process.execArgv, program, one.operation, one.picks ? at(one.picks) : written];
  // The limit arrives as $0 and the program with its arguments as $@. exec puts the program in the
  // shell's place, so the later kill hits it and not a shell around it.
  const child = spawn('sh', ['-c', 'ulimit -f "$0" && exec "$@"', `${blocks ?? 'unlimited'}`, ...command], {
    env: { ...process.env, TAVELO_BINGO_USER_DATA: folder, TMPDIR: folder },
    stdio: ['ignore', 'pipe', 'ignore'],
  });
  const exited = once(child, 'exit');
  // The clock starts with the first output, which leaves Node's own start out of the measured
  // time.
  await once(child.stdout, 'readable');
  const begun = performance.now();
  if (killAfter !== undefined) {
    await setTimeout(killAfter);
    child.kill('SIGKILL');
  }
  const [code] = await exited;
  const time = performance.now() - begun;
  const state = await stateOf(one, written);
  rmSync(folder, { recursive: true });
  return { code, time, state };
};

describe(`whole or not at all, killed or on a full disk (${rounds} times each, seed ${seed})`, {
  concurrency: 4,
  skip: process.platform === 'win32',
}, () => {
  for (const [index, one] of cases.entries()) {
    test(one.operation, async () => {
      const random = dice(seed * (index + 1));
      const before = await stateOf(one, at(one.earlier));
      const { code, time, state: after } = await runCase(one);
      assert.equal(code, 0);
      // If both states were equal, the checks below could not tell a finished operation from one
      // that did nothing.
      assert.notEqual(after, before);

      for (let round = 0; round < rounds; round++) {
        // A share of the undisturbed run's time, so that the kill falls within the work: 0.5 of
        // 400 ms kills after 200.
        const killAfter = random() * time;
        const killed = await runCase(one, { killAfter });
        assert.ok([before, after].includes(killed.state), `killed after ${killAfter} ms: ${killed.state}`);

        const blocks = Math.floor(random() * MOST_BLOCKS);
        const full = await runCase(one, { blocks });
        assert.ok(full.code === 0 || full.code === 2, `ended with ${full.code} at ${blocks} blocks`);
        // Stricter than after a kill: the exit code reports success or failure, and the state has
        // to agree with it.
        assert.equal(full.state, full.code === 0 ? after : before, `no file larger than ${blocks} blocks`);
      }
    });
  }
});

/** Lets one writing statement of the work fail, and tells whether the work got that far. */
const withFailingStatement = async <Answer>(step: number, work: () => Promise<Answer>) => {
  const { run, get } = StatementSync.prototype;
  let steps = 0;
  const failing = (usual: typeof run | typeof get) =>
    function (this: StatementSync, ...values: unknown[]) {
      // Whatever does not begin with SELECT counts as writing. Calls to all are not touched and
      // not counted.
      const writes = !this.sourceSQL.startsWith('SELECT');
      if (writes) steps += 1;
      // Equality lets exactly one call fail: with step 3 the third is refused and a fourth runs as
      // usual, so the work can still clean up.
      if (writes && steps === step) throw new Error('disk I/O error');
      return Reflect.apply(usual, this, values);
    };
  Object.assign(StatementSync.prototype, { run: failing(run), get: failing(get) });
  try {
    return { answer: await work(), failed: steps >= step };
  } finally {
    // The prototype is shared by the whole process, so the usual methods must come back even after
    // a throw.
    Object.assign(StatementSync.prototype, { run, get });
  }
};

for (const { operation, archive, importFrom } of [
  { operation: 'a configuration', archive: at('small set-up.zip'), importFrom: importConfiguration },
  { operation: 'a playlist', archive: at('small friday.zip'), importFrom: importPlaylist },
]) {
  test(`an import of ${operation} changes everything or nothing, whichever statement fails`, async () => {
    openTestDatabase();
    fillEveryTable();
    await exportConfiguration(hostWho(at('small set-up.zip')));
    await exportPlaylist('playlist', hostWho(at('small friday.zip')));

    // Moves the failure one statement further each time and stops after the first pass in which
    // none failed.
    for (let step = 1, failed = true; failed; step += 1) {
      fillEveryTable();
      run('UPDATE game_settings SET current_playlist_id = NULL');
      // The archive was written before this mark, so a playlist with 999 shows that the old data
      // are still there.
      run('UPDATE playlists SET batchSize = 999');
      const before = contents();
      const outcome = await withFailingStatement<{ success: boolean }>(step, () => importFrom(hostWho(archive)));
      failed = outcome.failed;
      const replaced = !row('SELECT 1 FROM playlists WHERE batchSize = 999');
      assert.equal(outcome.answer.success, replaced, `statement ${step}`);
      if (!replaced) assert.deepEqual(contents(), before, `statement ${step}`);
      // The last pass had no failure and must succeed; a step above 10 proves that at least ten
      // statements were made to fail.
      if (!failed) assert.ok(replaced && step > 10);
    }
  });
}
