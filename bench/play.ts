// "Close to bingo" for a deck of 1,000 cards after each song, against reading and counting that deck afresh.
import '../test/support/user-data.ts';

import { createTracker } from '../lib/close-to-bingo/near-wins.ts';
import { generateCardsForPlaylist } from '../main/cards/generate.ts';
import { cardSettings } from '../main/cards/settings.ts';
import { readBingoIndicator } from '../main/close-to-bingo/indicator.ts';
import { rows, run } from '../main/database/index.ts';
import { addToPlayed } from '../main/play/played.ts';
import { openTestDatabase } from '../test/support/database.ts';
import { median, timeOf } from '../test/support/timing.ts';

/**
 * Fills a test database with a playlist and a large deck, then plays the same random order of
 * songs night after night, timing readBingoIndicator after each one. The yardstick builds a new
 * tracker from the cards table for ever longer beginnings of that order. The medians of both give
 * the ratio, which decides the exit code.
 */
const LIMIT = 0.05;
const SONGS = 75;
const NIGHTS = 5;
/** Any two of five rows: the pattern with the most ways to win. */
const PATTERN = { patternType: 'd-horizontal', customMask: null };

openTestDatabase();
run("INSERT INTO playlists (id, name) VALUES ('party', 'Party')");
for (let i = 0; i < SONGS; i += 1) {
  run(
    'INSERT INTO videos (id, filename, title, artist) VALUES (?, ?, ?, ?)',
    crypto.randomUUID(),
    `${i}.mp4`,
    `The Title of Song ${i}`,
    `The Artist ${i}`,
  );
}
run("INSERT INTO playlist_videos (id, playlistId, videoId) SELECT id, 'party', id FROM videos");
cardSettings();
// An UPDATE changes only rows that exist, so the settings row has to be there by now; otherwise
// the deck size would be dropped without an error.
run('UPDATE card_generation_settings SET number_of_cards = 1000');
await generateCardsForPlaylist('party', 5, false);
run("UPDATE playlists SET pdfExportedAt = '9999'");
run("UPDATE game_settings SET current_playlist_id = 'party', winning_pattern_type = ?", PATTERN.patternType);

const countAfresh = (played: readonly string[]) => {
  const cards = rows<{ cardNumber: number; grid: string }>('SELECT cardNumber, grid FROM cards ORDER BY cardNumber');
  createTracker(cards.map(({ cardNumber, grid }) => ({ cardNumber, grid: JSON.parse(grid) })))(PATTERN, played);
};

const songs = rows<{ id: string }>('SELECT id FROM videos ORDER BY random()').map(({ id }) => id);
const runs: number[] = [];
const afresh: number[] = [];
for (let night = 0; night < NIGHTS; night += 1) {
  run('DELETE FROM played_videos');
  // This read is not timed, so whatever follows from emptying the table is not charged to the
  // night's first song.
  readBingoIndicator();
  for (const videoId of songs) {
    addToPlayed({ videoId });
    runs.push(await timeOf(readBingoIndicator));
  }
  for (let count = 0; count < SONGS; count += 5) {
    // With 75 songs the count goes 0, 5, ... 70: fifteen measurements a night, from nothing played
    // to nearly all.
    afresh.push(await timeOf(() => countAfresh(songs.slice(0, count))));
  }
}
const [own, yardstick] = [median(runs), median(afresh)];
const ratio = own / yardstick;
console.log(
  `"Close to bingo" after one more song: ${ratio.toFixed(3)} (${LIMIT}); ${own.toFixed(2)} ms, afresh ${yardstick.toFixed(1)} ms`,
);
process.exit(ratio <= LIMIT ? 0 : 1);
