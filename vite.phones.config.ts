import { createHash } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { defineConfig, type Plugin } from 'vite';

const root = join(import.meta.dirname, 'public');
const script = 'digital.js';

/** The page brings its styles along, and asks for its script by what is in it: no phone runs an old one on a new page. */
const page: Plugin = {
  name: 'phone-page',
  enforce: 'post',
  buildStart() {
    this.addWatchFile(join(root, 'digital.html'));
  },
  generateBundle(_options, bundle) {
    const chunk = bundle[script];
    const [styleFile = ''] = Object.keys(bundle).filter((file) => file.endsWith('.css'));
    const styles = bundle[styleFile];
    if (chunk?.type !== 'chunk' || styles?.type !== 'asset')
      throw new Error('The page on phones has no script or styles');
    const version = createHash('sha256').update(chunk.code).digest('hex').slice(0, 8);
    const html = readFileSync(join(root, 'digital.html'), 'utf8')
      .replace(`/${script}`, `/${script}?v=${version}`)
      .replace('<style></style>', () => `<style>${styles.source}</style>`)
      .replaceAll(/\n\s*/g, '\n');
    delete bundle[styleFile];
    this.emitFile({ type: 'asset', fileName: 'digital.html', source: html });
  },
};

/** The page on players' phones: plain files that a game relay or the host's own server hands out as they are. */
export default defineConfig({
  root,
  publicDir: 'files',
  plugins: [page],
  build: {
    outDir: join(import.meta.dirname, 'dist', 'public'),
    emptyOutDir: true,
    target: ['ios14.5', 'safari14.1', 'chrome87'],
    cssCodeSplit: false,
    modulePreload: false,
    rollupOptions: {
      input: join(root, 'start.ts'),
      output: { format: 'iife', entryFileNames: script },
    },
  },
});
