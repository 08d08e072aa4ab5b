/** Tells the sync of this room's records, for those that were written before there was a queue or came with an import. */
import type { PlayerPass } from '../../lib/common/players/pass.ts';
import { rows } from '../database/index.ts';
import { type RecordKind, registerRecordKinds, storeItem, storeSelected } from '../sync/index.ts';
import { consentOrg } from './consents.ts';
import { withPassCode } from './records.ts';

const AMONG = 'IN (SELECT value FROM json_each(?))';

/** Each as `withPassCode` makes it. */
const participation = (table: 'attendance' | 'wins'): RecordKind => ({
  entity: table,
  ids: `SELECT id FROM ${table}`,
  store: (ids) => {
    const columns = rows<{ name: string }>('SELECT name FROM pragma_table_info(?)', table);
    const fields = columns.map(({ name }) => `'${name}', record."${name}"`);
    return storeSelected(
      table,
      `SELECT record.id, json_object(${fields}, 'pass_code', pass.code) AS payload
       FROM ${table} AS record LEFT JOIN player_passes AS pass ON pass.id = record.pass_id
       WHERE record.id ${AMONG} AND (record.pass_id IS NULL OR pass.id IS NOT NULL)`,
      JSON.stringify(ids),
    );
  },
});

export const registerParticipation = () =>
  registerRecordKinds(
    {
      entity: 'passes',
      // The server takes what a player did only together with their Pass, removed or not.
      ids: `SELECT id FROM player_passes WHERE deleted_at IS NULL
            OR id IN (SELECT pass_id FROM attendance UNION SELECT pass_id FROM wins)`,
      store: (ids) => {
        const passes = rows<PlayerPass>(`SELECT * FROM player_passes WHERE id ${AMONG}`, JSON.stringify(ids));
        for (const pass of passes) storeItem('passes', pass.id, pass);
        return passes.length;
      },
    },
    participation('attendance'),
    participation('wins'),
    {
      entity: 'consents',
      ids: `SELECT pass_id AS id FROM player_consents WHERE channel = 'email'`,
      store: (ids) => {
        // Of several, the one to the business of today comes last and stays.
        const consents = rows<{ pass_id: string }>(
          `SELECT * FROM player_consents WHERE channel = 'email' AND pass_id ${AMONG} ORDER BY org_id = ?`,
          JSON.stringify(ids),
          consentOrg(),
        ).flatMap((consent) => withPassCode(consent) ?? []);
        for (const consent of consents) storeItem('consents', consent.pass_id, consent);
        return consents.length;
      },
    },
  );
