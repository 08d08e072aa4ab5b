// Holds the user guide against the application. It needs the packages, and nothing built: `npm run guide -- 04-home`
// looks at one chapter.
import { spawnSync } from 'node:child_process';
import { join } from 'node:path';
import { ensurePackages, node, root } from './setup.mjs';

ensurePackages();

const { status } = spawnSync(node, [join(root, 'scripts', 'guide', 'index.ts'), ...process.argv.slice(2)], {
  stdio: 'inherit',
});
process.exit(status ?? 1);
