/** Tells the account server of milestones, in the background and in silence. */
import { batchToSend, type MilestoneRow } from '../../lib/account/milestones.ts';
import { errorMessage } from '../../lib/common/error-message.ts';
import { row, rows, run } from '../database/index.ts';

/** What a report needs of the host's sign-in. */
export interface ReportingAccount {
  serverUrl: string;
  /** An access token that the server will take; null when nobody is signed in. */
  freshToken(): Promise<string | null>;
}

let account: ReportingAccount | undefined;

/** Names the server and the sign-in that reports go out with; before that, none do. */
export const reportMilestonesAs = (reporting: ReportingAccount) => {
  account = reporting;
};

let milestoneSendTimer: NodeJS.Timeout | undefined;
let milestoneSending = false;
let milestoneSendAgain = false;
let milestonesReportedThisLaunch = false;

/** A burst of milestones makes one report. */
export const scheduleMilestoneSend = (delayMs = 5000) => {
  clearTimeout(milestoneSendTimer);
  milestoneSendTimer = setTimeout(sendMilestones, delayMs).unref();
};

const report = async () => {
  const profile = row<{ id: string }>('SELECT id FROM profiles LIMIT 1');
  if (!profile || !account) return;
  const milestones = batchToSend(rows<MilestoneRow>('SELECT * FROM usage_milestones'), profile.id);
  // The first report of a run goes even when it is empty: the account is in use.
  if (milestones.length === 0 && milestonesReportedThisLaunch) return;
  const token = await account.freshToken();
  if (!token) return;

  // The token goes out directly: a refusal here must never end the host's sign-in.
  const answer = await fetch(`${account.serverUrl}/milestones`, {
    method: 'POST',
    headers: { Authorization: `Bearer ${token}`, 'Content-Type': 'application/json' },
    body: JSON.stringify({ milestones }),
  });
  await answer.body?.cancel();
  if (!answer.ok) {
    console.warn(`Milestones not sent (${answer.status}); will try again after the next sync.`);
    return;
  }
  milestonesReportedThisLaunch = true;
  run(
    `UPDATE usage_milestones SET sent_at = ?
     WHERE sent_at IS NULL AND owner IN ('', ?) AND name IN (SELECT value FROM json_each(?))`,
    new Date().toISOString(),
    profile.id,
    JSON.stringify(milestones.map(({ name }) => name)),
  );
};

export const sendMilestones = async (): Promise<void> => {
  if (milestoneSending) {
    milestoneSendAgain = true;
    return;
  }
  milestoneSending = true;
  try {
    await report();
  } catch (error) {
    console.warn('Milestones not sent:', errorMessage(error));
  } finally {
    milestoneSending = false;
    if (milestoneSendAgain) {
      milestoneSendAgain = false;
      scheduleMilestoneSend();
    }
  }
};
