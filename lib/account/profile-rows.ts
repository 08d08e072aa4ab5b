import type { Profile, ProfileNames, ServerNames, ServerProfile } from '../common/account/profile.ts';
import { isPlaceholderName } from '../common/players/business-name.ts';

/** The server's field for each name that the host can edit here. */
const SERVER_FIELDS = { businessName: 'businessname', firstName: 'firstname', lastName: 'lastname' } as const;

export type EditedName = keyof typeof SERVER_FIELDS;

export const isEditedName = (column: string): column is EditedName => Object.hasOwn(SERVER_FIELDS, column);

/** The local row of an account, as the server has it. */
export const localProfile = (server: ServerProfile): Profile => ({
  id: server.id,
  businessName: server.businessname,
  email: server.email ?? null,
  firstName: server.firstname ?? null,
  lastName: server.lastname ?? null,
  deviceId: server.device_id ?? null,
  organisation_id: server.organisation_id ?? null,
});

export const isSameAddress = (one: string | null | undefined, other: string | null | undefined): boolean =>
  !!one && one.trim().toLowerCase() === other?.trim().toLowerCase();

/**
 * Of the names that the host edited here, those that the server lacks: it has them neither on the profile nor among `sent`,
 * which it may have tidied up since. Another account's row has none to give.
 */
export const missingNames = (
  local: Profile | undefined,
  edited: readonly EditedName[],
  server: ServerProfile,
  sent: ServerNames,
): Partial<ProfileNames> => {
  // Until its profile was read once, an account is known here by its address alone.
  if (!local || (local.id !== server.id && !isSameAddress(local.email, server.email))) return {};
  const missing = edited.filter((column) => {
    const name = local[column] ?? null;
    if (column === 'businessName' && isPlaceholderName(name)) return false;
    const field = SERVER_FIELDS[column];
    return name !== (server[field] ?? null) && name !== sent[field];
  });
  return Object.fromEntries(missing.map((column) => [column, local[column]]));
};

export const serverNames = (names: Partial<ProfileNames>): ServerNames =>
  Object.fromEntries(Object.entries(names).map(([column, name]) => [SERVER_FIELDS[column as EditedName], name]));
