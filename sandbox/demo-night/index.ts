/** Demo Night's track list, and the file store with its songs: the store is another server in the world outside. */
import { createHash } from 'node:crypto';
import { readdir, readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import { sharedRun } from '../../lib/common/shared-run.ts';
import { sendFile } from '../../lib/http/files.ts';
import { Refusal } from '../../lib/http/refusal.ts';
import type { Routes } from '../routes.ts';
import { madeSongs } from './songs.ts';

/** "Someone - Für Elise.mp4" is fetched as "fur-elise.mp4". */
const trackName = (filename: string) =>
  filename
    .replace(/^.* - |\.mp4$/g, '')
    .normalize('NFD')
    .replace(/\p{M}/gu, '')
    .toLowerCase()
    .replace(/[^a-z\d]+/g, '-')
    .concat('.mp4');

const trackList = async (folder: string, host: string | undefined) => {
  const filenames = (await readdir(folder)).sort();
  const tracks = filenames.map(async (filename) => {
    const content = await readFile(join(folder, filename));
    return {
      url: `http://${host}/demo-night/${trackName(filename)}`,
      filename,
      size: content.length,
      sha256: createHash('sha256').update(content).digest('hex'),
    };
  });
  return { version: 1, playlistName: 'Demo Night', tracks: await Promise.all(tracks) };
};

/** `folder` holds songs that are there already; without it the sandbox makes its own, of so many seconds. */
export const demoNightRoutes = (folder: string | undefined, seconds: number): Routes => {
  const makeSongs = sharedRun(() => madeSongs(seconds));
  const songs = async () => folder ?? makeSongs();

  /** Begins with a space for each second that the songs take to be made, so that nobody thinks the server is silent. */
  async function* listText(host: string | undefined) {
    const ready = songs().then(() => true);
    while (!(await Promise.race([ready, delay(1000, false)]))) yield ' ';
    yield JSON.stringify(await trackList(await songs(), host));
  }

  return {
    'GET /demo-night/manifest': ({ request }) =>
      new Response(ReadableStream.from(listText(request.headers.host)).pipeThrough(new TextEncoderStream()), {
        headers: { 'Content-Type': 'application/json' },
      }),

    'GET /demo-night/:track': async ({ params, request }) => {
      const all = await songs();
      const filename = (await readdir(all)).find((name) => trackName(name) === params.track);
      const file = filename && (await sendFile(join(all, filename), request));
      if (!file) throw new Refusal(404, 'Demo Night has no such song.');
      return file;
    },
  };
};
