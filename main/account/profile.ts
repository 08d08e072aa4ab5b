import { randomUUID } from 'node:crypto';
import {
  type EditedName,
  isEditedName,
  isSameAddress,
  localProfile,
  missingNames,
} from '../../lib/account/profile-rows.ts';
import type {
  Profile,
  ProfileChange,
  ProfileNames,
  ProfileSaved,
  ServerNames,
  ServerProfile,
} from '../../lib/common/account/profile.ts';
import { errorMessage } from '../../lib/common/error-message.ts';
import { NEW_BUSINESS_NAME } from '../../lib/common/players/business-name.ts';
import { insertRow, row, rows, run, transaction, updateRow } from '../database/index.ts';
import { handle } from '../shell/index.ts';

const storedProfile = () => row<Profile>('SELECT * FROM profiles LIMIT 1');

/** Puts this account in the place of whatever profile there was; of its names, the server has yet to hear these. */
const replaceProfile = (profile: Profile, edited: readonly string[] = []) =>
  transaction(() => {
    for (const table of ['profiles', 'profile_edits']) run(`DELETE FROM ${table}`);
    insertRow('profiles', { ...profile });
    for (const name of edited) insertRow('profile_edits', { name });
  });

/** What the host edited here and the server lacks, with what was `sent` just now taken into account. */
export const namesToSend = (server: ServerProfile, sent: ServerNames): Partial<ProfileNames> => {
  const edited = rows<{ name: EditedName }>('SELECT name FROM profile_edits').map(({ name }) => name);
  return missingNames(storedProfile(), edited, server, sent);
};

/** Brings the local profile in step with the server's, but for names that the server does not have from here yet. */
export const takeServerProfile = (server: ServerProfile, sent: ServerNames): Profile =>
  transaction(() => {
    const own = namesToSend(server, sent);
    const profile = { ...localProfile(server), ...own };
    replaceProfile(profile, Object.keys(own));
    return profile;
  });

/** Whoever signs in may be another host than the last one, whose names must not stand for them until their own are read. */
export const expectProfileOf = (email: string) => {
  try {
    const last = storedProfile();
    if (!last || isSameAddress(last.email, email)) return;
    const unknown = { businessName: NEW_BUSINESS_NAME, firstName: null, lastName: null, organisation_id: null };
    replaceProfile({ ...last, ...unknown, id: randomUUID(), email: email.trim() });
  } catch (error) {
    // Signing in works on a full disk as well.
    console.error("The last host's profile is still there:", errorMessage(error));
  }
};

const EDITABLE = ['businessName', 'email', 'firstName', 'lastName'] as const;

/** Writes a change, and notes what of it the server has to hear. Answers whether there is such a profile. */
const changeProfile = (change: ProfileChange, columns: readonly (typeof EDITABLE)[number][]): boolean =>
  transaction(() => {
    const before = row<Profile>('SELECT * FROM profiles WHERE id = ?', change.id);
    if (!before) return false;
    const changed = columns.filter((column) => change[column] !== before[column]);
    // Only a sign-up changes the address: the names that come with it are those of the new account, and must not reach the one
    // that was signed in before. Until its first sign-in the new account has no id here.
    const id = changed.includes('email') ? randomUUID() : before.id;
    updateRow('profiles', before.id, { id, ...Object.fromEntries(changed.map((column) => [column, change[column]])) });
    for (const name of changed.filter(isEditedName)) run('INSERT OR IGNORE INTO profile_edits (name) VALUES (?)', name);
    return true;
  });

const updateProfile = (change: ProfileChange): ProfileSaved => {
  try {
    if (!change.id) throw new Error('Missing profile ID');
    const columns = EDITABLE.filter((column) => change[column] !== undefined);
    if (columns.length === 0) throw new Error('No fields to update');
    if (!changeProfile(change, columns)) throw new Error('Profile not found');
    return { success: true };
  } catch (error) {
    console.error('Update profile error:', errorMessage(error));
    return { error: errorMessage(error) };
  }
};

export const registerProfile = () => {
  handle('get-profile', () => storedProfile() ?? null);
  handle('update-profile', (_caller, change) => updateProfile(change));
  handle('create-profile', (_caller, profile) => {
    const id = randomUUID();
    const { businessName, email, firstName, lastName } = profile;
    insertRow('profiles', { id, businessName, email, firstName, lastName });
    return { ...profile, id };
  });
};
