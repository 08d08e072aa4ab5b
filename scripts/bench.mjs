// Every figure of `bench/`, one after another: each file prints a ratio against a yardstick measured in the same run.
import { spawnSync } from 'node:child_process';
import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { node, root, setUp } from './setup.mjs';

setUp();

const wanted = process.argv.slice(2);
const files = readdirSync(join(root, 'bench'))
  .filter((file) => file.endsWith('.ts') && (wanted.length === 0 || wanted.includes(file.slice(0, -3))))
  .sort();

const missed = files.filter(
  (file) => spawnSync(node, [join(root, 'bench', file)], { cwd: root, stdio: 'inherit' }).status !== 0,
);
if (missed.length) console.error(`Over the limit: ${missed.join(', ')}`);
process.exit(missed.length ? 1 : 0);
