/*
 * Checks what is written to the outbox for badges and awards, above all the parts that depend on
 * what was sent before. No server is involved: a helper marks the waiting rows as answered, and
 * another stores a record again through its registered kind. Each test is a sequence in which the
 * state of earlier outbox rows decides what the next payload holds.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { openTestDatabase } from '../../test/support/database.ts';
import { insertRow, row, rows, run } from '../database/index.ts';
import { recordKinds } from '../sync/record-kinds.ts';
import { queueBadge, queuePlayerBadge, registerCompetitionRecords } from './outgoing.ts';

// Without this, backfilled would find no kind to store with.
registerCompetitionRecords();

beforeEach(() => {
  openTestDatabase();
  run('INSERT INTO general_settings (player_identity_enabled) VALUES (1)');
  insertRow('badges', {
    ...stamps,
    id: 'regular',
    name: 'Regular',
    metric: 'wins',
    push_enabled: 1,
    push_message: 'Yes',
  });
  insertRow('player_passes', { ...stamps, id: 'sam', code: 'AAAAAA', display_name: 'Sam' });
});

/**
 * Declared below the hook that uses it, which works because the hook runs only after the whole
 * module has been read.
 */
const stamps = { created_at: '', updated_at: '' };
/**
 * The newest row by rowid, whether it has gone out or not; an empty object when there is none.
 */
const lastSent = () =>
  JSON.parse(row<{ payload: string }>('SELECT payload FROM sync_outbox ORDER BY rowid DESC')?.payload ?? '{}');
/**
 * Closes all waiting rows at once. Null stands for arrived; a text means the row was answered but
 * not accepted.
 */
const answer = (last_error: string | null) =>
  run(`UPDATE sync_outbox SET synced_at = '2026', last_error = ? WHERE synced_at IS NULL`, last_error);
const backfilled = (entity: string, id: string) => {
  recordKinds.find((kind) => kind.entity === entity)?.store([id]);
  return lastSent();
};

test('a badge carries its notification settings from a save of the host until they have arrived', () => {
  const settings = () => [lastSent().push_enabled, lastSent().push_message];
  queueBadge('regular');
  assert.deepEqual(settings(), [undefined, undefined]);
  queueBadge('regular', { withPush: true });
  // Queued without asking for the settings, yet it carries them, since the row before it has not
  // been answered.
  queueBadge('regular');
  assert.deepEqual(settings(), [1, 'Yes'], 'still waiting');

  // A refused row is closed too, but its settings did not arrive, so later ones must bring them
  // again.
  answer('HTTP 413');
  assert.equal(backfilled('badges', 'regular').push_enabled, 1, 'refused');
  queueBadge('regular');
  assert.deepEqual(settings(), [1, 'Yes']);
  answer(null);
  queueBadge('regular');
  assert.deepEqual(settings(), [undefined, undefined]);
  assert.equal('push_enabled' in backfilled('badges', 'regular'), false);
});

test('an award that is sent late is news only if it was news at its time', () => {
  const award = (id: string) => {
    const stored = { id, pass_id: 'sam', badge_id: id, awarded_at: '2026', org_id: null };
    insertRow('player_badges', stored);
    return stored;
  };
  // Stored without being queued, so it leaves no outbox row to show that it was ever news.
  award('imported');
  queuePlayerBadge(award('old'), { silent: true });
  queuePlayerBadge(award('earned'));
  // Without a Pass there is no code to send, so nothing is queued and the count stays at two.
  queuePlayerBadge({ ...award('of nobody'), pass_id: 'unknown' });
  assert.equal(rows('SELECT id FROM sync_outbox').length, 2);
  assert.equal(lastSent().pass_code, 'AAAAAA');
  answer('unreachable');
  // Only the award first queued as news stays so; the unqueued one and the silent one are both
  // sent as silent.
  const silent = ['imported', 'old', 'earned'].map((id) => backfilled('player_badges', id).silent);
  assert.deepEqual(silent, [true, true, undefined]);
});
