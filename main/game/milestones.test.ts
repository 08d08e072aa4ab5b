/*
 * Fills a fresh database step by step, runs the start-time backfill after each step and reads back
 * the noted names; the same rows then show when the loaded playlist counts as the demo.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { openTestDatabase } from '../../test/support/database.ts';
import { rows, run } from '../database/index.ts';
import { backfillMilestones, demoLoaded } from './index.ts';

test('a start notes what the database already shows, and asks for no report', () => {
  openTestDatabase();
  const noted = () => rows<{ name: string; detail: string }>('SELECT name, detail FROM usage_milestones ORDER BY name');
  backfillMilestones();
  assert.deepEqual(noted(), []);

  run(`INSERT INTO videos (id, filename, title) VALUES ('song', 'song.mp4', 'Song')`);
  run(`INSERT INTO playlists (id, name, is_demo) VALUES ('own', 'Hits', 0), ('demo', 'Demo Night', 1)`);
  // With players_total at 0 this row fails the backfill's players_total > 0 condition, so it adds
  // no name yet.
  run(`INSERT INTO game_history (id, datetime, playlistId, players_total) VALUES ('game', '', 'own', 0)`);
  backfillMilestones();
  const backfilled = ['demo_installed', 'media_imported', 'playlist_built'];
  assert.deepEqual(
    noted().map(({ name, detail }) => [name, detail]),
    backfilled.map((name) => [name, '{"backfilled":true}']),
  );
  // The counts behind the three earlier names still hold, so a total of 4 means one new row and no
  // duplicates.
  run('UPDATE game_history SET players_total = 4');
  backfillMilestones();
  assert.equal(noted().length, 4);

  assert.equal(demoLoaded(), false);
  run(`UPDATE game_settings SET current_playlist_id = 'demo'`);
  assert.equal(demoLoaded(), true);
});
