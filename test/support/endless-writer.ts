/** Starts new databases and writes to them until it is killed, or its parent is gone; a win never lands without its attendance. */
import { randomUUID } from 'node:crypto';
import { rmSync } from 'node:fs';
import { closeConnection, dbPath, initDB, run, transaction } from '../../main/database/index.ts';

console.log = () => {};
const parent = process.ppid;
for (let round = 0; process.ppid === parent; round++) {
  initDB();
  for (let game = 0; game < 20; game++) {
    transaction(() => {
      const id = randomUUID();
      run("INSERT INTO attendance (id, pass_id, datetime, created_at) VALUES (?, 'player', '', '')", id);
      run("INSERT INTO wins (id, datetime, created_at) VALUES (?, '', '')", id);
    });
  }
  closeConnection();
  rmSync(dbPath);
  if (round === 0) process.stdout.write('writing');
}
