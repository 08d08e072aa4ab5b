/**
 * Notes the first time that the signed-in account did something. It stands on the paths of imports, joins and playback, so
 * it costs one insert and never fails its caller.
 */
import { isMilestone } from '../../lib/account/milestones.ts';
import { errorMessage } from '../../lib/common/error-message.ts';
import { row, run } from '../database/index.ts';
import { scheduleMilestoneSend } from './milestones-report.ts';

/** The signed-in account's id; empty when nobody is, since the profile may then be that of the last one. */
const signedInAccount = (): string =>
  row<{ id: string }>(`SELECT id FROM profiles WHERE EXISTS (SELECT 1 FROM auth_tokens WHERE authToken <> '') LIMIT 1`)
    ?.id ?? '';

export const noteMilestone = (name: string, detail: object | null = null, { send = true } = {}) => {
  try {
    if (!isMilestone(name)) return;
    const added = run(
      'INSERT OR IGNORE INTO usage_milestones (name, owner, at, detail) VALUES (?, ?, ?, ?)',
      name,
      signedInAccount(),
      new Date().toISOString(),
      detail && JSON.stringify(detail),
    );
    if (added && send) scheduleMilestoneSend();
  } catch (error) {
    console.error(`Milestone ${name} not recorded:`, errorMessage(error));
  }
};
