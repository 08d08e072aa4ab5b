import { randomUUID } from 'node:crypto';
import type { Profile, ProfileChange, ProfileSaved } from '../../lib/common/account/profile.ts';
import { errorMessage } from '../../lib/common/error-message.ts';
import { row, run, type SQLInputValue, transaction } from '../database/index.ts';
import { handle } from '../shell/channels.ts';

export const storedProfile = () => row<Profile>('SELECT * FROM profiles LIMIT 1');

/** Puts this account in the place of whatever profile there was. */
export const replaceProfile = (profile: Profile) =>
  transaction(() => {
    run('DELETE FROM profiles');
    run(
      `INSERT INTO profiles (id, businessName, email, firstName, lastName, deviceId, organisation_id)
       VALUES (?, ?, ?, ?, ?, ?, ?)`,
      profile.id,
      profile.businessName,
      profile.email,
      profile.firstName,
      profile.lastName,
      profile.deviceId,
      profile.organisation_id,
    );
  });

const EDITABLE = ['businessName', 'email', 'firstName', 'lastName'] as const;

const updateProfile = (change: ProfileChange): ProfileSaved => {
  try {
    if (!change.id) throw new Error('Missing profile ID');
    const columns = EDITABLE.filter((column) => change[column] !== undefined);
    if (columns.length === 0) throw new Error('No fields to update');
    const changed = run(
      `UPDATE profiles SET ${columns.map((column) => `${column} = ?`)} WHERE id = ?`,
      ...columns.map((column) => change[column] as SQLInputValue),
      change.id,
    );
    if (changed === 0) throw new Error('Profile not found');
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
    run(
      'INSERT INTO profiles (id, businessName, email, firstName, lastName) VALUES (?, ?, ?, ?, ?)',
      id,
      profile.businessName ?? null,
      profile.email ?? null,
      profile.firstName ?? null,
      profile.lastName ?? null,
    );
    return { ...profile, id };
  });
};
