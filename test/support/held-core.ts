/** Loaded into a running core from outside: tells at each signal how long a request had to wait at most since the last one. */
import { monitorEventLoopDelay } from 'node:perf_hooks';

const held = monitorEventLoopDelay({ resolution: 1 });
held.enable();
process.on('SIGUSR2', () => {
  console.log(`Held for ${held.max / 1e6} ms`);
  held.reset();
});
