import { rows } from '../database/index.ts';
import { type RecordKind, registerRecordKinds } from '../sync/index.ts';
import { consentOrg } from './consents.ts';

interface Queued {
  /** What the record is queued under. */
  record_id: string;
}

const pairs = (records: readonly Queued[]) =>
  records.map(({ record_id, ...payload }): [string, object] => [record_id, payload]);

const AMONG = 'IN (SELECT value FROM json_each(?))';

/** As `withPassCode`, for many at once: they can be tens of thousands. */
const WITH_PASS_CODE = `pass.code AS pass_code FROM record LEFT JOIN player_passes AS pass ON pass.id = record.pass_id
  WHERE record.pass_id IS NULL OR pass.id IS NOT NULL`;

const participation = (table: 'attendance' | 'wins'): RecordKind => ({
  entity: table,
  ids: `SELECT id FROM ${table}`,
  payloads: (ids) =>
    pairs(
      rows(
        `WITH record AS (SELECT * FROM ${table} WHERE id ${AMONG})
         SELECT record.id AS record_id, record.*, ${WITH_PASS_CODE}`,
        JSON.stringify(ids),
      ),
    ),
});

/** Tells the sync of this room's records, for those that were written before there was a queue or came with an import. */
export const registerParticipation = () =>
  registerRecordKinds(
    {
      entity: 'passes',
      // The server takes what a player did only together with their Pass, removed or not.
      ids: `SELECT id FROM player_passes WHERE deleted_at IS NULL
            OR id IN (SELECT pass_id FROM attendance UNION SELECT pass_id FROM wins)`,
      payloads: (ids) =>
        pairs(rows(`SELECT id AS record_id, * FROM player_passes WHERE id ${AMONG}`, JSON.stringify(ids))),
    },
    participation('attendance'),
    participation('wins'),
    {
      entity: 'consents',
      ids: `SELECT pass_id AS id FROM player_consents WHERE channel = 'email'`,
      payloads: (ids) =>
        pairs(
          rows(
            `WITH record AS (SELECT * FROM player_consents WHERE channel = 'email' AND pass_id ${AMONG})
             SELECT record.pass_id AS record_id, record.*, ${WITH_PASS_CODE} ORDER BY record.org_id = ?`,
            JSON.stringify(ids),
            consentOrg(),
          ),
        ),
    },
  );
