// The export of 100 playlists with 100 cards each: its memory, and how long the core keeps a request waiting meanwhile,
// against reading the same rows and turning them into text in the core itself.
import '../test/support/user-data.ts';

import { join } from 'node:path';
import { setTimeout } from 'node:timers/promises';
import { generateCardsForPlaylist } from '../main/cards/index.ts';
import { run, transaction } from '../main/database/index.ts';
import { registerGame } from '../main/game/index.ts';
import { exportConfiguration } from '../main/transfer/export-configuration.ts';
import { openTestDatabase } from '../test/support/database.ts';
import { contents } from '../test/support/full-set-up.ts';
import { hostWho } from '../test/support/host-dialogs.ts';
import { openPage } from '../test/support/page.ts';
import { testFolder } from '../test/support/user-data.ts';

/**
 * Both limits are inclusive: a ratio of exactly 0.25 or a peak of exactly 500 MB still passes.
 */
const MEGABYTES_LIMIT = 500;
const WAIT_LIMIT = 1 / 4;
const PLAYLISTS = 100;
const SONGS = 100;

openTestDatabase();
registerGame();
transaction(() => {
  for (let song = 0; song < SONGS; song++) {
    run('INSERT INTO videos (id, filename, title, artist) VALUES (?1, ?1, ?1, ?1)', `A song of the night ${song}`);
  }
  for (let playlist = 0; playlist < PLAYLISTS; playlist++) {
    const id = `Playlist ${playlist}`;
    run('INSERT INTO playlists (id, name) VALUES (?1, ?1)', id);
    // Joining the playlist's id to the video's keeps the row ids apart, since every playlist holds
    // the same videos.
    run('INSERT INTO playlist_videos (id, playlistId, videoId) SELECT ?1 || id, ?1, id FROM videos', id);
    if (!generateCardsForPlaylist(id, 5, true).success) throw new Error('There are no cards');
  }
});

/**
 * Ends the loop below, which has no other way out.
 */
let exporting = true;
const findLongestWait = async () => {
  const page = openPage();
  let longest = 0;
  while (exporting) {
    const asked = performance.now();
    // The pause gives way to other work between requests; it is inside the measured time, so each
    // sample includes the timer's own lateness.
    await setTimeout(1);
    await page.ask('get-game-history');
    longest = Math.max(longest, performance.now() - asked);
  }
  return longest;
};

/**
 * Started without awaiting, so that the requests run alongside the export.
 */
const longestWait = findLongestWait();
const answer = await exportConfiguration(hostWho(join(testFolder, 'export.zip')));
// Must come before the wait is awaited, or the loop would go on for ever.
exporting = false;
if (!answer.success) throw new Error(answer.error);
const wait = await longestWait;
/**
 * The peak so far, set-up included, from kilobytes. It is read before the text is made below, so
 * that this work does not count.
 */
const megabytes = process.resourceUsage().maxRSS / 1024;

const begun = performance.now();
JSON.stringify(contents(), null, 2);
const inTheCore = performance.now() - begun;

/**
 * Measured against this machine's own speed: 50 ms of waiting against 200 ms of work gives 0.25.
 */
const ratio = wait / inTheCore;
console.log(
  `export of ${PLAYLISTS} decks: a request waits ${ratio.toFixed(2)} (${WAIT_LIMIT}); ${wait.toFixed(0)} ms, ` +
    `text made in the core ${inTheCore.toFixed(0)} ms; memory ${megabytes.toFixed(0)} MB (${MEGABYTES_LIMIT})`,
);
process.exit(ratio <= WAIT_LIMIT && megabytes <= MEGABYTES_LIMIT ? 0 : 1);
