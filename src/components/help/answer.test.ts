/*
 * Checks both parsers without a browser, by writing their results as short strings and comparing
 * those with tables of cases. The last test feeds them lines full of marks at the greatest length
 * that is still parsed, where a search that starts over for each mark would take far too long.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { type AnswerBlock, parseAnswerBlocks } from './answer-blocks.ts';
import { type AnswerRun, parseAnswerInline } from './answer-inline.ts';

/**
 * A notation for these tests only. Nothing is escaped, so tags in an answer pass through as they
 * are.
 */
const marks = { text: ['', ''], strong: ['<b>', '</b>'], em: ['<i>', '</i>'], code: ['<c>', '</c>'] } as const;
const shown = (runs: readonly AnswerRun[]) =>
  runs.map(({ type, value }) => marks[type][0] + value + marks[type][1]).join('');

/**
 * A paragraph becomes a list of strings and a list an object with one key, so "3) c" and "4) d"
 * give "from 3" with c and d.
 */
const outline = (block: AnswerBlock) =>
  block.type === 'paragraph'
    ? block.lines.map(shown)
    : { [block.ordered ? `from ${block.start}` : 'bullets']: block.items.map(shown) };

test('the marks within a line', () => {
  // In "***both***" strong opens at 0 and closes at the first pair behind the word, which leaves
  // one star inside and one outside.
  const lines: [line: string, shown: string][] = [
    ['Press **Play Game**, then `s`.', 'Press <b>Play Game</b>, then <c>s</c>.'],
    ['a *word* and _another_', 'a <i>word</i> and <i>another</i>'],
    ['**bold with *stars* inside**', '<b>bold with *stars* inside</b>'],
    ['***both***', '<b>*both</b>*'],
    ['2*3*4 and snake_case_name and __init__', '2*3*4 and snake_case_name and __init__'],
    ['* no * and ** no ** and ` alone', '* no * and ** no ** and ` alone'],
    ['*x**y* and *z', '*x**y* and *z'],
    ['**a **b** c', '<b>a **b</b> c'],
    ['', ''],
  ];
  for (const [line, expected] of lines) assert.equal(shown(parseAnswerInline(line)), expected, line);
});

test('the blocks of an answer', () => {
  const answers: [answer: string, blocks: unknown[]][] = [
    [
      'Here is how:\r\n1. Open **Settings**\r\n2. Pick a folder\r\n\r\nThen *play*.',
      [['Here is how:'], { 'from 1': ['Open <b>Settings</b>', 'Pick a folder'] }, ['Then <i>play</i>.']],
    ],
    ['3) c\n4) d', [{ 'from 3': ['c', 'd'] }]],
    ['- a\n  - b\n- c', [{ bullets: ['a'] }, ['  - b'], { bullets: ['c'] }]],
    ['- a\n1. b', [{ bullets: ['a'] }, { 'from 1': ['b'] }]],
    ['````\n- *a*\n```\n\n````\n- b', [['````', '- *a*', '```', '', '````'], { bullets: ['b'] }]],
    ['    - deep\n1234. long\n-joined', [['    - deep', '1234. long', '-joined']]],
    ['- a\n\t- b', [{ bullets: ['a'] }, ['\t- b']]],
    ['<img src=x onerror=alert(1)>', [['<img src=x onerror=alert(1)>']]],
    ['', []],
  ];
  for (const [answer, blocks] of answers) assert.deepEqual(parseAnswerBlocks(answer).map(outline), blocks, answer);
});

test('marks without end are read to their end, and a longer answer than anybody reads stands as it is', () => {
  const longest = 20_000;
  // A piece of three characters is repeated 6666 times, as the fraction is dropped, so each text
  // stays within the limit. Each is a single line and so has to give a single block.
  for (const piece of ['*', '**a ', '_', '`', '* a', '** ', '*a_']) {
    // A pattern that tries every pair of marks would still be at it tomorrow.
    assert.equal(parseAnswerBlocks(piece.repeat(longest / piece.length)).length, 1, piece);
  }
  // Eight characters 2500 times are exactly 20,000, which is still parsed. One letter more and the
  // whole text comes back as one plain line.
  const lines = '- **a**\n'.repeat(longest / 8);
  assert.equal(parseAnswerBlocks(lines)[0]?.type, 'list');
  assert.deepEqual(parseAnswerBlocks(`${lines}b`).map(outline), [[`${lines}b`]]);
});
