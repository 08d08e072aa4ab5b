/*
 * Kills a writing process at random moments and checks that the next start finds a whole database.
 * Each round spawns the writer, kills it, opens the file and closes it again.
 */
import assert from 'node:assert/strict';
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { join } from 'node:path';
import { test } from 'node:test';
import { setTimeout } from 'node:timers/promises';
import { startQuietly } from '../../test/support/database.ts';
import { dice, seed } from '../../test/support/dice.ts';
import { closeConnection, row } from './connection.ts';

const writer = join(import.meta.dirname, '../../test/support/endless-writer.ts');
const rounds = Number(process.env.CRASH_ROUNDS ?? 10);

test(`a file is whole after the next start, whenever the application was killed (${rounds} moments, seed ${seed})`, async () => {
  const random = dice(seed);
  for (let round = 0; round < rounds; round++) {
    const child = spawn(process.execPath, [writer], { stdio: ['ignore', 'pipe', 'inherit'] });
    // The first output shows that the writer is running; the random delay of up to 50 ms counts
    // from there.
    await once(child.stdout, 'readable');
    const moment = random() * 50;
    await setTimeout(moment);
    child.kill('SIGKILL');
    await once(child, 'exit');
    // A writer that ended by itself has no signal code, and its round would prove nothing.
    assert.equal(child.signalCode, 'SIGKILL', 'the writer failed by itself');

    startQuietly();
    // Attendance and wins must be equal in number: 12 and 11 would give missing 1, a half-kept
    // pair.
    const found = row(`
      SELECT (SELECT integrity_check FROM pragma_integrity_check) AS integrity,
        (SELECT count(*) FROM sqlite_schema WHERE type = 'table' AND name NOT LIKE 'sqlite_%') AS tables,
        (SELECT count(*) FROM game_settings) AS settings,
        (SELECT count(*) FROM attendance) - (SELECT count(*) FROM wins) AS missing
    `);
    assert.deepEqual(found, { integrity: 'ok', tables: 43, settings: 1, missing: 0 }, `killed after ${moment} ms`);
    closeConnection();
  }
});
