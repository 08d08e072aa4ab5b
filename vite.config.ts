import { join } from 'node:path';
import tailwind from '@tailwindcss/vite';
import react from '@vitejs/plugin-react';
import { defineConfig, type Plugin } from 'vite';

const root = join(import.meta.dirname, 'src');
const pages = ['index', 'playlist-editor', 'bingo-calls', 'requests', 'digital-broadcast'];

/** A page that brings its styles along is painted as soon as one without any. */
const stylesInPage: Plugin = {
  name: 'styles-in-page',
  transformIndexHtml: {
    order: 'post',
    handler: (html, { bundle }) =>
      html.replace(/<link rel="stylesheet"[^>]*href="\.\/(.*?)">/g, (link, file) => {
        const styles = bundle?.[file];
        return styles?.type === 'asset'
          ? `<style>${String(styles.source).replaceAll('url(./', 'url(./assets/')}</style>`
          : link;
      }),
  },
};

/** The console bundle's pages, which the application loads from disk. */
export default defineConfig({
  root,
  base: './',
  plugins: [react(), tailwind(), stylesInPage],
  build: {
    outDir: join(import.meta.dirname, 'dist'),
    emptyOutDir: true,
    target: 'chrome130',
    cssCodeSplit: false,
    sourcemap: true,
    modulePreload: { polyfill: false },
    rollupOptions: {
      input: pages.map((page) => join(root, `${page}.html`)),
      // A page takes single controls out of this list, not all of them.
      treeshake: { moduleSideEffects: [{ test: /src\/ui\/index\.ts$/, sideEffects: false }] },
    },
  },
});
