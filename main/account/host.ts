/** What player records ask about the host. Read from the database at every call, so that a change counts at once. */
import { isPlaceholderName } from '../../lib/common/players/business-name.ts';
import { row } from '../database/index.ts';

/** Whether the host keeps player records at all. Asked before every write of one. */
export const playerIdentityEnabled = (): boolean =>
  !!row<{ enabled: number }>('SELECT player_identity_enabled AS enabled FROM general_settings LIMIT 1')?.enabled;

/** The organisation that a new record belongs to; none for a host on their own. */
export const currentOrgId = (): string | null =>
  row<{ organisation_id: string | null }>('SELECT organisation_id FROM profiles LIMIT 1')?.organisation_id || null;

/** The business that players are asked to hear from; none while it has no name, and then nobody is asked. */
export const consentBusinessName = (): string | null => {
  const name = row<{ businessName: string }>('SELECT businessName FROM profiles LIMIT 1')?.businessName;
  return name === undefined || isPlaceholderName(name) ? null : name;
};
