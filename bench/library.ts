// An import of 2,000 files, against the media prober run by itself over the same files one after another.
import '../test/support/user-data.ts';

import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { monitorEventLoopDelay } from 'node:perf_hooks';
import { addMedia } from '../main/library/add-media.ts';
import { ffprobePath } from '../main/library/media-prober.ts';
import { openTestDatabase } from '../test/support/database.ts';
import { openTestLibrary, put, sound } from '../test/support/media-library.ts';

const LIMIT = 1 / 3;
const FILES = 2000;

openTestDatabase();
openTestLibrary();
const files = Array.from({ length: FILES }, (_, index) => put(`Band ${index % 90} - Song ${index}.mp4`, sound(180)));
if (!ffprobePath) throw new Error('There is no ffprobe for this system');

const { log } = console;
console.log = () => {};
const delay = monitorEventLoopDelay({ resolution: 5 });
delay.enable();
const begun = performance.now();
const { added } = await addMedia(files, { closed: false, deliver: () => {} });
const imported = performance.now() - begun;
delay.disable();
console.log = log;
if (added !== FILES) throw new Error(`Only ${added} files were added`);

/** How long the bare prober takes for all files, so many at a time. */
const probeAll = async (program: string, atOnce: number) => {
  const begun = performance.now();
  const left = files.values();
  const probe = async () => {
    for (const file of left) {
      const prober = spawn(program, ['-v', 'error', '-show_format', '-show_streams', file], { stdio: 'ignore' });
      await once(prober, 'close');
    }
  };
  await Promise.all(Array.from({ length: atOnce }, probe));
  return performance.now() - begun;
};
const probed = await probeAll(ffprobePath, 1);

const ratio = imported / probed;
const seconds = (time: number) => `${(time / 1000).toFixed(1)} s`;
console.log(
  `import of ${FILES} files: ${ratio.toFixed(2)} (${LIMIT.toFixed(2)}); ${seconds(imported)}, ffprobe alone ${seconds(probed)}; ` +
    `the core was held for ${(delay.max / 1e6).toFixed(0)} ms at most`,
);
if (ratio > LIMIT) {
  // Some virtual machines start one program after another, however many processors they have.
  console.log(
    `  four ffprobes side by side: ${((await probeAll(ffprobePath, 4)) / probed).toFixed(2)} on this machine`,
  );
  process.exit(1);
}
process.exit(0);
