// Every phone of a running game comes back at once, against as many bare Socket.IO connections, and how long the core is held then.
import '../test/support/desktop.ts';

import { type ChildProcess, fork } from 'node:child_process';
import { randomUUID } from 'node:crypto';
import { once } from 'node:events';
import { join } from 'node:path';
import { monitorEventLoopDelay } from 'node:perf_hooks';
import type { HostEvents } from '../lib/common/phone-game/protocol.ts';
import type { PhoneNamespace } from '../lib/common/relay/phones.ts';
import { createRelayHost } from '../lib/vendor/relay-host/index.ts';
import { generateCardsForPlaylist } from '../main/cards/index.ts';
import { insertRow, rows, run, transaction } from '../main/database/index.ts';
import { currentDigitalGame } from '../main/game/index.ts';
import { songPlayed } from '../main/phone-game/song-played.ts';
import { startDigitalGame } from '../main/phone-game/start.ts';
import { openTestDatabase } from '../test/support/database.ts';
import type { ReturningPhones } from '../test/support/returning-phones-process.ts';
import { median, timeOf } from '../test/support/timing.ts';

const LIMIT = 2;
const HELD_AT_MOST_MS = 100;
const PHONES = 500;
const SONGS = 60;
const TURNS = 11;

const start = (file: string) => fork(join(import.meta.dirname, '../test/support', file));
const told = async (child: ChildProcess): Promise<string> => (await once(child, 'message'))[0];

openTestDatabase();
run(`INSERT INTO playlists (id, name) VALUES ('hits', 'Hits')`);
run(`UPDATE game_settings SET current_playlist_id = 'hits'`);
run(`INSERT INTO card_generation_settings (number_of_cards) VALUES (?)`, 2 * PHONES);
transaction(() => {
  for (let song = 0; song < SONGS; song += 1) {
    const id = randomUUID();
    insertRow('videos', { id, filename: `${song}.mp4`, title: `The Title of Song ${song}`, artist: `Artist ${song}` });
    insertRow('playlist_videos', { id, playlistId: 'hits', videoId: id });
  }
});
const deck = generateCardsForPlaylist('hits', 5, true);
if (!deck.success) throw new Error(deck.message);

const relay = start('relay-process.ts');
const url = await told(relay);
const host = createRelayHost({
  url,
  getTicket: () => {
    const ticket = told(relay);
    relay.send('the host');
    return ticket;
  },
});
const { log } = console;
console.log = () => {};
const started = await startDigitalGame('hits', async () => {
  const { code } = await host.open();
  const phones = host.ns as unknown as PhoneNamespace<HostEvents>;
  const done = async () => {};
  return { code, url, phones, onRelay: true, sendGameOver: done, close: done };
});
console.log = log;
if (!started.success) throw new Error(started.error);
const gameCode = started.code;

/** Each with two cards, as if the host had let them in. */
const playerIds = Array.from({ length: PHONES }, () => randomUUID());
transaction(() => {
  for (const [index, id] of playerIds.entries()) {
    const issuedCards = JSON.stringify([2 * index + 1, 2 * index + 2]);
    const gameId = currentDigitalGame?.id;
    insertRow('players', { id, gameId, name: `Player ${index}`, status: 'accepted', requestedCards: 2, issuedCards });
  }
});
for (const { id } of rows<{ id: string }>('SELECT id FROM videos LIMIT 30')) songPlayed(id);

const bare = start('bare-server-process.ts');
const bareUrl = await told(bare);
const phones = start('returning-phones-process.ts');
const comeBack = (way: ReturningPhones) =>
  timeOf(() => {
    const back = told(phones);
    phones.send(way);
    return back;
  });

const held = monitorEventLoopDelay({ resolution: 1 });
held.enable();
const ours: number[] = [];
const theirs: number[] = [];
for (let turn = 0; turn < TURNS; turn += 1) {
  ours.push(await comeBack({ address: `${url}/${gameCode}`, count: PHONES, seats: { gameCode, playerIds } }));
  theirs.push(await comeBack({ address: bareUrl, count: PHONES }));
}
const [game, connections] = [median(ours), median(theirs)];
const ratio = game / connections;
const longest = held.max / 1e6;
console.log(
  `${PHONES} phones come back: ${ratio.toFixed(2)} (${LIMIT}); ${game.toFixed(0)} ms, bare connections ${connections.toFixed(0)} ms; ` +
    `the core was held for ${longest.toFixed(0)} ms (${HELD_AT_MOST_MS}) at most`,
);
process.exit(ratio <= LIMIT && longest <= HELD_AT_MOST_MS ? 0 : 1);
