/*
 * Checks the pure text and case functions of the Demo Night card without a page or a core. The
 * numbers sit at the edges where a naive sum or plural would go wrong, and a table of states pins
 * which face Home and the settings each show.
 */
import assert from 'node:assert/strict';
import { describe, test } from 'node:test';
import type { DemoNightState } from '../../../lib/common/demo-night/demo-night.ts';
import { demoNightCase, keptSongsLine, progressLine, progressPercent, removalWarning } from './demo-night-texts.ts';

const MEGABYTE = 1_048_576;

test('the last track counts as the last, not as one more', () => {
  // With 12 of 12 done, done + 1 would give 13 and is held at the count; 119.6 MB rounds up to
  // 120.
  const last = { done: 12, count: 12, doneBytes: 119.6 * MEGABYTE, totalBytes: 120 * MEGABYTE };
  assert.equal(progressLine(last), 'Song 12 of 12 · 120 MB of 120 MB');
  // 130 of 120 MB would be 108 percent, and the bar must not pass 100.
  assert.equal(progressPercent({ ...last, doneBytes: 130 * MEGABYTE }), 100);
  // A total of zero gives 0 instead of a division by zero.
  assert.equal(progressPercent({ ...last, totalBytes: 0 }), 0);
});

test('a removal names what goes with it, in the right number', () => {
  assert.equal(removalWarning({}), null);
  assert.equal(removalWarning({ games: 1 }), 'This also deletes the game played on it. This cannot be undone.');
  assert.equal(
    removalWarning({ games: 3, players: 2 }),
    "This also deletes the 3 games played on it, and those games leave 2 players' Player Pass pages. This cannot be undone.",
  );
  // Named playlists are joined with commas; with an empty keptIn, as in the next case, the queue
  // on Play Game is named instead.
  assert.equal(
    keptSongsLine({ keptSongs: 2, keptIn: ['Eighties', 'Finals'] }),
    '2 of its songs stay, because Eighties, Finals uses them.',
  );
  assert.equal(
    keptSongsLine({ keptSongs: 2, keptIn: [] }),
    '2 of its songs stay, because the queue on Play Game uses them.',
  );
  assert.equal(keptSongsLine({ keptSongs: 0, keptIn: [] }), undefined);
});

describe('what the card shows', () => {
  const nothing: DemoNightState = {
    installed: false,
    playlistId: null,
    playlistName: null,
    missingFiles: 0,
    dismissed: false,
    gameReady: false,
    installing: false,
  };
  // Each row holds a name, the fields that differ from nothing, the case expected on Home and the
  // one expected in the settings. Null means that Home shows no card.
  const cases: [string, Partial<DemoNightState>, string | null, string][] = [
    ['a new host', {}, 'offer', 'offer'],
    ['a host who said no', { dismissed: true }, null, 'offer'],
    ['a host with cards of their own', { gameReady: true }, null, 'offer'],
    ['songs that came with another playlist', { dismissed: true, missingFiles: 4 }, 'missing', 'missing'],
    ['an installed one with files missing', { installed: true, missingFiles: 4 }, 'installed', 'installed'],
  ];
  for (const [name, state, onHome, inSettings] of cases) {
    test(name, () => {
      // Installing is false in both calls, because true would decide the case before these fields
      // are looked at.
      assert.equal(demoNightCase({ ...nothing, ...state }, false, false), onHome);
      assert.equal(demoNightCase({ ...nothing, ...state }, false, true), inSettings);
    });
  }
});
