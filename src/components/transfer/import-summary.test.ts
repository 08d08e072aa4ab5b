/*
 * Checks the sentence shown after an import, one table row for each mix of findings. Every row
 * overrides a plain successful answer, and the resulting text is compared whole, punctuation
 * included.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { importSummary } from './import-summary.ts';

/**
 * All counts at zero must read the same as no theme report at all.
 */
const themes = { added: 0, updated: 0, alreadyHere: 0, dropped: [] };

test('the host is told what an import could not bring', () => {
  // Each row names only the fields that matter to it; the loop supplies the rest.
  const cases: [found: Partial<Parameters<typeof importSummary>[0]>, summary: string][] = [
    [{}, 'All data imported'],
    [{ cardThemes: themes }, 'All data imported'],
    [
      { missingTables: ['wins', 'badges'], missingFiles: ['a.mp4', 'b.mp4'] },
      'This export predates wins, badges — those were cleared. 2 media file(s) still need copying',
    ],
    [
      { cardThemes: { ...themes, added: 2, updated: 1 } },
      "Card themes: 2 added, 1 replaced by the file's version; themes only on this laptop were kept",
    ],
    [
      { cardThemes: { ...themes, alreadyHere: 3, dropped: ['Neon: logo'] } },
      "Card themes: 0 added, 0 replaced by the file's version, 3 already here; themes only on this laptop were kept. 1 theme picture(s) could not be used",
    ],
    [{ cardThemes: { ...themes, dropped: ['Neon: logo'] } }, '1 theme picture(s) could not be used'],
  ];
  for (const [found, summary] of cases) {
    // The spread order matters: found comes last, so a row's fields replace these defaults.
    const answer = { importedTables: 28, missingFiles: [], missingTables: [], backupPath: '', cardThemes: null };
    assert.equal(importSummary({ success: true, ...answer, ...found }), summary);
  }
});
