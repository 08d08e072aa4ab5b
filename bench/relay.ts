// A song from the host through the relay to every phone, against a bare Socket.IO server that broadcasts it to as many clients.
import { fork } from 'node:child_process';
import { once } from 'node:events';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';
import { Server } from 'socket.io';
import { createRelayHost } from '../lib/vendor/relay-host/index.ts';
import { median, timeOf } from '../test/support/timing.ts';

/**
 * Two child processes hold the relay and the phones, while this one holds the host and the bare
 * server. The phones first connect to both sides under the same code. Then each song goes out once
 * each way, and its time ends with the phones' next message. The medians decide the exit code.
 */
const LIMIT = 1.5;
const PHONES = 500;
const SONGS = 101;

const start = (file: string) => fork(join(import.meta.dirname, '../test/support', file));
const relay = start('relay-process.ts');
const phones = start('phones-process.ts');
/**
 * Hears only the next message, and one that comes while nobody listens is lost. Callers therefore
 * call this first, then send the request, and await last.
 */
const told = async (child: typeof relay): Promise<string> => (await once(child, 'message'))[0];

const url = await told(relay);
const getTicket = () => {
  const ticket = told(relay);
  relay.send('the host');
  return ticket;
};
const host = createRelayHost({ url, getTicket });
const { code } = await host.open();

const bare = new Server(0);
const { port } = (bare as unknown as { httpServer: { address(): AddressInfo } }).httpServer.address();
const yardstick = bare.of(`/${code}`);

// One address after the other: the phones' messages are not told apart here, so two requests at
// once could be mixed up.
for (const address of [`${url}/${code}`, `http://localhost:${port}/${code}`]) {
  const connected = told(phones);
  phones.send({ address, count: PHONES });
  await connected;
}

const song = ['song-played', '5f0c2f0e-6d0c-4a39-9a0b-0f5a3f0f7f11', { autoMark: true }] as const;
const reaches = (way: { emit(...values: typeof song): unknown }) =>
  timeOf(() => {
    const heard = told(phones);
    way.emit(...song);
    return heard;
  });

const relayed: number[] = [];
const direct: number[] = [];
for (let turn = 0; turn < SONGS; turn += 1) {
  // Taking turns spreads any drift in the computer's speed over both medians.
  relayed.push(await reaches(host.ns));
  direct.push(await reaches(yardstick));
}
const [ours, theirs] = [median(relayed), median(direct)];
const ratio = ours / theirs;
console.log(
  `a song to ${PHONES} phones: ${ratio.toFixed(2)} (${LIMIT}); ${ours.toFixed(1)} ms, Socket.IO ${theirs.toFixed(1)} ms`,
);
host.close();
process.exit(ratio <= LIMIT ? 0 : 1);
