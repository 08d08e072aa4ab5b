import type {
  CustomPattern,
  CustomPatternDraft,
  CustomPatternEntry,
  CustomPatternFilter,
  CustomPatternSaved,
} from '../game/custom-patterns.ts';
import { as, request } from './define.ts';

/** Custom winning patterns. */
export const patterns = {
  /** By name. A number is a grid size. */
  list: request('get-custom-patterns', as<(filter?: CustomPatternFilter | number | null) => CustomPatternEntry[]>()),
  get: request('get-custom-pattern', as<(id: string) => CustomPattern | undefined>()),
  save: request('save-custom-pattern', as<(pattern: CustomPatternDraft) => CustomPatternSaved>()),
  delete: request('delete-custom-pattern', as<(id: string) => { success: true }>()),
};
