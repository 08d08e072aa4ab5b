/** Who somebody is that asks for a Player Pass. Only decides: the caller has looked up whom the answers name. */
import { seenName } from './seen-name.ts';

/** The form in which addresses are stored and compared. */
export const normaliseEmail = (value: unknown): string =>
  String(value ?? '')
    .trim()
    .toLowerCase();

const EMAIL = /^[^\s@]+@[^\s@]+\.[^\s@]{2,}$/;
const LONGEST_EMAIL = 254;

/** Tests the shape only: whether the address works shows when it is written to. */
export const isValidEmail = (value: unknown): boolean => {
  const email = normaliseEmail(value);
  return email.length <= LONGEST_EMAIL && EMAIL.test(email);
};

const LONGEST_NAME = 40;

/** A name as it is shown. Nobody is ever found by it: two regulars may share one. */
export const normaliseDisplayName = (value: unknown): string =>
  seenName(String(value ?? ''))
    // biome-ignore lint/suspicious/noControlCharactersInRegex: what a phone sends may hold them
    .replace(/[\u0000-\u001f\u007f]/g, ' ')
    .replace(/\s+/g, ' ')
    .trim()
    .slice(0, LONGEST_NAME)
    // Half of a character that the cut went through.
    .replace(/[\ud800-\udbff]$/, '');

export interface KnownPass {
  id: string;
  email: string | null;
  email_redacted: number;
}

export type PassAction =
  | { action: 'invalid'; reason: 'email-required' | 'email-invalid' | 'name-required' }
  | { action: 'conflict'; reason: 'code-and-email-disagree'; passIds: string[]; displayName: string }
  | {
      action: 'ambiguous';
      reason: 'code-belongs-to-another-email';
      passIds: string[];
      displayName: string;
      email: string;
    }
  | {
      action: 'link';
      reason: 'email-match' | 'code-match';
      passId: string;
      displayName: string;
      email: string;
      /** The Pass came without its address: this one becomes it. */
      fillsRedactedEmail: boolean;
      deviceId: string | null;
    }
  | {
      action: 'create';
      reason: 'new-player' | 'new-email-on-known-device';
      displayName: string;
      email: string;
      deviceId: string | null;
      /** For the host to compare: a phone may be shared, so it never decides. */
      seenOnDevice: string[];
    };

/** An address names one player, a code finds the one whose address was mistyped, and a device proves nothing. */
export const decidePassAction = (
  input: { email: unknown; displayName: unknown; deviceId?: string | null },
  found: { byEmail?: KnownPass | null; byCode?: KnownPass | null; byDevice?: readonly (KnownPass | null)[] },
): PassAction => {
  const email = normaliseEmail(input.email);
  const displayName = normaliseDisplayName(input.displayName);
  const deviceId = input.deviceId || null;
  if (!email) return { action: 'invalid', reason: 'email-required' };
  if (!isValidEmail(email)) return { action: 'invalid', reason: 'email-invalid' };
  if (!displayName) return { action: 'invalid', reason: 'name-required' };

  const { byEmail, byCode } = found;
  if (byEmail && byCode && byEmail.id !== byCode.id) {
    const passIds = [byCode.id, byEmail.id];
    return { action: 'conflict', reason: 'code-and-email-disagree', passIds, displayName };
  }
  const emailOfCode = normaliseEmail(byCode?.email);
  if (byCode && !byEmail && emailOfCode && emailOfCode !== email) {
    const reason = 'code-belongs-to-another-email';
    return { action: 'ambiguous', reason, passIds: [byCode.id], displayName, email };
  }
  const pass = byEmail ?? byCode;
  if (pass) {
    return {
      action: 'link',
      reason: byEmail ? 'email-match' : 'code-match',
      passId: pass.id,
      displayName,
      email,
      fillsRedactedEmail: !!pass.email_redacted && !normaliseEmail(pass.email),
      deviceId,
    };
  }
  const seenOnDevice = (found.byDevice ?? []).flatMap((seen) => seen?.id ?? []);
  const reason = seenOnDevice.length ? 'new-email-on-known-device' : 'new-player';
  return { action: 'create', reason, displayName, email, deviceId, seenOnDevice };
};
