// Makes a release for hosts: npm run package -- --version 8.9.0 --out FOLDER
import { spawnSync } from 'node:child_process';
import { join } from 'node:path';
import { node, root, setUp } from './setup.mjs';

setUp();

const make = [join(root, 'scripts', 'package.ts'), ...process.argv.slice(2)];
process.exit(spawnSync(node, make, { cwd: root, stdio: 'inherit' }).status ?? 1);
