// One of 350 phones sends whatever it likes as fast as it can: how long another player waits for the answer to a request to join,
// against the second that they would put up with, and by how much the database has grown.
import '../test/support/desktop.ts';

import { setTimeout as delay } from 'node:timers/promises';
import { row } from '../main/database/index.ts';
import { openCrowdedGame, startProcess, told } from '../test/support/crowded-game.ts';
import { openPhone } from '../test/support/phone.ts';
import { timeOf } from '../test/support/timing.ts';

const LIMIT = 1;
const PATIENCE_MS = 1000;
const GROWTH_LIMIT = 1_000_000;
const PHONES = 350;
const JOINS = 40;

const size = () =>
  row<{ bytes: number }>('SELECT page_count * page_size AS bytes FROM pragma_page_count, pragma_page_size')?.bytes ??
  Number.NaN;

const { gameCode, address, playerIds } = await openCrowdedGame(PHONES, 4 * PHONES);
const crowd = startProcess('returning-phones-process.ts');
const loud = startProcess('loud-phone-process.ts');

const join = async (name: string) => {
  const phone = openPhone(address.slice(0, -gameCode.length - 1), gameCode);
  await phone.hears('settings');
  const waited = await timeOf(() => {
    phone.socket.emit('join-request', { name, cards: 1, code: gameCode, deviceId: name, protocol: 2 });
    return phone.hears('request-pending');
  });
  phone.socket.close();
  return waited;
};

const before = size();
loud.send({ address, code: gameCode });
await told(loud);
await delay(2000);
const waits: number[] = [];
for (let player = 0; player < JOINS; player += 1) {
  if (player % 10 === 0) crowd.send({ address, count: PHONES, seats: { gameCode, playerIds } });
  waits.push(await join(`Player ${player}`));
}
const growth = size() - before;
const requests = row<{ count: number }>(`SELECT count(*) AS count FROM players WHERE status = 'pending'`)?.count ?? 0;
const ratio = Math.max(...waits) / PATIENCE_MS;
console.log(
  `a player beside a phone that never stops: ${ratio.toFixed(2)} (${LIMIT}); ${Math.max(...waits).toFixed(0)} ms at most; ` +
    `${requests - JOINS} requests of the loud one, the database grew by ${growth} bytes (${GROWTH_LIMIT})`,
);
process.exit(ratio <= LIMIT && growth <= GROWTH_LIMIT ? 0 : 1);
