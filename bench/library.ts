// An import of 2,000 files, against the bare media prober over the same files, four side by side.
import '../test/support/user-data.ts';

import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { monitorEventLoopDelay } from 'node:perf_hooks';
import { addMedia } from '../main/library/add-media.ts';
import { ffprobePath } from '../main/library/media-prober.ts';
import { openTestDatabase } from '../test/support/database.ts';
import { openTestLibrary, put, sound } from '../test/support/media-library.ts';
import { timeOf } from '../test/support/timing.ts';

/**
 * Below 1, so the import has to be faster than the four bare probers and not merely keep up with
 * them.
 */
const LIMIT = 0.9;
const FILES = 2000;
const BARE_PROBERS = 4;

openTestDatabase();
openTestLibrary();
const files = Array.from({ length: FILES }, (_, index) => put(`Band ${index % 90} - Song ${index}.mp4`, sound(180)));
const program = ffprobePath;
if (!program) throw new Error('There is no ffprobe for this system');

const { log } = console;
console.log = () => {};
/**
 * Records how late the event loop gets round to its timer. The values are in nanoseconds, hence
 * the division by 1e6 for the report.
 */
const delay = monitorEventLoopDelay({ resolution: 5 });
delay.enable();
const begun = performance.now();
const { added } = await addMedia(files, { closed: false, deliver: () => {} });
const imported = performance.now() - begun;
delay.disable();
console.log = log;
// An import that skipped files would look fast, so it ends the run instead of giving a ratio.
if (added !== FILES) throw new Error(`Only ${added} files were added`);

/**
 * One iterator shared by all the probers: each takes the next file from it when it is free, so no
 * file is probed twice.
 */
const left = files.values();
const probeAlone = async () => {
  for (const file of left) {
    const prober = spawn(program, ['-v', 'error', '-show_format', '-show_streams', file], { stdio: 'ignore' });
    await once(prober, 'close');
  }
};
/**
 * Calling `probeAlone` four times starts all four loops at once, and the time runs until the last
 * of them finds nothing left.
 */
const probed = await timeOf(() => Promise.all(Array.from({ length: BARE_PROBERS }, probeAlone)));

const ratio = imported / probed;
const seconds = (time: number) => `${(time / 1000).toFixed(1)} s`;
console.log(
  `import of ${FILES} files: ${ratio.toFixed(2)} (${LIMIT}); ${seconds(imported)}, ${BARE_PROBERS} bare ffprobes ${seconds(probed)}; ` +
    `the core was held for ${(delay.max / 1e6).toFixed(0)} ms at most`,
);
process.exit(ratio > LIMIT ? 1 : 0);
