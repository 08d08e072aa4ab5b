/*
 * Checks the wording and small sums that the host reads: clip times, the fit of a winning pattern,
 * and who is close to bingo. The expected texts are compared letter for letter, so a change of
 * wording has to be made here as well.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { clipFadeAt, clipPlan, clipTimeLine, formatClock } from './clip-plan.ts';
import { countLine, needsText } from './close-to-bingo/close-to-bingo-texts.ts';
import { newPatternMask, patternFitsCards, patternMismatchHint } from './winning-patterns.ts';

test('a clip stops its song unless phones or the song itself are slower', () => {
  const clips = { clipsOn: true, seconds: 30 };
  // The fade begins a second before the clip's end: 200 + 30 - 1 = 229. A start of -5 counts as 0,
  // which gives 29. With a duration of 220 the song has 20 seconds left from 200, fewer than the
  // clip's 30, so it plays out.
  const cases: [Partial<Parameters<typeof clipPlan>[0]>, elapsed: number, fadeAt: number | null, line: string][] = [
    [{ clipsOn: false }, 65, null, '1:05'],
    [{ seconds: Number.NaN }, 65, null, '1:05'],
    [
      { autoMarkDelay: 30 },
      5,
      null,
      '0:05 · Clip mode off for this song: clip length must be longer than the auto-mark delay',
    ],
    [{ autoMarkDelay: 29 }, 5, 29, '0:05 of 0:30 · Clip mode'],
    [{ startTime: 200, duration: 220 }, 5, null, '0:05 · plays to the end'],
    [{ startTime: 200, duration: 240 }, 31, 229, '0:30 of 0:30 · Clip mode'],
    [{ startTime: -5, duration: Number.NaN }, 0, 29, '0:00 of 0:30 · Clip mode'],
  ];
  for (const [settings, elapsed, fadeAt, line] of cases) {
    const plan = clipPlan({ ...clips, ...settings });
    assert.deepEqual([clipFadeAt(plan), clipTimeLine(plan, elapsed)], [fadeAt, line]);
  }
  // Part seconds are dropped, a negative time reads as zero, and minutes run on past 59.
  assert.deepEqual([-3, 59.9, 3600].map(formatClock), ['0:00', '0:59', '60:00']);
});

test('a pattern fits cards of the same grid only', () => {
  assert.equal(patternFitsCards(null), true);
  assert.equal(patternFitsCards({ grid_size: 4, has_free_space: 0 }), true);
  assert.equal(
    patternMismatchHint({ grid_size: 5, has_free_space: 1 }),
    "Set for 4×4, but tonight's cards are 5×5★ — open to fix",
  );
  assert.deepEqual(newPatternMask(3, true), [
    [false, false, false],
    [false, true, false],
    [false, false, false],
  ]);
});

test('who is close to bingo reads as a sentence', () => {
  const cases: [Parameters<typeof needsText>[0], string][] = [
    [null, 'One to go'],
    [[{}], 'Needs "a song"'],
    [[{ title: 'Jolene', artist: 'Dolly' }, { title: 'Hello' }], 'Needs one of: "Jolene" (Dolly), "Hello"'],
  ];
  for (const [songs, text] of cases) assert.equal(needsText(songs), text);
  // A count of zero leaves its part out, and nothing to count gives an empty line.
  assert.equal(countLine(2, 1, 'not called', 3), '2 bingo (1 not called), 3 one to go');
  assert.equal(countLine(0, 0, '', 4), '4 one to go');
  assert.equal(countLine(0, 0, '', 0), '');
});
