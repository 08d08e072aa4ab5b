import type { Profile, ProfileChange, ProfileSaved, ProfileSynced, ServerNames } from '../account/profile.ts';
import { as, push, request } from './define.ts';

/** The host's profile, here and on the account server. */
export const profile = {
  get: request('get-profile', as<() => Profile | null>()),
  update: request('update-profile', as<(change: ProfileChange) => ProfileSaved>()),
  updateServer: request('update-server-profile', as<(change: { updates: ServerNames }) => { error?: string }>(), [
    'updates',
  ]),
  sync: request('sync-local-profile', as<() => ProfileSynced>()),
  onUpdateFooter: push('update-footer', as<(profile: Profile) => void>()),
};
