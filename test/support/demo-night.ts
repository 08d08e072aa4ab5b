/** Small songs for Demo Night, and a sandbox that has them in store. Import it before anything of `main/`. */
import './user-data.ts';

import { mkdirSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { after } from 'node:test';
import { type Sent, startSandbox } from '../../sandbox/server.ts';
import { sound } from './media-library.ts';
import { testFolder } from './user-data.ts';

const store = join(testFolder, 'store');

export const songName = (number: number) => `Band - Song ${String(number).padStart(2, '0')}.mp4`;

export const SONGS = 17;

/** Puts a song into the store, in the place of the one before. */
export const putSong = (number: number, content = sound(10 + number)) =>
  writeFileSync(join(store, songName(number)), content);

export const fillStore = () => {
  rmSync(store, { recursive: true, force: true });
  mkdirSync(store);
  for (let number = 1; number <= SONGS; number += 1) putSong(number);
};

/** What the store and the account server were asked for; `onRequest` comes before each answer. */
export const asked: string[] = [];
export const meanwhile: { onRequest?: ((path: string) => unknown) | undefined } = {};

export const trackPath = (number: number) => `/demo-night/song-${String(number).padStart(2, '0')}.mp4`;

export const sandbox = await startSandbox({
  demoSongs: store,
  onRequest: ({ path }: Sent) => {
    asked.push(path);
    return meanwhile.onRequest?.(path);
  },
});
process.env.SERVER_URL = sandbox.url;
process.env.DEMO_URL_PREFIX = new URL('/demo-night/', sandbox.url).href;
after(sandbox.close);
