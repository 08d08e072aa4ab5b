// The first start on a new file, against the same statements run by the `sqlite3` program on the same disk.
import { spawnSync } from 'node:child_process';
import { rmSync } from 'node:fs';
import { join } from 'node:path';
import { DatabaseSync, StatementSync } from 'node:sqlite';
import { openTestDatabase } from '../test/support/database.ts';
import { median, timeOf } from '../test/support/timing.ts';
import { testFolder } from '../test/support/user-data.ts';

const LIMIT = 2;
const ROUNDS = 25;

/** Everything one start tells SQLite, values filled in. */
const recordStart = () => {
  const script: string[] = [];
  const { exec } = DatabaseSync.prototype;
  const { run, get, all } = StatementSync.prototype;
  DatabaseSync.prototype.exec = function (sql) {
    script.push(sql);
    return exec.call(this, sql);
  };
  const recorded = <Method extends typeof run | typeof get | typeof all>(method: Method) =>
    function (this: StatementSync, ...values: Parameters<Method>) {
      // The call comes first, because `expandedSQL` shows the values of the latest execution; read
      // earlier, it would lack those of this one.
      const answer = Reflect.apply(method, this, values);
      script.push(this.expandedSQL);
      return answer;
    };
  Object.assign(StatementSync.prototype, { run: recorded(run), get: recorded(get), all: recorded(all) });
  openTestDatabase();
  // Restored before the rounds, or the timed starts would carry the cost of recording.
  DatabaseSync.prototype.exec = exec;
  Object.assign(StatementSync.prototype, { run, get, all });
  return script.join(';\n');
};

const script = recordStart();
const yardstickFile = join(testFolder, 'yardstick.db');

const runProgram = () => {
  // Each round needs a new file, as a first start does. `force` allows for the first round, when
  // there is none to remove.
  rmSync(yardstickFile, { force: true });
  // With `-bail` the program stops at the first failing statement and returns a non-zero status,
  // so a script that ran only in part is not taken for a fast one. If the program cannot be
  // started, the status is null and `error` says why.
  const { status, stderr, error } = spawnSync('sqlite3', ['-bail', yardstickFile], { input: script, encoding: 'utf8' });
  if (status !== 0) throw error ?? new Error(stderr);
};

const starts: number[] = [];
const programs: number[] = [];
for (let round = 0; round < ROUNDS; round++) {
  starts.push(await timeOf(openTestDatabase));
  programs.push(await timeOf(runProgram));
}
const [start, program] = [median(starts), median(programs)];
const ratio = start / program;
console.log(
  `first start on a new file: ${ratio.toFixed(2)} (${LIMIT}); ${start.toFixed(1)} ms, sqlite3 ${program.toFixed(1)} ms`,
);
process.exit(ratio <= LIMIT ? 0 : 1);
