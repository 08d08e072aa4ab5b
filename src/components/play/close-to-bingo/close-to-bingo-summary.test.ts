/*
 * Checks the words, order and highlighting that closeToBingoSummary produces, without rendering
 * the panel. Each case lays its changes over an empty base summary, and a helper flattens the
 * result into short strings in which a leading "! " stands for attention.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { BingoIndicatorSummary } from '../../../../lib/common/game/close-to-bingo.ts';
import { closeToBingoSummary } from './close-to-bingo-summary.ts';

const nobody: BingoIndicatorSummary = {
  phones: { bingo: [], oneToGo: [] },
  claimed: { bingo: [], oneToGo: [] },
  possible: null,
  anyBingo: false,
  paperHidden: false,
};
const jolene = { id: 'jolene', title: 'Jolene', artist: 'Dolly Parton' };

/**
 * The spread is shallow: a case that gives phones, claimed or possible replaces that whole part of
 * the base.
 */
const texts = (summary: Partial<BingoIndicatorSummary>) => {
  const shown = closeToBingoSummary({ ...nobody, ...summary });
  return {
    lines: shown?.lines.map(({ text, attention }) => (attention ? `! ${text}` : text)),
    rows: shown?.rows.map(({ name, card, detail, attention }) => `${attention ? '! ' : ''}${name}, ${card}: ${detail}`),
    possible: shown?.possibleBingo,
    announce: shown?.announce,
  };
};

test('the host reads who is close to bingo, and is called only where there is something to do', () => {
  assert.equal(closeToBingoSummary(null), null);
  assert.deepEqual(texts({}).lines, ['No card can have bingo yet']);
  // A possible part that is not null makes the first line speak of the deck, even when its bingo
  // list is empty.
  assert.deepEqual(texts({ possible: { bingo: [], oneToGoCount: 2 } }).lines, [
    'No card in the deck can have bingo yet',
    'Paper, unclaimed (possibly): 2 one to go',
  ]);

  // Two phones have bingo but only Ana's is open, hence "2 bingo (1 not called)". Both bingo
  // groups come before the row that lacks one song, an empty name becomes "A player", and
  // unclaimed paper gets a sentence instead of rows.
  assert.deepEqual(
    texts({
      anyBingo: true,
      phones: {
        bingo: [
          { cardNumber: 3, name: 'Ana', state: 'not-called' },
          { cardNumber: 4, name: '', state: 'called' },
        ],
        oneToGo: [{ cardNumber: 9, name: 'Ben', needs: [jolene] }],
      },
      claimed: { bingo: [{ cardNumber: 40, name: 'Cy', late: true, state: 'not-checked' }], oneToGo: [] },
      possible: {
        bingo: [
          { cardNumber: 7, confirmed: false },
          { cardNumber: 12, confirmed: true },
        ],
        oneToGoCount: 0,
      },
    }),
    {
      lines: [
        '! Phones: 2 bingo (1 not called), 1 one to go',
        '! Paper, claimed cards: 1 bingo (1 not checked)',
        'Paper, unclaimed (possibly): 2 bingo',
      ],
      rows: [
        '! Ana, card 3: Bingo, not called',
        'A player, card 4: Bingo, called',
        '! Cy, paper card 40 (claimed late): Bingo, not checked yet',
        'Ben, card 9: Needs "Jolene" (Dolly Parton)',
      ],
      possible: 'Possibly bingo on paper: cards 7, 12 (confirmed), if anyone holds them',
      announce: '1 bingo not called, 1 paper bingo not checked',
    },
  );
});
