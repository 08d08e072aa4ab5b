import type { OrganisationAnswer, OrganisationRenamed } from '../account/profile.ts';
import { as, request } from './define.ts';

/** The organisation and its name. */
export const organisation = {
  get: request('get-organisation', as<() => OrganisationAnswer>()),
  rename: request('rename-organisation', as<(change: { name: string }) => OrganisationRenamed>(), ['name']),
};
