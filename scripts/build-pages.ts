// Builds every page of the application into an empty folder: node scripts/build-pages.ts FOLDER
import { cpSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { brotliCompressSync, gzipSync } from 'node:zlib';
import { build } from 'vite';
import { PACKINGS } from '../lib/http/files.ts';
import { buildPhonePage } from '../vite.phones.ts';
import { badgeIconScript } from './badge-icons.ts';

const root = resolve(import.meta.dirname, '..');
const folder = resolve(process.argv[2] ?? 'dist');
const players = join(folder, 'public');

/** The pages of `public/` by the address at which players find them. */
const PHONE_PAGES = {
  digital: 'player',
  join: 'join',
  claim: 'claim',
  'claim/round': 'round',
  pass: 'pass',
};

/** Pages for the application's own browser. */
const buildPages = (config: string, outDir: string) =>
  build({ configFile: join(root, config), logLevel: 'warn', build: { outDir, emptyOutDir: false } });

/** Packed here once, texts need no work while a whole room loads them. */
const packTexts = () => {
  const pack = { br: brotliCompressSync, gzip: gzipSync };
  for (const name of readdirSync(players, { recursive: true, encoding: 'utf8' })) {
    if (!/\.(?:html|js)$/.test(name)) continue;
    const file = join(players, name);
    const content = readFileSync(file);
    for (const encoding of ['br', 'gzip'] as const) {
      writeFileSync(file + PACKINGS[encoding], pack[encoding](content));
    }
  }
};

cpSync(join(root, 'public', 'files'), players, { recursive: true });
await Promise.all([
  buildPages('vite.config.ts', folder),
  buildPages('vite.game-window.config.ts', join(folder, 'game-broadcast')),
  ...Object.entries(PHONE_PAGES).map(([name, source]) => buildPhonePage(join(root, 'public', source), players, name)),
  buildPhonePage(join(root, 'remote-page'), join(folder, 'remote-page'), 'remote'),
]);
writeFileSync(join(players, 'badge-icons.js'), badgeIconScript());
packTexts();
