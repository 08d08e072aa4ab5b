import assert from 'node:assert/strict';
import { test } from 'node:test';
import { openTestDatabase } from '../../test/support/database.ts';
import { openPage } from '../../test/support/page.ts';
import { insertRow, rows, run } from '../database/index.ts';
import { registerGame } from './index.ts';

process.env.TZ = 'Australia/Sydney';

registerGame();
const { ask } = openPage();

const addVenue = (name: string, dates: { start_date?: string; end_date?: string }) =>
  insertRow('venues', { id: name, name, day_of_week: 5, start_time: '21:00', end_time: '01:00', ...dates });

/** 4 December 2026 is a Friday. */
const addGame = (id: string, local: string, venue: string | null = null) =>
  run(
    `INSERT INTO game_history (id, datetime, playlistId, venue_id) VALUES (?, ?, 'hits', ?)`,
    id,
    new Date(local).toISOString(),
    venue,
  );

test('old games get the one venue whose night they fall into', async () => {
  openTestDatabase();
  run(`INSERT INTO playlists (id, name) VALUES ('hits', 'Hits')`);
  assert.deepEqual(await ask('backfill-history-venues'), {
    success: false,
    error: 'Add a venue first — there is nothing to match games against.',
  });

  addVenue('The Crown', { end_date: '2026-11-30' });
  addVenue('The Anchor', { start_date: '2026-12-01' });
  addVenue('The Rival', { start_date: '2026-12-11' });
  addGame('crown 1', '2026-11-06T22:00');
  addGame('crown 2', '2026-11-14T00:30');
  addGame('anchor', '2026-12-04T22:00');
  addGame('unclear', '2026-12-11T22:00');
  addGame('one-off', '2026-12-02T22:00');
  addGame('known', '2026-12-04T22:00', 'The Rival');

  const expected = {
    success: true,
    preview: true,
    byVenue: [
      { name: 'The Crown', count: 2 },
      { name: 'The Anchor', count: 1 },
    ],
    matched: 3,
    ambiguous: [
      { id: 'unclear', datetime: new Date('2026-12-11T22:00').toISOString(), venues: ['The Anchor', 'The Rival'] },
    ],
    unmatched: 1,
    total: 5,
  };
  const stamped = () =>
    Object.fromEntries(
      rows<{ id: string; venue: string }>(
        `SELECT id, venue_id || ' ' || ifnull(venue_name, '') AS venue FROM game_history WHERE venue_id IS NOT NULL`,
      ).map(({ id, venue }) => [id, venue]),
    );
  assert.deepEqual(await ask('backfill-history-venues'), expected);
  assert.deepEqual(Object.keys(stamped()), ['known'], 'a preview writes nothing');

  assert.deepEqual(await ask('backfill-history-venues', { preview: false }), { ...expected, preview: false });
  assert.deepEqual(stamped(), {
    'crown 1': 'The Crown The Crown',
    'crown 2': 'The Crown The Crown',
    anchor: 'The Anchor The Anchor',
    known: 'The Rival ',
  });

  const again = await ask('backfill-history-venues', { preview: false });
  assert.ok(again.success && again.matched === 0 && again.total === 2);
});
