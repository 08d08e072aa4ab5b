import { randomUUID } from 'node:crypto';
import type { Profile, ProfileChange, ProfileSaved } from '../../lib/common/account/profile.ts';
import { errorMessage } from '../../lib/common/error-message.ts';
import { insertRow, row, run, transaction, updateRow } from '../database/index.ts';
import { handle } from '../shell/index.ts';

export const storedProfile = () => row<Profile>('SELECT * FROM profiles LIMIT 1');

/** Puts this account in the place of whatever profile there was. */
export const replaceProfile = (profile: Profile) =>
  transaction(() => {
    run('DELETE FROM profiles');
    insertRow('profiles', { ...profile });
  });

const EDITABLE = ['businessName', 'email', 'firstName', 'lastName'] as const;

/**
 * Only a sign-up changes the address: the names that come with it are those of the new account, and must not reach the one
 * that was signed in before. Until its first sign-in the new account has no id here.
 */
const namesAnotherAccount = ({ id, email }: ProfileChange) =>
  email !== undefined && row('SELECT 1 FROM profiles WHERE id = ? AND email IS NOT ?', id, email);

const updateProfile = (change: ProfileChange): ProfileSaved => {
  try {
    if (!change.id) throw new Error('Missing profile ID');
    const columns = EDITABLE.filter((column) => change[column] !== undefined);
    if (columns.length === 0) throw new Error('No fields to update');
    const names = Object.fromEntries(columns.map((column) => [column, change[column]]));
    const id = namesAnotherAccount(change) ? { id: randomUUID() } : {};
    if (!updateRow('profiles', change.id, { ...names, ...id })) throw new Error('Profile not found');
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
