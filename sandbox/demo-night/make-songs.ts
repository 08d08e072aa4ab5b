/**
 * Makes the songs of Demo Night: node make-songs.ts FOLDER SECONDS. The folder is there once all of them are. A process of
 * its own, since the sandbox may run inside the application.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { existsSync, mkdirSync, renameSync, rmSync } from 'node:fs';
import { availableParallelism, constants, setPriority } from 'node:os';
import { join } from 'node:path';
import { path as ffmpeg } from '@ffmpeg-installer/ffmpeg';
import { play, SAMPLE_RATE } from './synthesiser.ts';
import { TUNES, type Tune } from './tunes.ts';

/** Where the notes stand on the screen, bright in the song's own colour. */
const picture = (hue: number): string => {
  const colour = [0, 1 / 3, 2 / 3].map((shift) => (0.3 + 0.22 * Math.cos(2 * Math.PI * (hue + shift))).toFixed(2));
  const bars = [
    'showcqt=s=640x180:fps=15:axis=0:sono_h=0:count=2:basefreq=90:endfreq=2600:bar_g=2:bar_t=0.6',
    `cscheme=${[...colour, ...colour].join('|')}`,
  ].join(':');
  const night = 'lutrgb=r=val*0.9+20:g=val*0.9+14:b=val*0.85+38';
  return `[0:a]${bars},split[up][down];[down]vflip[mirrored];[up][mirrored]vstack,${night}[picture]`;
};

const film = async (tune: Tune, hue: number, path: string) => {
  const sound = ['-f', 's16le', '-ar', String(SAMPLE_RATE), '-ac', '1', '-i', '-'];
  const streams = ['-filter_complex', picture(hue), '-map', '[picture]', '-map', '0:a'];
  const codecs = '-c:v libx264 -preset ultrafast -crf 26 -pix_fmt yuv420p -c:a aac -b:a 96k -movflags +faststart';
  const encoder = spawn(ffmpeg, ['-v', 'error', ...sound, ...streams, ...codecs.split(' '), path], {
    stdio: ['pipe', 'ignore', 'inherit'],
  });
  encoder.stdin.end(Buffer.from(play(tune, Number(seconds)).buffer));
  const [code] = await once(encoder, 'close');
  if (code !== 0) throw new Error(`ffmpeg could not make ${path}`);
};

const [folder = '', seconds] = process.argv.slice(2);
setPriority(constants.priority.PRIORITY_BELOW_NORMAL);
const unfinished = `${folder}.${process.pid}`;
mkdirSync(unfinished, { recursive: true });
try {
  const left = TUNES.entries();
  const makeEach = async () => {
    for (const [index, tune] of left) {
      await film(tune, index / TUNES.length, join(unfinished, `${tune.artist} - ${tune.title}.mp4`));
    }
  };
  await Promise.all(Array.from({ length: Math.ceil(availableParallelism() / 2) }, makeEach));
  // Another sandbox may have made them meanwhile.
  if (!existsSync(folder)) renameSync(unfinished, folder);
} finally {
  rmSync(unfinished, { recursive: true, force: true });
}
