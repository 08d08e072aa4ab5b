/** A player gets a Pass on their phone, or the one they have. */
import type { PassClaimed } from '../../lib/common/claims/answers.ts';
import type { PlayerPass } from '../../lib/common/players/pass.ts';
import { Refusal } from '../../lib/http/refusal.ts';
import { decidePassAction, normaliseEmail, type PassAction } from '../../lib/players/claimant.ts';
import { deviceIdOf } from '../../lib/players/device-id.ts';
import { normalisePlayerCode } from '../../lib/players/player-code.ts';
import { consentBusinessName } from '../account/index.ts';
import { row, transaction } from '../database/index.ts';
import {
  changePass,
  createPass,
  passSeenOn,
  passWithCode,
  recordConsent,
  touchPassDevice,
} from '../participation/index.ts';
import { attachPassToPhone } from '../phone-game/index.ts';
import { playersSite } from './address.ts';

const REFUSALS = {
  'email-required': [400, 'Please enter your email address.'],
  'email-invalid': [400, 'That email address does not look right.'],
  'name-required': [400, 'Please enter your name.'],
  'code-and-email-disagree': [409, 'That code belongs to a different email address. Ask the host to help.'],
  'code-belongs-to-another-email': [
    409,
    'That code is already registered to another email address. Ask the host to help.',
  ],
} as const;

const HELD = 'That email address already has a Player Pass. Sign in to see it, or ask the host to look you up.';

/**
 * Whether this phone is one on which the Pass was seen. On the relay that proves nothing: a phone sends the same id to every host
 * it plays with.
 */
const isPhoneOf = (pass: PlayerPass, deviceId: string | null): boolean =>
  !playersSite()?.onRelay && passSeenOn(pass.id, deviceId);

/** Writes what was decided, and gives the id of the player's Pass. */
const store = (decision: Extract<PassAction, { action: 'link' | 'create' }>): string => {
  const { displayName, email, deviceId } = decision;
  if (decision.action === 'link') {
    const filled = decision.fillsRedactedEmail && { email, email_redacted: 0 };
    changePass(decision.passId, { display_name: displayName, ...filled });
    return decision.passId;
  }
  const created = createPass({ displayName, email, deviceId, source: 'claim' });
  if (!created.success) throw new Refusal(409, created.error);
  return created.passId;
};

/** An address alone proves nothing: whoever names somebody else's gets neither their Pass nor its code. */
export const claimPass = (body: Record<string, unknown>): PassClaimed => {
  const code = normalisePlayerCode(body.code);
  const email = normaliseEmail(body.email);
  const deviceId = deviceIdOf(body.deviceId);
  // A removed Pass keeps its address, and is there for its own player to bring back.
  const holder = row<PlayerPass>('SELECT * FROM player_passes WHERE email = ?', email);
  const decision = decidePassAction(
    { email, displayName: body.name, deviceId },
    { byEmail: holder?.deleted_at ? null : holder, byCode: passWithCode(code) },
  );
  if (decision.action !== 'link' && decision.action !== 'create') {
    const [status, message] = REFUSALS[decision.reason];
    throw new Refusal(status, message);
  }
  const isTheirs =
    decision.reason !== 'code-match' && (holder?.code === code || (holder && isPhoneOf(holder, deviceId)));
  if (holder && !isTheirs) throw new Refusal(409, HELD);

  return transaction(() => {
    const passId = store(decision);
    touchPassDevice(passId, deviceId);
    if (body.consent === true && consentBusinessName()) recordConsent(passId, true);
    attachPassToPhone(passId, deviceId);
    const pass = row<PlayerPass>('SELECT * FROM player_passes WHERE id = ?', passId) as PlayerPass;
    return { success: true, code: pass.code, displayName: pass.display_name };
  });
};
