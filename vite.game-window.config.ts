import { join } from 'node:path';
import { defineConfig } from 'vite';

/** The page that the room looks at, which the application loads from disk. */
export default defineConfig({
  root: join(import.meta.dirname, 'game-broadcast'),
  base: './',
  build: {
    outDir: join(import.meta.dirname, 'dist', 'game-broadcast'),
    emptyOutDir: true,
    target: 'chrome130',
    sourcemap: true,
    modulePreload: { polyfill: false },
  },
});
