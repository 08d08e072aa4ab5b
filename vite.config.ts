import { join } from 'node:path';
import tailwind from '@tailwindcss/vite';
import react from '@vitejs/plugin-react';
import { defineConfig } from 'vite';

const root = join(import.meta.dirname, 'src');
const pages = ['index', 'playlist-editor', 'bingo-calls', 'requests', 'digital-broadcast'];

/** The console bundle's pages, which the application loads from disk. */
export default defineConfig({
  root,
  base: './',
  plugins: [react(), tailwind()],
  build: {
    outDir: join(import.meta.dirname, 'dist'),
    emptyOutDir: true,
    target: 'chrome130',
    modulePreload: { polyfill: false },
    rollupOptions: {
      input: pages.map((page) => join(root, `${page}.html`)),
      // A page takes single controls out of this list, not all of them.
      treeshake: { moduleSideEffects: [{ test: /src\/ui\/index\.ts$/, sideEffects: false }] },
    },
  },
});
