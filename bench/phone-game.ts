// Every phone of a running game comes back at once, against as many bare Socket.IO connections, and how long the core is held then.
import '../test/support/desktop.ts';

import { monitorEventLoopDelay } from 'node:perf_hooks';
import { rows } from '../main/database/index.ts';
import { songPlayed } from '../main/phone-game/song-played.ts';
import { openCrowdedGame, startProcess, told } from '../test/support/crowded-game.ts';
import type { ReturningPhones } from '../test/support/returning-phones-process.ts';
import { median, timeOf } from '../test/support/timing.ts';

const LIMIT = 2;
const HELD_AT_MOST_MS = 100;
const PHONES = 500;
const TURNS = 11;

const { gameCode, address, playerIds } = await openCrowdedGame(PHONES);
// Plays up to 30 songs first, so the phones come back to a game that is under way.
for (const { id } of rows<{ id: string }>('SELECT id FROM videos LIMIT 30')) songPlayed(id);

/**
 * The bare server runs in a process of its own and reports its address, so its work does not hold
 * the event loop watched here.
 */
const bareUrl = await told(startProcess('bare-server-process.ts'));
const phones = startProcess('returning-phones-process.ts');
const comeBack = (way: ReturningPhones) =>
  timeOf(() => {
    // Listens before it sends, so that the answer cannot arrive unheard. The timing ends when the
    // process with the phones reports back.
    const back = told(phones);
    phones.send(way);
    return back;
  });

const held = monitorEventLoopDelay({ resolution: 1 });
held.enable();
const ours: number[] = [];
const theirs: number[] = [];
// The two kinds take turns with the same process playing the phones, so a slow spell of the
// machine falls on both.
for (let turn = 0; turn < TURNS; turn += 1) {
  ours.push(await comeBack({ address, count: PHONES, seats: { gameCode, playerIds } }));
  theirs.push(await comeBack({ address: bareUrl, count: PHONES }));
}
const [game, connections] = [median(ours), median(theirs)];
const ratio = game / connections;
/**
 * The worst single delay over all the turns, not a median: one hold of 120 ms in any of them fails
 * the run, whatever the ratio is.
 */
const longest = held.max / 1e6;
console.log(
  `${PHONES} phones come back: ${ratio.toFixed(2)} (${LIMIT}); ${game.toFixed(0)} ms, bare connections ${connections.toFixed(0)} ms; ` +
    `the core was held for ${longest.toFixed(0)} ms (${HELD_AT_MOST_MS}) at most`,
);
process.exit(ratio <= LIMIT && longest <= HELD_AT_MOST_MS ? 0 : 1);
