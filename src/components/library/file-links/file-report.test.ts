/*
 * Checks the functions that move entries between the lists of a file report, with no page or core
 * involved. Entries are named by single letters, so that a whole report can be compared as three
 * short strings.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { HealedEntry } from '../../../../lib/common/library/repair.ts';
import { type FileReport, needsAttention, putOff, repaired, reportOf, undone, without } from './file-report.ts';

const entry = (id: string): HealedEntry => ({
  id,
  title: id,
  artist: null,
  filename: `${id}.mp4`,
  folder: 'Old',
  suggestion: `${id} (new).mp4`,
  suggestionFolder: 'New',
  score: 0.9,
  reason: 'renamed',
  newFilename: `${id} (new).mp4`,
  newFolder: 'New',
});

const found = reportOf({
  libraryPath: '/music',
  healed: [entry('a'), entry('b')],
  confirm: [entry('c')],
  missing: [entry('d')],
  systemic: false,
  truncated: false,
});

/**
 * Keeps the order within each list, so 'db' also says that a failed relink is added behind the
 * songs already missing.
 */
const ids = ({ relinked, confirm, missing }: FileReport) =>
  [relinked, confirm, missing].map((entries) => entries.map(({ id }) => id).join(''));

test('every answer moves a song to the list where the host can go on with it', () => {
  const pending = [entry('a'), entry('b')];
  // The healed a and b are in no list yet, because they still wait for the host's answer.
  assert.deepEqual(ids(found), ['', 'c', 'd']);
  assert.deepEqual(ids(putOff(found, pending)), ['', 'abc', 'd']);
  const afterRepair = repaired(found, pending, new Set(['b']));
  assert.deepEqual(ids(afterRepair), ['a', 'c', 'db']);
  assert.deepEqual(ids(without(afterRepair, 'b')), ['a', 'c', 'd']);

  // Leaves only a relinked song, which asks for nothing until its relink is undone.
  const relinkedOnly = without(without(repaired(found, [entry('a')], new Set()), 'c'), 'd');
  assert.equal(needsAttention(relinkedOnly), false);
  assert.equal(needsAttention(undone(relinkedOnly, entry('a'))), true);
});

test('a relink that was undone proposes nothing any more', () => {
  // undone appends, so the last missing entry is a, after d.
  const [back] = undone(repaired(found, [entry('a')], new Set()), entry('a')).missing.slice(-1);
  assert.deepEqual(
    [back?.id, back?.filename, back?.suggestion, back?.reason, back?.newFilename],
    ['a', 'a.mp4', null, null, undefined],
  );
});
