/*
 * Checks what is left of a typed name once direction marks and outer spaces are gone.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { seenName } from './seen-name.ts';

test('a name has something to see, and turns nothing around', () => {
  // The joiner inside the emoji survives, because only direction marks are removed; on its own it
  // counts as nothing to see.
  const names: [typed: string, name: string][] = [
    [' Sam ', 'Sam'],
    ['\u202eSam?\u202c', 'Sam?'],
    ['\u2067محمد\u2069', 'محمد'],
    ['👩‍🎤', '👩‍🎤'],
    ['!', '!'],
    ['\u200b\u200d', ''],
    ['\u3164\u2800\u00ad', ''],
    [' \u202e ', ''],
  ];
  for (const [typed, name] of names) assert.equal(seenName(typed), name);
});
