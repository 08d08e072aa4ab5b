/** Player Passes: how they come into being, change, go and come back. Nothing of a Pass is ever erased. */
import { randomUUID } from 'node:crypto';
import type { PassCreated, PassSource, PlayerPass } from '../../lib/common/players/pass.ts';
import { isValidEmail, normaliseDisplayName, normaliseEmail } from '../../lib/players/claimant.ts';
import { generatePlayerCode, normalisePlayerCode } from '../../lib/players/player-code.ts';
import { currentOrgId, playerIdentityEnabled } from '../account/index.ts';
import { insertRow, inTransaction, row, rows, run, updateRow } from '../database/index.ts';
import { announce } from '../events.ts';
import { queueSync, quietly } from '../sync/index.ts';

/** Queues a Pass as it is stored now. */
const queuePass = (passId: string) =>
  quietly(() =>
    queueSync('passes', passId, row<PlayerPass>('SELECT * FROM player_passes WHERE id = ?', passId) ?? null),
  );

const passWritten = (passId: string) => {
  queuePass(passId);
  announce('participation-changed', passId);
};

/** The live Pass that a phone names, or null. */
export const passWithCode = (typed: unknown): PlayerPass | null => {
  const code = normalisePlayerCode(typed);
  return (code && row<PlayerPass>('SELECT * FROM player_passes WHERE code = ? AND deleted_at IS NULL', code)) || null;
};

/** A code that no Pass has ever had, removed ones included. */
const mintPlayerCode = (): string =>
  generatePlayerCode(new Set(rows<{ code: string }>('SELECT code FROM player_passes').map(({ code }) => code)));

/** Notes that a Pass was seen on a phone. A hint: phones are shared, cleared and replaced. */
export const touchPassDevice = (passId: string | null, deviceId: string | null | undefined) => {
  if (!passId || !deviceId || !playerIdentityEnabled()) return;
  const now = new Date().toISOString();
  run(
    `INSERT INTO player_pass_devices (pass_id, device_id, first_seen_at, last_seen_at) VALUES (?, ?, ?, ?)
     ON CONFLICT (pass_id, device_id) DO UPDATE SET last_seen_at = excluded.last_seen_at`,
    passId,
    deviceId,
    now,
    now,
  );
};

/** Whether a Pass was seen on this phone. */
export const passSeenOn = (passId: string, deviceId: string | null): boolean =>
  !!row('SELECT 1 FROM player_pass_devices WHERE pass_id = ? AND device_id = ?', passId, deviceId);

/** A request that waited for the account server may come back after the host has turned Passes off. */
const requirePasses = () => {
  if (!playerIdentityEnabled()) throw new Error('Player Pass is turned off');
};

const insertPass = (pass: Pick<PlayerPass, 'code' | 'display_name' | 'email' | 'email_redacted'>): string => {
  requirePasses();
  const id = randomUUID();
  const now = new Date().toISOString();
  insertRow('player_passes', { id, ...pass, org_id: currentOrgId(), created_at: now, updated_at: now });
  return id;
};

/** Changes a Pass, and tells whether there is one. */
export const changePass = inTransaction(
  (
    passId: string,
    changes: Partial<Pick<PlayerPass, 'display_name' | 'email' | 'email_redacted' | 'deleted_at'>>,
  ): boolean => {
    requirePasses();
    const found = updateRow('player_passes', passId, { ...changes, updated_at: new Date().toISOString() });
    if (found) passWritten(passId);
    return found;
  },
);

/** Why a Pass cannot be called this and have this address, or null. */
export const passFieldsError = (displayName: string, email: string): string | null => {
  if (!displayName) return 'A display name is required';
  return isValidEmail(email) ? null : 'A valid email address is required';
};

/** Makes a Pass. An address means one person: that of a removed Pass brings it back. */
export const createPass = inTransaction(
  (given: { displayName: unknown; email: unknown; deviceId?: string | null; source?: PassSource }): PassCreated => {
    const { deviceId, source = 'host' } = given;
    const display_name = normaliseDisplayName(given.displayName);
    const email = normaliseEmail(given.email);
    const error = passFieldsError(display_name, email);
    if (error) return { success: false, error };

    const holder = row<PlayerPass>('SELECT * FROM player_passes WHERE email = ?', email);
    if (holder?.deleted_at) {
      changePass(holder.id, { display_name, deleted_at: null });
      return { success: true, passId: holder.id, restored: true };
    }
    if (holder) return { success: false, error: 'That email address already has a Pass', passId: holder.id };

    const code = mintPlayerCode();
    const passId = insertPass({ code, display_name, email, email_redacted: 0 });
    touchPassDevice(passId, deviceId);
    passWritten(passId);
    return { success: true, passId, code, source };
  },
);

/**
 * The Pass for a code that the account server vouches for: found, brought back or made. The player edits their name there, so
 * it follows; their address stays there.
 */
export const adoptServerPass = inTransaction(
  (given: { code: string; displayName: unknown; deviceId?: string | null }) => {
    const { code, deviceId } = given;
    const name = normaliseDisplayName(given.displayName);
    const known = row<PlayerPass>('SELECT * FROM player_passes WHERE code = ?', code);
    const displayName = name || known?.display_name || 'Player';
    const passId = known?.id ?? insertPass({ code, display_name: displayName, email: null, email_redacted: 1 });
    touchPassDevice(passId, deviceId);
    if (known && (known.deleted_at || known.display_name !== displayName)) {
      changePass(passId, { display_name: displayName, deleted_at: null });
    } else {
      passWritten(passId);
    }
    return { passId, code, displayName, created: !known };
  },
);
