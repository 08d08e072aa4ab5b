/*
 * Checks the rules of claiming cards against tables of cases: which typed numbers are accepted,
 * how they are read back, which round a game is, and when a claim counts as paper. The functions
 * are called directly with plain values, and a small deck with its holders stands in for stored
 * data. The tests share no state, so they can run in any order.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { ClaimMode } from '../common/claims/answers.ts';
import { confirmSentence } from '../common/claims/confirm-sentence.ts';
import { type CheckedNumbers, cardRefusalMessage, validateCardNumbers } from './card-numbers.ts';
import { isPaperClaim, nextRound, roundOf } from './round-claim.ts';

test('typed card numbers hold together, or the first wrong one is named', () => {
  const deck = [12, 13, 14, 47, 48, 49];
  const check = (entries: string[], maxCards = 2) =>
    validateCardNumbers({
      entries,
      // Cards 15 and up to 46 are missing from the deck, so a well-formed number can still be
      // refused as no such card.
      exists: (number) => deck.includes(number),
      // Card 12 is held by the claiming pass itself and stays claimable; card 13 is held by
      // another and is taken.
      heldBy: (number) => ({ 12: 'sam', 13: 'kim' })[number] ?? null,
      passId: 'sam',
      maxCards,
    });
  // Strict comparison tells a missing key from an undefined one, so the "none-entered" refusal
  // must carry a number key as well.
  const refused = (reason: string, number?: number | string) => ({ ok: false, reason, number });
  const cases: [entries: string[], outcome: object, maxCards?: number][] = [
    [['47', ' ', ' 0048 ', ''], { ok: true, numbers: [47, 48] }],
    [['12'], { ok: true, numbers: [12] }],
    [['47', '48', '49'], refused('too-many', 2)],
    [['47', '48', '49'], { ok: true, numbers: [47, 48, 49] }, 3],
    [['47', '047'], refused('repeated', 47)],
    [['47', '12a'], refused('not-a-number', '12a')],
    [['1.5'], refused('not-a-number', '1.5')],
    [['0'], refused('not-a-number', '0')],
    [['-12'], refused('not-a-number', '-12')],
    [['1000012'], refused('not-a-number', '1000012')],
    [['15', '13'], refused('no-such-card', 15)],
    [['13'], refused('taken', 13)],
    [['', ' '], refused('none-entered')],
  ];
  // A row without a third element passes undefined, which brings in the default limit of 2.
  for (const [entries, outcome, maxCards] of cases) assert.deepEqual(check(entries, maxCards), outcome, `${entries}`);

  const told = (checked: CheckedNumbers) => !checked.ok && cardRefusalMessage(checked.reason, checked.number);
  assert.equal(told(check(['13'])), 'Card 13 has already been claimed. Check your number, or ask the host.');
  assert.match(String(told(check(['47', '48'], 1))), /up to 1 card for/);
  assert.match(String(told(check(['12a']))), /^"12a" does not/);
});

test('every number is read back', () => {
  const read = [[], [47], [47, 48], [3, 47, 48]].map(confirmSentence);
  assert.deepEqual(read, [
    '',
    'You have entered card 47. Is this correct?',
    'You have entered cards 47 and 48. Is this correct?',
    'You have entered cards 3, 47 and 48. Is this correct?',
  ]);
});

test('the rounds of a night are counted in the order of their games', () => {
  const games = [
    { id: 'c', datetime: '2026-03-06T21:00:00.000Z' },
    { id: 'b', datetime: '2026-03-06T20:00:00.000Z' },
    { id: 'a', datetime: '2026-03-06T21:00:00.000Z' },
  ];
  // Game b is earliest; a and c share a moment, so their ids decide and c comes third although it
  // is listed first.
  assert.deepEqual(
    ['b', 'a', 'c'].map((id) => roundOf(games, id)?.number),
    [1, 2, 3],
  );
  assert.equal(roundOf(games, 'yesterday'), null);
  assert.deepEqual(nextRound(games), { number: 4, total: 4, label: 'Round 4' });
});

test('a player claims paper unless the phone game dealt them cards, or they say otherwise', () => {
  const cases: [
    phoneGame: boolean,
    mode: ClaimMode | null,
    hasNumbers: boolean,
    issued: number | null,
    paper: boolean,
  ][] = [
    [false, 'digital', false, null, true],
    [true, null, false, null, true],
    [true, null, false, 2, false],
    [true, 'paper', false, 2, true],
    [true, null, true, 2, true],
    [true, 'digital', false, null, false],
  ];
  // A null prints as nothing in the failure message: true, null, false, 2 reads "true,,false,2".
  for (const [phoneGame, mode, hasNumbers, issued, paper] of cases) {
    assert.equal(
      isPaperClaim({ phoneGame, mode, hasNumbers, issued }),
      paper,
      `${[phoneGame, mode, hasNumbers, issued]}`,
    );
  }
});
