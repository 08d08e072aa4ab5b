/** How a record of a player leaves this room: on its way to the account server, and as news for the rooms above. */
import { row } from '../database/index.ts';
import { announce } from '../events.ts';
import { queueSync, quietly } from '../sync/index.ts';

/**
 * Adds the code by which the server knows the player; ids differ from computer to computer. Null when there is no such Pass
 * any more: then nothing is queued.
 */
export const withPassCode = <Participation extends { pass_id: string | null }>(
  record: Participation | undefined,
): (Participation & { pass_code: string | null }) | null => {
  if (!record) return null;
  if (!record.pass_id) return { ...record, pass_code: null };
  const pass = row<{ code: string }>('SELECT code FROM player_passes WHERE id = ?', record.pass_id);
  return pass ? { ...record, pass_code: pass.code } : null;
};

export interface Participation {
  id: string;
  pass_id: string | null;
}

/** Queues a part taken or a win as it is stored now. */
const queueParticipation = (table: 'attendance' | 'wins', id: string) =>
  quietly(() => queueSync(table, id, withPassCode(row<Participation>(`SELECT * FROM ${table} WHERE id = ?`, id))));

/**
 * To be called after every write of a part taken or a win, in its transaction: a kill between the two would keep the change from
 * the server.
 */
export const participationWritten = (table: 'attendance' | 'wins', id: string, passId: string | null) => {
  queueParticipation(table, id);
  announce('participation-changed', passId);
};
