// Runs the sandbox by itself: node sandbox/index.ts [--data FOLDER] [--port NUMBER] [--relay-port NUMBER]. It ends when its input closes.
import { parseArgs } from 'node:util';
import { startSandbox } from './server.ts';
import { offerTrialAccount } from './trial.ts';

const { values } = parseArgs({
  options: { data: { type: 'string' }, port: { type: 'string' }, 'relay-port': { type: 'string' } },
});
const sandbox = await startSandbox({
  folder: values.data,
  port: Number(values.port ?? 0),
  relay: { port: Number(values['relay-port'] ?? 0) },
  log: console.log,
});
console.log(`listening on ${sandbox.url}`);
console.log(`game relay on ${(await sandbox.relay()).url}`);
offerTrialAccount(sandbox);
process.stdin.resume().once('close', () => process.exit());
