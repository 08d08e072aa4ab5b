/** Records as they travel to the account server: their row, and what it needs of other tables to make sense of it. */
import { row } from '../database/index.ts';
import { queueSync, quietly } from './outbox.ts';

type Row = Record<string, unknown>;

const codeOf = (passId: string) => row<{ code: string }>('SELECT code FROM player_passes WHERE id = ?', passId)?.code;

/**
 * Adds the code by which the server knows the player; ids differ from computer to computer. Null when there is no such Pass
 * any more: then nothing is queued.
 */
export const withPassCode = <Participation extends { pass_id: string | null }>(
  record: Participation | undefined,
): (Participation & { pass_code: string | null }) | null => {
  if (!record) return null;
  if (!record.pass_id) return { ...record, pass_code: null };
  const pass_code = codeOf(record.pass_id);
  return pass_code === undefined ? null : { ...record, pass_code };
};

export const queuePass = (passId: string) =>
  quietly(() => queueSync('passes', passId, row<Row>('SELECT * FROM player_passes WHERE id = ?', passId) ?? null));
