import type { Added, BadgeArt, BadgeEntry, Changed } from '../competitions/answers.ts';
import type { BadgeInput } from '../competitions/badge.ts';
import { as, request } from './define.ts';

/** Badge art, badges and awarding them. */
export const badges = {
  art: request('get-badge-art', as<() => BadgeArt>()),
  list: request('get-badges', as<() => BadgeEntry[]>()),
  add: request('add-badge', as<(badge: BadgeInput) => Added>()),
  update: request('update-badge', as<(badge: BadgeInput & { id: string }) => Changed>()),
  delete: request('delete-badge', as<(id: string) => Changed>()),
  /** Gives every milestone to those who have reached it by now; none of them is told. */
  award: request('award-badges', as<() => { awarded: number }>()),
};
