// Everything that must hold before a change lands: format and lint, types with the import rules, the user guide, then the
// tests. With names of test files, only those.
import { spawnSync } from 'node:child_process';
import { chmodSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { node, offerWebKit, root, setUp } from './setup.mjs';

setUp();
offerWebKit();

// Each test file is a process of its own: Node keeps what it made of the sources, as for the application itself.
process.env.NODE_COMPILE_CACHE = join(root, 'node_modules', '.cache', 'node');

// A browser that was killed on purpose, or a run cut short, leaves files: they go with the run's own folder.
const temporary = mkdtempSync(join(tmpdir(), 'tavelo-bingo-tests-'));
// Some of it is tried as another user.
chmodSync(temporary, 0o711);
process.env.TMPDIR = temporary;
process.on('exit', () => rmSync(temporary, { recursive: true, force: true, maxRetries: 10, retryDelay: 50 }));

const named = process.argv.slice(2);
const everything = [
  [join(root, 'node_modules', '@biomejs', 'biome', 'bin', 'biome'), 'ci', '--error-on-warnings', '.'],
  [join(root, 'scripts', 'types.mjs')],
  [join(root, 'scripts', 'guide', 'index.ts')],
  ['--test', '{main,lib,src,public,game-broadcast,sandbox,scripts,test}/**/*.test.ts'],
];

for (const step of named.length ? [['--test', ...named]] : everything) {
  const { status } = spawnSync(node, step, { cwd: root, stdio: 'inherit' });
  if (status !== 0) process.exit(status ?? 1);
}
