/*
 * Runs the check-off arithmetic on plain values: reading a count of cards, comparing ticks with
 * stored records, and the count of heads. No database is involved, since `reconcile` only returns
 * a plan.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { normaliseCards, paperHeadcount, reconcile } from './paper-attendance.ts';

test('a count of cards is never none, and one that cannot be read is the usual one', () => {
  // `null` converts to 0, a finite number, and is raised to 1; `undefined` converts to NaN and
  // takes the fallback of 4.
  const counts: [unknown, number][] = [
    [3, 3],
    ['2.5', 3],
    [0, 1],
    [-3, 1],
    [null, 1],
    [2000, 1000],
    ['many', 4],
    [undefined, 4],
  ];
  for (const [given, cards] of counts) assert.equal(normaliseCards(given, 4), cards, String(given));
});

test('only what the ticks change is written', () => {
  const record = (pass_id: string, cards_played: number, voided_at: string | null = null) => ({
    id: `${pass_id} ${cards_played}`,
    pass_id,
    cards_played,
    voided_at,
  });
  const [same, fewer, back, gone, stillGone] = [
    record('same', 2),
    record('fewer', 6),
    record('back', 1, 'then'),
    record('gone', 2),
    record('stillGone', 2, 'then'),
  ];
  // The live record replaces the voided one met first. Its 2 cards equal the ticked 2, so this
  // player appears nowhere in the plan.
  const twice = [record('twice', 5, 'then'), record('twice', 2)];
  // `new` is ticked twice and the later entry wins: it has no count, so 4 is inserted and not 9.
  const ticked = [
    { passId: 'same', cardsPlayed: 2 },
    { passId: 'fewer', cardsPlayed: 3 },
    { passId: 'back', cardsPlayed: 1 },
    { passId: 'twice', cardsPlayed: 2 },
    { passId: 'new', cardsPlayed: 9 },
    { passId: 'new' },
  ];
  assert.deepEqual(reconcile([same, fewer, back, gone, stillGone, ...twice] as never, ticked, 4), {
    inserts: [{ passId: 'new', cardsPlayed: 4 }],
    updates: [
      { record: fewer, cardsPlayed: 3 },
      { record: back, cardsPlayed: 1 },
    ],
    voids: [gone],
  });
});

test('naming players never lowers the count of heads', () => {
  const counts: [unknown, number, number][] = [
    [30, 5, 30],
    [30, 35, 35],
    [null, 2, 2],
    ['?', 0, 0],
  ];
  for (const [counted, named, heads] of counts) assert.equal(paperHeadcount(counted, named), heads);
});
