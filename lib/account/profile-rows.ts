import type { Profile, ProfileNames, ServerNames, ServerProfile } from '../common/account/profile.ts';
import { isPlaceholderName } from '../common/players/business-name.ts';

/** The server's field for each name that the host can edit here. */
const SERVER_FIELDS = { businessName: 'businessname', firstName: 'firstname', lastName: 'lastname' } as const;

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

/** The names that were edited here and are not on the server yet. Another account's row has none to give. */
export const localEdits = (local: Profile | undefined, server: ServerProfile): ServerNames => {
  if (local?.id !== server.id) return {};
  const names = Object.entries(SERVER_FIELDS) as [keyof ProfileNames, keyof ServerNames][];
  const edited = names.filter(
    ([column, field]) =>
      (local[column] ?? null) !== (server[field] ?? null) &&
      !(column === 'businessName' && isPlaceholderName(local.businessName)),
  );
  return Object.fromEntries(edited.map(([column, field]) => [field, local[column]]));
};

/** The server's row with the host's own words where the server refused them. */
export const withRefusedNames = (fresh: Profile, local: Profile | undefined, refused: object): Profile => {
  const kept = Object.keys(SERVER_FIELDS).filter((column) => SERVER_FIELDS[column as keyof ProfileNames] in refused);
  return { ...fresh, ...Object.fromEntries(kept.map((column) => [column, local?.[column as keyof ProfileNames]])) };
};
