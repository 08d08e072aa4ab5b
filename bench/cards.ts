// A deck of 1,000 cards with a large logo: dealt against the bare inserts, and printed against the browser's own command
// for the same page. Meanwhile the core has to answer.
import '../test/support/user-data.ts';

import { spawnSync } from 'node:child_process';
import { statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { createPdf } from '../main/cards/create-pdf.ts';
import { generateCardsForPlaylist } from '../main/cards/generate.ts';
import { cardSettings } from '../main/cards/settings.ts';
import { rows, run, transaction } from '../main/database/index.ts';
import { findBrowser } from '../main/shell/browser/find.ts';
import { openPrintBrowser } from '../main/shell/print-browser.ts';
import { openTestDatabase } from '../test/support/database.ts';
import { noisePng } from '../test/support/noise-picture.ts';
import { median, timeOf } from '../test/support/timing.ts';
import { testFolder } from '../test/support/user-data.ts';

/**
 * An odd number of rounds leaves one value in the middle, the eighth of 15, so a single slow
 * round, such as the first, hardly moves the result.
 */
const ROUNDS = 15;
/**
 * `generate` and `print` bound a ratio, own time over yardstick time, while `pauseMs` is in
 * milliseconds. Dealing in 60 ms what the bare inserts write in 30 ms gives 2.00, which still
 * passes because the comparison is `<=`.
 */
const LIMITS = { generate: 2, print: 1.2, pauseMs: 50 };

const prepare = () => {
  openTestDatabase();
  run("INSERT INTO playlists (id, name) VALUES ('party', 'Party')");
  for (let i = 0; i < 75; i += 1) {
    run(
      'INSERT INTO videos (id, filename, title, artist) VALUES (?, ?, ?, ?)',
      `song-${i}`,
      `${i}.mp4`,
      `The Title of Song ${i}`,
      `The Artist ${i}`,
    );
    run('INSERT INTO playlist_videos (id, playlistId, videoId) VALUES (?, ?, ?)', `in-${i}`, 'party', `song-${i}`);
  }
  const logo = join(testFolder, 'logo.png');
  writeFileSync(logo, noisePng(600, 600));
  // Called for its effect, as the result is dropped. It has to come before the UPDATE, which
  // changes rows that exist but creates none: on an empty table it would leave the count and the
  // logo unset without any error.
  cardSettings();
  run('UPDATE card_generation_settings SET number_of_cards = 1000, logo_image_file = ?', logo);
};

/**
 * Clearing and refilling share one transaction, so the yardstick pays for a single commit. With a
 * commit for each of the 1,000 rows it would be far slower, and the ratio would flatter the
 * generator.
 */
const insertBare = (deck: readonly { id: string; grid: string; cardNumber: number }[]) =>
  transaction(() => {
    // The deck was read from this same table, so its rows are still there under the same ids.
    run('DELETE FROM cards');
    for (const { id, grid, cardNumber } of deck) {
      run("INSERT INTO cards (id, playlistId, grid, cardNumber) VALUES (?, 'party', ?, ?)", id, grid, cardNumber);
    }
  });

const measureGeneration = async () => {
  const dealt: number[] = [];
  const bare: number[] = [];
  for (let round = 0; round < ROUNDS; round += 1) {
    dealt.push(await timeOf(() => generateCardsForPlaylist('party', 5, true)));
    // Read again in each round and outside both timings, so the bare inserts write exactly the
    // rows that were just dealt.
    const deck = rows<{ id: string; grid: string; cardNumber: number }>('SELECT id, grid, cardNumber FROM cards');
    bare.push(await timeOf(() => insertBare(deck)));
  }
  return { own: median(dealt), yardstick: median(bare) };
};

/** The longest time for which the core could not have answered while `work` ran. */
const longestPause = async (work: () => Promise<unknown>) => {
  let longest = 0;
  let last = performance.now();
  // A blocked event loop cannot fire the timer, so the gap between two ticks shows how long it was
  // held. Ticks at 100, 101 and 143 ms give gaps of 1 and 42, and 42 is kept.
  const watch = setInterval(() => {
    const now = performance.now();
    longest = Math.max(longest, now - last);
    last = now;
  }, 1);
  await work();
  clearInterval(watch);
  return longest;
};

const measurePrint = async () => {
  const page = join(testFolder, 'page.html');
  const path = join(testFolder, 'cards.pdf');
  let html: readonly string[] = [];
  // Fixed answers in place of a person and a window, so that `createPdf` runs through unattended
  // and saves to a known path.
  const host = {
    ask: async () => 0,
    chooseSaveFile: async () => path,
    showStage: () => {},
    openPrintWindow: async () => {
      const browser = await openPrintBrowser();
      // Keeps the parts on their way to the real browser, so that the yardstick can print the very
      // same page.
      const load = (parts: readonly string[]) => {
        html = parts;
        return browser.load(parts);
      };
      return { ...browser, load };
    },
  };
  let own = 0;
  // One print yields both figures: `longestPause` returns the pause, and the time leaves the
  // closure through `own`.
  const pause = await longestPause(async () => {
    own = await timeOf(() => createPdf(host, 'html', 'party'));
  });
  // A missing file already makes `statSync` throw; this catches an empty one, which would
  // otherwise count as a fast print.
  if (!statSync(path).size) throw new Error('No PDF was made');

  writeFileSync(page, html.join('\n'));
  // A profile of its own keeps this run apart from a browser that is already open. Chromium
  // refuses to run as root with its sandbox, hence the extra flag for user 0; where `getuid` does
  // not exist, as on Windows, the test is simply false.
  const flags = [
    '--headless=new',
    '--no-pdf-header-footer',
    `--user-data-dir=${join(testFolder, 'profile')}`,
    `--print-to-pdf=${join(testFolder, 'yardstick.pdf')}`,
    ...(process.getuid?.() === 0 ? ['--no-sandbox'] : []),
    pathToFileURL(page).href,
  ];
  const yardstick = await timeOf(() => spawnSync(findBrowser() ?? '', flags, { stdio: 'ignore' }));
  return { own, yardstick, pause };
};

// The order matters: the print uses the deck that the last round of bare inserts left in the
// table.
prepare();
const generation = await measureGeneration();
const print = await measurePrint();

const report = (name: string, limit: number, { own, yardstick }: { own: number; yardstick: number }) => {
  const ratio = own / yardstick;
  console.log(`${name}: ${ratio.toFixed(2)} (${limit}); ${own.toFixed(0)} ms, yardstick ${yardstick.toFixed(0)} ms`);
  return ratio <= limit;
};
/**
 * All three are worked out before the verdict, so a miss in the first does not keep the second
 * from being printed, as `&&` would.
 */
const held = [
  report('1,000 cards dealt, against the bare inserts', LIMITS.generate, generation),
  report("1,000 cards printed, against the browser's own command", LIMITS.print, print),
  print.pause <= LIMITS.pauseMs,
];
console.log(`longest pause of the core meanwhile: ${print.pause.toFixed(0)} ms (${LIMITS.pauseMs})`);
process.exit(held.every(Boolean) ? 0 : 1);
