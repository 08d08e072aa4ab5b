import { normalisePlayerCode } from '../../lib/players/player-code.ts';
import { row } from '../database/index.ts';

/** The Player Pass that a phone names, or null. */
export const passWithCode = (typed: unknown): string | null => {
  const code = normalisePlayerCode(typed);
  if (!code) return null;
  return row<{ id: string }>('SELECT id FROM player_passes WHERE code = ? AND deleted_at IS NULL', code)?.id ?? null;
};
