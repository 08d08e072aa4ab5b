// Everything that must hold before a change lands: format and lint, types with the import rules, the user guide, then the
// tests. With names of test files, only those.
import { spawnSync } from 'node:child_process';
import { join } from 'node:path';
import { node, offerWebKit, root, setUp } from './setup.mjs';

setUp();
offerWebKit();

// Each test file is a process of its own: Node keeps what it made of the sources, as for the application itself.
process.env.NODE_COMPILE_CACHE = join(root, 'node_modules', '.cache', 'node');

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
