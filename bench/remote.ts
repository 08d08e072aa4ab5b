// A song while fifty calls wait: what it costs the core with ten of the host's phones signed in, against the Bingo Calls window alone.
import '../test/support/desktop.ts';

import { randomUUID } from 'node:crypto';
import { setTimeout as delay, setImmediate as nextTurn } from 'node:timers/promises';
import { generateCardsForPlaylist } from '../main/cards/index.ts';
import { registerCloseToBingo } from '../main/close-to-bingo/index.ts';
import { insertRow, rows, run, transaction } from '../main/database/index.ts';
import { currentDigitalGame } from '../main/game/index.ts';
import { registerPhoneGame } from '../main/phone-game/index.ts';
import { registerPlay } from '../main/play/index.ts';
import { openBingoCallsWindow } from '../main/windows/index.ts';
import { openTestDatabase } from '../test/support/database.ts';
import { openPage } from '../test/support/page.ts';
import { listCalls, openRemote, say, startRemote } from '../test/support/remote-night.ts';
import { openTestWay } from '../test/support/socket-phones.ts';
import { median, timeOf } from '../test/support/timing.ts';

/**
 * Sets up a digital game in which every player has a call waiting, then plays nights in pairs:
 * first with the Bingo Calls window alone, then with the phones signed in too. Both use playNight,
 * which clears what was played and goes through the same order of songs. The medians of the two
 * kinds of night give the ratio. Since console.log is silenced, the result goes straight to
 * standard output.
 */
const LIMIT = 1.2;
const CALLS = 50;
const PHONES = 10;
const SONGS = 75;
const NIGHTS = 6;

console.log = () => {};
registerPlay();
registerPhoneGame(openTestWay);
registerCloseToBingo();
openTestDatabase();
const host = openPage();

run(`INSERT INTO playlists (id, name) VALUES ('hits', 'Hits')`);
run(`UPDATE game_settings SET current_playlist_id = 'hits'`);
// Four cards for each of the 50 callers: 200 in all, so the seats below use up the deck exactly.
run(`INSERT INTO card_generation_settings (number_of_cards) VALUES (?)`, 4 * CALLS);
transaction(() => {
  for (let song = 0; song < SONGS; song += 1) {
    const id = randomUUID();
    insertRow('videos', { id, filename: `${song}.mp4`, title: `The Title of Song ${song}`, artist: `Artist ${song}` });
    insertRow('playlist_videos', { id, playlistId: 'hits', videoId: id });
  }
});
const deck = generateCardsForPlaylist('hits', 5, true);
if (!deck.success) throw new Error(deck.message);
const started = await host.ask('start-digital-game', 'hits');
if (!started.success) throw new Error(started.error);
/**
 * The import is a live binding, read only after the game has started. Holding it in a constant
 * also keeps the check for null valid inside playNight.
 */
const game = currentDigitalGame;
if (!game) throw new Error('The game did not start');

transaction(() => {
  for (let player = 1; player <= CALLS; player += 1) {
    const id = randomUUID();
    // Player 1 gets cards 4, 3, 2, 1 and player 2 gets 8, 7, 6, 5, up to 200 for player 50, so no
    // card is given out twice. The call below is for the first in the list, 4 * player.
    const issuedCards = JSON.stringify([0, 1, 2, 3].map((card) => 4 * player - card));
    const seat = { id, gameId: game.id, name: `Player ${player}`, status: 'accepted', requestedCards: 4, issuedCards };
    insertRow('players', seat);
    // A millisecond apart for each player, so the calls have different times in the order of the
    // players.
    const timeCalled = new Date(player).toISOString();
    insertRow('bingo_calls', { id, gameId: game.id, playerId: id, cardNumber: 4 * player, timeCalled });
  }
});
await openBingoCallsWindow();
await listCalls();

const songs = rows<{ id: string }>('SELECT id FROM videos ORDER BY random()').map(({ id }) => id);

/** A night's songs, each from the console's word to the last thing that follows from it on that turn. */
const playNight = async (): Promise<number[]> => {
  run('DELETE FROM played_videos');
  // The game keeps its own list besides the table. Both have to be emptied, or the next night
  // would begin with songs already played.
  game.playedVideos = [];
  const times: number[] = [];
  for (const videoId of songs) {
    const song = async () => {
      await host.tell('song-played', videoId);
      await host.ask('add-to-played', { videoId });
      // Lets the promise callbacks already waiting run before the clock stops, so that work the
      // song set off on this turn is counted.
      await nextTurn();
    };
    times.push(await timeOf(song));
    // Outside the timed part: work put off to later turns gets a chance to run here instead of
    // slowing the next song.
    await delay(2);
  }
  return times;
};

const alone: number[] = [];
const withPhones: number[] = [];
for (let night = 0; night < NIGHTS; night += 1) {
  alone.push(...(await playNight()));
  const remote = await startRemote();
  await Promise.all(Array.from({ length: PHONES }, () => openRemote(remote)));
  withPhones.push(...(await playNight()));
  // The phones belong to the second half of a pair only; the next night alone must begin without
  // them.
  await say('index', 'stop-remote-control');
}
const [own, yardstick] = [median(withPhones), median(alone)];
const ratio = own / yardstick;
process.stdout.write(
  `A song while ${CALLS} calls wait, with ${PHONES} of the host's phones: ${ratio.toFixed(2)} (${LIMIT}); ` +
    `${own.toFixed(2)} ms, without ${yardstick.toFixed(2)} ms\n`,
);
process.exit(ratio <= LIMIT ? 0 : 1);
