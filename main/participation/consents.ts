import { randomUUID } from 'node:crypto';
import { currentOrgId, playerIdentityEnabled } from '../account/index.ts';
import { inTransaction, row, run } from '../database/index.ts';
import { announce } from '../events.ts';
import { queueSync, quietly } from '../sync/index.ts';
import { type Participation, withPassCode } from './records.ts';

/** The business that a consent was given to. One on its own computer has no organisation. */
export const consentOrg = () => currentOrgId() ?? 'local';

/**
 * Notes whether a player agrees to hear from the business by e-mail. A withdrawal travels like a grant, so that it leaves
 * the mailing lists of the business's other computers too.
 */
export const recordConsent = inTransaction((passId: string, granted: boolean) => {
  if (!playerIdentityEnabled()) return;
  const now = new Date().toISOString();
  run(
    `INSERT INTO player_consents (id, pass_id, org_id, channel, granted_at, revoked_at) VALUES (?, ?, ?, 'email', ?, ?)
     ON CONFLICT (pass_id, org_id, channel)
     DO UPDATE SET granted_at = excluded.granted_at, revoked_at = excluded.revoked_at`,
    randomUUID(),
    passId,
    consentOrg(),
    granted ? now : null,
    granted ? null : now,
  );
  queueConsent(passId);
  announce('participation-changed', passId);
});

/** The server knows a consent by its Pass and takes the business from the host's session. */
const queueConsent = (passId: string) =>
  quietly(() => {
    const consent = row<Participation>(
      `SELECT * FROM player_consents WHERE pass_id = ? AND org_id = ? AND channel = 'email'`,
      passId,
      consentOrg(),
    );
    queueSync('consents', passId, withPassCode(consent));
  });
