// What every command needs before it can run: packages, the application's own Node, a browser, built pages.
// Plain JavaScript for Node 20 and later, since it runs before anything is installed. What is in place is skipped.
import { spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, renameSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { delimiter, dirname, join, resolve } from 'node:path';

export const root = resolve(import.meta.dirname ?? dirname(new URL(import.meta.url).pathname), '..');
const windows = process.platform === 'win32';

/** The Node the application brings with it; the one that runs this file may be older. */
export const node = join(root, 'node_modules', 'node', 'bin', windows ? 'node.exe' : 'node');

const stampFile = join(root, 'node_modules', '.setup.json');
const readStamp = () => {
  try {
    return JSON.parse(readFileSync(stampFile, 'utf8'));
  } catch {
    return {};
  }
};
const keep = (facts) => writeFileSync(stampFile, JSON.stringify({ ...readStamp(), ...facts }));

const run = (command, args) => {
  const { status, error } = spawnSync(command, args, {
    cwd: root,
    stdio: 'inherit',
    shell: windows && command === 'npm',
  });
  if (error || status !== 0) {
    console.error(`"${command} ${args.join(' ')}" failed${error ? `: ${error.message}` : ''}`);
    process.exit(status || 1);
  }
};

export const ensurePackages = () => {
  const lock = createHash('sha256')
    .update(readFileSync(join(root, 'package-lock.json')))
    .digest('hex');
  if (existsSync(node) && readStamp().lock === lock) return;
  console.log('Installing packages …');
  run('npm', [
    existsSync(join(root, 'node_modules')) ? 'install' : 'ci',
    '--no-audit',
    '--no-fund',
    '--loglevel=error',
  ]);
  keep({ lock });
};

/** `complaint` is where it goes that there is none: 'inherit' shows it. */
const findBrowser = (complaint) => {
  const stdio = ['ignore', 'pipe', complaint];
  return spawnSync(node, [join(root, 'scripts', 'find-browser.ts')], { encoding: 'utf8', stdio }).stdout.trim();
};

const canInstall = process.getuid?.() === 0 && existsSync('/usr/bin/apt-get');

/** Installs a browser where that takes no questions; elsewhere the command ends with what to install. */
const ensureBrowser = () => {
  if (process.env.TAVELO_BINGO_BROWSER || existsSync(readStamp().browser ?? '')) return;
  let browser = findBrowser(canInstall ? 'ignore' : 'inherit');
  if (!browser && canInstall) {
    console.log('Installing a browser and a file chooser …');
    run('apt-get', ['update', '-qq']);
    run('apt-get', ['install', '-y', '-qq', '--no-install-recommends', 'chromium', 'zenity']);
    browser = findBrowser('inherit');
  }
  if (!browser) process.exit(1);
  keep({ browser });
};

/** Whatever a page is built from. */
const pageSources = [
  ...['src', 'public', 'remote-page', 'game-broadcast', 'lib/common', 'lib/vendor/card-theme', 'assets/fonts'],
  ...['docs/user-guide', 'scripts/build-pages.ts', 'scripts/badge-icons.ts', 'lib/http/files.ts', 'package-lock.json'],
  ...readdirSync(root).filter((file) => /^vite\..*\.ts$/.test(file)),
];

const filesIn = (path) => {
  const facts = statSync(path, { throwIfNoEntry: false });
  if (!facts?.isDirectory()) return facts ? [`${path}:${facts.mtimeMs}:${facts.size}`] : [];
  return readdirSync(path).flatMap((name) =>
    /\.test\.tsx?$|\.tsbuildinfo$/.test(name) ? [] : filesIn(join(path, name)),
  );
};

const isRunning = (processId) => {
  try {
    process.kill(processId, 0);
    return true;
  } catch (error) {
    return error.code === 'EPERM';
  }
};

const dist = join(root, 'dist');
const BUILDING = '.dist-';

/** Each start builds in a folder of its own, and the first to be done puts the pages in their place. */
const ensurePages = () => {
  const sources = pageSources.flatMap((path) => filesIn(join(root, path)));
  const pages = createHash('sha256').update(sources.join('\n')).digest('hex');
  const areBuilt = () => {
    const mark = join(dist, '.built-from');
    return existsSync(mark) && readFileSync(mark, 'utf8') === pages;
  };
  if (areBuilt()) return;
  console.log('Building the pages …');
  for (const name of readdirSync(root)) {
    // Of a start that was ended in the middle.
    if (name.startsWith(BUILDING) && !isRunning(Number.parseInt(name.slice(BUILDING.length), 10))) {
      rmSync(join(root, name), { recursive: true, force: true });
    }
  }
  const built = join(root, `${BUILDING}${process.pid}`);
  const before = `${built}-before`;
  run(node, [join(root, 'scripts', 'build-pages.ts'), built]);
  writeFileSync(join(built, '.built-from'), pages);
  for (let tries = 1; !areBuilt(); tries += 1) {
    try {
      if (existsSync(dist)) renameSync(dist, before);
      renameSync(built, dist);
    } catch (error) {
      // Another start may be at it in this very moment.
      if (tries === 10) throw error;
    }
  }
  for (const left of [built, before]) rmSync(left, { recursive: true, force: true });
};

/** Half of a room holds an iPhone, so the tests try its engine too. Where it cannot be installed they go without. */
export const offerWebKit = () => {
  const folders = (process.env.PATH ?? '').split(delimiter);
  const isHere = () =>
    ['WebKitWebDriver', 'Xvfb'].every((program) => folders.some((folder) => existsSync(join(folder, program))));
  if (isHere()) return;
  if (canInstall) {
    console.log('Installing WebKit for the test of iPhones …');
    const install = ['install', '-y', '-qq', '--no-install-recommends', 'webkit2gtk-driver', 'xvfb'];
    for (const step of [['update', '-qq'], install]) spawnSync('apt-get', step, { stdio: 'inherit' });
  }
  if (!isHere()) {
    console.warn(
      'The test of iPhones is SKIPPED: it needs the programs of webkit2gtk-driver and xvfb, as Debian has them.',
    );
  }
};

export const setUp = () => {
  ensurePackages();
  ensureBrowser();
  ensurePages();
};
