import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { openTestDatabase } from '../../test/support/database.ts';
import { rows, run } from '../database/index.ts';
import { queueBadge, queueCompetition, queuePlayerBadge } from './index.ts';

beforeEach(() => {
  openTestDatabase();
  run('INSERT INTO general_settings (player_identity_enabled) VALUES (1)');
});

const payloads = () =>
  rows<{ payload: string }>('SELECT payload FROM sync_outbox ORDER BY rowid').map(({ payload }) => JSON.parse(payload));

const addBadge = (id: string) =>
  run(
    `INSERT INTO badges (id, name, metric, created_at, updated_at, push_enabled, push_message)
     VALUES (?, 'Regular', 'games_played', '', '', 1, 'Well done')`,
    id,
  );

test('a competition travels whole', () => {
  run(`INSERT INTO competitions (id, name, created_at, updated_at) VALUES ('cup', 'Summer Cup', '', '')`);
  for (const id of ['line', 'full']) {
    run(`INSERT INTO competition_rules (id, competition_id, event_type) VALUES (?, 'cup', 'pattern_win')`, id);
  }
  run(`INSERT INTO competition_multipliers (id, competition_id, on_date) VALUES ('double', 'cup', '2026-12-04')`);
  queueCompetition('cup', { status: 'deleted' });
  const [cup] = payloads();
  assert.deepEqual([cup.name, cup.status, cup.rules.length], ['Summer Cup', 'deleted', 2]);
  assert.deepEqual(
    cup.multipliers.map(({ multiplier }: { multiplier: number }) => multiplier),
    [2],
  );
});

test('a badge carries its notification settings only from a save of the host, and then until it is sent', () => {
  addBadge('regular');
  queueBadge('regular');
  assert.equal('push_enabled' in payloads()[0] || 'push_message' in payloads()[0], false);

  queueBadge('regular', { withPush: true });
  queueBadge('regular');
  const [waiting] = payloads();
  assert.deepEqual([waiting.push_enabled, waiting.push_message], [1, 'Well done']);

  run(`UPDATE sync_outbox SET synced_at = '2026'`);
  queueBadge('regular');
  assert.equal('push_enabled' in payloads()[1], false);
});

test('an award travels with the code of its Pass, and what is gone does not travel', () => {
  run(
    `INSERT INTO player_passes (id, code, display_name, created_at, updated_at) VALUES ('sam', 'AAAAAA', 'Sam', '', '')`,
  );
  queuePlayerBadge({ id: 'award', pass_id: 'sam' }, { silent: true });
  queuePlayerBadge({ id: 'lost', pass_id: 'nobody' });
  queuePlayerBadge(undefined);
  queueCompetition('none');
  queueBadge('none');
  assert.deepEqual(payloads(), [{ id: 'award', pass_id: 'sam', pass_code: 'AAAAAA', silent: true }]);
});
