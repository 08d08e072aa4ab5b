/*
 * Checks how a change to a hand is planned and what it does to the attendance row of a Pass. The
 * planners only return a plan or a refusal, so the tables compare whole results, and refusals are
 * compared by their exact text.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { cardsBackToPool, planCardChange, planDigitalAttendance } from './change-cards.ts';

test('a hand changes by what the host takes back and the lowest free cards', () => {
  // 7 is also in the hand, so it must not be dealt again: the free cards are 3, 8 and 12, sorted
  // as numbers.
  const available = [12, 3, 8, 7];
  const changes: [change: object, issued: number[], added: number[]][] = [
    [{ remove: [7] }, [9], []],
    [{ add: 2 }, [7, 9, 3, 8], [3, 8]],
    [{ remove: [7, 9, '9'], add: 1 }, [3], [3]],
  ];
  for (const [change, issued, added] of changes) {
    // The change is spread last so that a case can replace the hand or the free cards.
    const plan = planCardChange({ issued: [7, 9], available, ...change });
    assert.deepEqual(plan.ok && [plan.issued, plan.added], [issued, added], JSON.stringify(change));
  }

  // 'all' is no list and 0.5 no whole number, so both count as nothing asked. The check for an
  // empty hand comes after the dealing, which is why giving back 7 and 9 passes above with one
  // card added and fails here without.
  const refusals: [change: object, error: string][] = [
    [{ issued: null }, 'This player holds no cards.'],
    [{ remove: [14] }, "Card 14 is not one of this player's cards."],
    [{ remove: 'all', add: 0.5 }, 'Nothing to change.'],
    [{ add: 4 }, 'Only 3 unissued cards are left.'],
    [{ add: 2, available: [4] }, 'Only 1 unissued card is left.'],
    [{ add: 1, available: [] }, 'There are no unissued cards left in this playlist.'],
    [{ remove: [7, 9] }, 'A player must keep at least one card. Remove the player instead.'],
  ];
  for (const [change, error] of refusals) {
    assert.deepEqual(planCardChange({ issued: [7, 9], available, ...change }), { ok: false, error });
  }
  assert.deepEqual(cardsBackToPool([5, 6], new Set([5])), [6]);
});

test('the part of a Pass in the game follows its hand, down as well as up', () => {
  // Only whether voided_at is filled matters, so any text will do.
  const row = (cards_played: number, voided_at: string | null = null) => ({ cards_played, voided_at });
  type Facts = Parameters<typeof planDigitalAttendance>[0];
  // One phone card and two paper cards give 2, the larger number, not 3. A voided row is set again
  // even when its count already fits, and a win keeps a row from being voided.
  const cases: [facts: Partial<Facts>, plan: object][] = [
    [{}, { action: 'none' }],
    [{ digitalCards: 2 }, { action: 'insert', cards_played: 2 }],
    [
      { existing: row(3), digitalCards: 1 },
      { action: 'set', cards_played: 1 },
    ],
    [
      { existing: row(3), digitalCards: 1, paperCards: 2 },
      { action: 'set', cards_played: 2 },
    ],
    [{ existing: row(2), digitalCards: 2 }, { action: 'none' }],
    [
      { existing: row(1, 'then'), digitalCards: 1 },
      { action: 'set', cards_played: 1 },
    ],
    [{ existing: row(3) }, { action: 'void', cards_played: 1 }],
    [{ existing: row(3), hasWin: true }, { action: 'none' }],
    [{ existing: row(3, 'then') }, { action: 'none' }],
  ];
  for (const [facts, plan] of cases) {
    const all = { existing: null, digitalCards: 0, paperCards: 0, hasWin: false, ...facts };
    assert.deepEqual(planDigitalAttendance(all), plan, JSON.stringify(facts));
  }
});
