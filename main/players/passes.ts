/** What the host does with Player Passes. Removing one hides it; what the player did stays the venue's record. */
import type { Failed } from '../../lib/common/answers.ts';
import { errorMessage } from '../../lib/common/error-message.ts';
import type {
  ListedPass,
  PassChanged,
  PassCreated,
  PassDetail,
  PassFields,
  PlayerPass,
} from '../../lib/common/players/pass.ts';
import { normaliseDisplayName, normaliseEmail } from '../../lib/players/claimant.ts';
import { playerIdentityEnabled } from '../account/index.ts';
import { row, rows } from '../database/index.ts';
import { changePass, createPass, passFieldsError, recordConsent } from '../participation/index.ts';

/**
 * Shared with the mailing list export, so that it refuses in the same words.
 */
export const SWITCHED_OFF: Failed = { success: false, error: 'Player Pass is turned off' };
const GONE: Failed = { success: false, error: 'That Pass no longer exists' };

/**
 * Games and wins are each summed up per Pass before they are joined. Joining both tables directly
 * would pair every game with every win: 2 games and 3 wins would make 6 rows and inflate both
 * counts. `includeDeleted` is bound as 1 or 0, and 1 makes the WHERE true for removed Passes too.
 */
export const listPasses = ({ includeDeleted = false } = {}): ListedPass[] =>
  playerIdentityEnabled()
    ? rows<ListedPass>(
        `SELECT pass.*, ifnull(part.games, 0) AS games_played, ifnull(part.cards, 0) AS cards_played,
           ifnull(won.wins, 0) AS wins, part.last_seen
         FROM player_passes AS pass
         LEFT JOIN (
           SELECT pass_id, count(*) AS games, sum(cards_played) AS cards, max(datetime) AS last_seen
           FROM attendance WHERE voided_at IS NULL GROUP BY pass_id
         ) AS part ON part.pass_id = pass.id
         LEFT JOIN (
           SELECT pass_id, count(*) AS wins FROM wins WHERE voided_at IS NULL GROUP BY pass_id
         ) AS won ON won.pass_id = pass.id
         WHERE pass.deleted_at IS NULL OR ?
         ORDER BY pass.display_name COLLATE NOCASE`,
        Number(includeDeleted),
      )
    : [];

/**
 * Used for both attendance and wins, so it may name only columns that both tables have, and it
 * takes the Pass id as its one value.
 */
const LATEST = 'WHERE pass_id = ? AND voided_at IS NULL ORDER BY datetime DESC LIMIT 100';

export const passDetail = (id: string): PassDetail | null => {
  // `deleted_at` is not looked at, so a removed Pass can still be opened. Switched off and not
  // found both end in null.
  const pass = playerIdentityEnabled() && row<PlayerPass>('SELECT * FROM player_passes WHERE id = ?', id);
  if (!pass) return null;
  return {
    ...pass,
    devices: rows('SELECT * FROM player_pass_devices WHERE pass_id = ? ORDER BY last_seen_at DESC', id),
    attendance: rows(`SELECT * FROM attendance ${LATEST}`, id),
    wins: rows(`SELECT * FROM wins ${LATEST}`, id),
    consents: rows('SELECT * FROM player_consents WHERE pass_id = ?', id),
  };
};

/** Does the work while Player Passes are on, and answers a failure in words for the host. */
const orFailed = <Answer>(action: string, work: () => Answer): Answer | Failed => {
  // `work` has to be synchronous: the rejection of a promise it returned would get past this
  // catch. Refusals that are expected are returned by `work`, while a throw is logged and turned
  // into the error's message.
  if (!playerIdentityEnabled()) return SWITCHED_OFF;
  try {
    return work();
  } catch (error) {
    console.error(`${action} player pass error:`, errorMessage(error));
    return { success: false, error: errorMessage(error) };
  }
};

export const addPass = ({ displayName, email }: PassFields): PassCreated =>
  orFailed('Add', () => createPass({ displayName, email }));

export const updatePass = ({ id, ...fields }: PassFields & { id: string }): PassChanged =>
  orFailed('Update', () => {
    if (!row('SELECT 1 FROM player_passes WHERE id = ?', id)) return GONE;
    const display_name = normaliseDisplayName(fields.displayName);
    // Cleaned before it is checked, looked up and stored, so that all three steps see the same
    // form of the address.
    const email = normaliseEmail(fields.email);
    const error = passFieldsError(display_name, email);
    if (error) return { success: false, error };
    // Leaving out its own id lets a Pass keep its address. Removed Passes are compared too, so
    // restoring one does not bring back an address that this update gave away.
    if (row('SELECT 1 FROM player_passes WHERE email = ? AND id <> ?', email, id)) {
      return { success: false, error: 'Another Pass already uses that email address' };
    }
    // The host has just given an address, so the mark that it was redacted has to go, or the
    // mailing list would keep leaving this player out.
    changePass(id, { display_name, email, email_redacted: 0 });
    return { success: true };
  });

export const removePass = (id: string): PassChanged =>
  orFailed('Remove', () => {
    // Without this check a second removal would overwrite the time of the first. It is answered as
    // gone instead.
    const isLive = !!row('SELECT 1 FROM player_passes WHERE id = ? AND deleted_at IS NULL', id);
    return isLive && changePass(id, { deleted_at: new Date().toISOString() }) ? { success: true } : GONE;
  });

export const restorePass = (id: string): PassChanged =>
  orFailed('Restore', () => (changePass(id, { deleted_at: null }) ? { success: true } : GONE));

export const setConsent = ({ passId, granted }: { passId: string; granted: boolean }): PassChanged =>
  orFailed('Set consent of', () => {
    recordConsent(passId, granted);
    return { success: true };
  });
