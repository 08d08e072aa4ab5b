import { randomBytes } from 'node:crypto';
import { TRIAL_ORGANISATION } from './profiles.ts';
import type { Sandbox } from './server.ts';

const TRIAL_ADDRESS = 'host@tavelo.example';

/** An account to look around with, whose password is told when it is made and never again. */
export const offerTrialAccount = ({ accounts }: Sandbox) => {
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
