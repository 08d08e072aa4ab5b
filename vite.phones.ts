/**
 * The pages that phones load: plain files for browsers of the last years, which a game relay or one of the host's own servers
 * hands out as they are. A page's folder holds `page.html` and `start.ts`. Its styles come within the page, and so does its
 * script, unless the page names a file for it: then phones keep the script, and ask for it by what is in it.
 */
import { createHash } from 'node:crypto';
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { build, type Rollup } from 'vite';

const TARGET = ['ios14.5', 'safari14.1', 'chrome87'];

/** A script's text as it may stand in a page. */
const inPage = (code: string) => code.replaceAll('</script', '<\\/script').replaceAll('<!--', '<\\!--');

const bundle = async (source: string) => {
  const built = await build({
    configFile: false,
    root: source,
    publicDir: false,
    logLevel: 'warn',
    build: {
      write: false,
      target: TARGET,
      cssCodeSplit: false,
      modulePreload: false,
      rollupOptions: { input: join(source, 'start.ts'), output: { format: 'iife' } },
    },
  });
  const { output } = [built].flat()[0] as Rollup.RollupOutput;
  const styles = output.find(({ fileName }) => fileName.endsWith('.css'));
  if (styles?.type !== 'asset' || output.length !== 2) throw new Error(`${source} is not one script and its styles`);
  return { code: output[0].code, styles: String(styles.source) };
};

/** Builds the page in `source` to the address `name` below `folder`, such as `claim/round`. */
export const buildPhonePage = async (source: string, folder: string, name: string) => {
  const { code, styles } = await bundle(source);
  const version = createHash('sha256').update(code).digest('hex').slice(0, 8);
  const page = readFileSync(join(source, 'page.html'), 'utf8').replaceAll(/\n\s*/g, '\n');
  const file = join(folder, name);
  mkdirSync(dirname(file), { recursive: true });
  const scriptFile = `/${name}.js`;
  if (page.includes(`"${scriptFile}"`)) writeFileSync(`${file}.js`, code);
  writeFileSync(
    `${file}.html`,
    page
      .replace(`"${scriptFile}"`, `"${scriptFile}?v=${version}"`)
      .replace('<style></style>', () => `<style>${styles}</style>`)
      .replace('<script></script>', () => `<script>${inPage(code)}</script>`),
  );
};
