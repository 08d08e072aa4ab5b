// Runs the sandbox by itself: node sandbox/index.ts --data FOLDER [--port NUMBER]. It ends when its input closes.
import { randomBytes } from 'node:crypto';
import { parseArgs } from 'node:util';
import { TRIAL_ORGANISATION } from './profiles.ts';
import { type Sandbox, startSandbox } from './server.ts';

const TRIAL_ADDRESS = 'host@tavelo.example';

/** Once, an account to look around with. */
const offerTrialAccount = ({ accounts }: Sandbox) => {
  if (accounts.find(TRIAL_ADDRESS)) return;
  const account = accounts.add({
    email: TRIAL_ADDRESS,
    businessname: 'Harbour Street Bingo',
    firstname: 'Robin',
    lastname: 'Vale',
    organisation_id: TRIAL_ORGANISATION.id,
  });
  const password = randomBytes(6).toString('hex');
  accounts.setPassword(account, password);
  console.log(`An account for trying: ${TRIAL_ADDRESS}, password ${password} (shown this once)`);
};

const { values } = parseArgs({ options: { data: { type: 'string' }, port: { type: 'string' } } });
const sandbox = await startSandbox({ folder: values.data, port: Number(values.port ?? 0), log: console.log });
console.log(`listening on ${sandbox.url}`);
offerTrialAccount(sandbox);
process.stdin.resume().once('close', () => process.exit());
