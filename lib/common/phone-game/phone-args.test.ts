/*
 * Runs `phoneArgs` over a table of argument lists, each paired with the data and answer function
 * it must yield, down to an empty list.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { phoneArgs } from './phone-args.ts';

test('what a phone sends is read whatever stands around it', () => {
  const answer = () => {};
  const data = { playerId: 'p1' };
  const cases: [unknown[], ReturnType<typeof phoneArgs>][] = [
    [[data, answer], { data, answer }],
    [[answer], { data: {}, answer }],
    [[data, 'more', answer], { data, answer }],
    [[data, 'no function'], { data, answer: null }],
    [[['a list'], answer], { data: {}, answer }],
    [[null], { data: {}, answer: null }],
    [[], { data: {}, answer: null }],
  ];
  // Strict `deepEqual` compares functions by identity, so `answer` must be the very function that
  // was sent.
  for (const [sent, read] of cases) assert.deepEqual(phoneArgs(sent), read);
});
