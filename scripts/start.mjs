// Sets up what is missing, then runs the application with the Node it brings along.
import { spawn } from 'node:child_process';
import { join } from 'node:path';
import { node, root, setUp } from './setup.mjs';

setUp();

const application = spawn(node, [join(root, 'scripts', 'run.ts'), ...process.argv.slice(2)], {
  stdio: 'inherit',
  // Node keeps what it made of the sources, which halves the time to load them.
  env: { ...process.env, NODE_COMPILE_CACHE: join(root, 'node_modules', '.cache', 'node') },
});
// The terminal tells both of Ctrl+C; the application closes its windows first and then ends this process with it.
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, () => application.kill(signal));
application.on('exit', (code) => process.exit(code ?? 1));
