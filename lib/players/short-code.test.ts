/*
 * Covers the shared code functions together with the player and venue codes built on them. Typed
 * text must fold to a whole code or to nothing, generated codes must survive that same folding,
 * and the number of draws must stay bounded when codes are in use.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { generatePlayerCode, isPlayerCode, normalisePlayerCode } from './player-code.ts';
import { ALPHABET, generateCode, isCode, normaliseCode } from './short-code.ts';
import { generateVenueCode, normaliseVenueCode } from './venue-code.ts';

test('a typed player code is folded onto the alphabet, whole or not at all', () => {
  const typed: [unknown, string][] = [
    ['7k3 m9p', '7K3M9P'],
    ['ab.cd_ef', 'ABCDEF'],
    ['OIL-BQX', '011BQX'],
    [' 7K3M9PX\n', '7K3M9PX'],
    ['0123456789', '0123456789'],
    ['7K3M9', ''],
    ['7K3M9PX7K3M', ''],
    ['7K3MuP', ''],
    ['7K3M9P!', ''],
    [7123456, ''],
    [undefined, ''],
  ];
  for (const [input, code] of typed) assert.equal(normalisePlayerCode(input), code, `typed ${input}`);
  assert.equal(normaliseVenueCode('7k3m-9pxq'), '7K3M9PXQ');
  assert.equal(normaliseVenueCode('7k3m9p'), '');
  assert.equal(isPlayerCode('7k3m9p'), false, 'a code as typed is not yet a code');
});

test('every generated code is a code and reads back as itself', () => {
  const drawn = new Set<string>();
  for (let round = 0; round < 500; round += 1) {
    const code = generateVenueCode(drawn);
    assert.ok(isCode(code, 8) && normaliseCode(code, 8) === code, code);
    drawn.add(code);
  }
  assert.equal(drawn.size, 500);
  // 500 codes of 8 are 4000 characters, about 125 for each of the 32, so one that is missing
  // points to a broken draw.
  assert.equal(new Set([...drawn].join('')).size, ALPHABET.length, 'every character comes up');
});

test('draws are bounded; player codes widen before they fail, venue codes do not', () => {
  // `all` claims that every code is in use, and so counts each draw that is made.
  let draws = 0;
  const all = () => {
    draws += 1;
    return true;
  };
  const drawsOf = (work: () => unknown) => {
    draws = 0;
    work();
    return draws;
  };
  assert.equal(
    drawsOf(() => assert.equal(generateCode(6, all), null)),
    20,
  );
  assert.equal(
    drawsOf(() => assert.throws(() => generateVenueCode(all), /^Error: Could not generate an unused venue code$/)),
    20,
  );
  // Five lengths, 6 to 10, with 20 draws at each, make 100.
  assert.equal(
    drawsOf(() => assert.throws(() => generatePlayerCode(all), /^Error: Could not generate an unused player code$/)),
    100,
  );
  assert.equal(generatePlayerCode((code) => code.length === 6).length, 7);
  assert.equal(generatePlayerCode().length, 6);
});

test('codes in use may come as a set or as a list', () => {
  const others = [...ALPHABET].filter((character) => character !== 'Q');
  // One draw hits Q once in 32 times. The usual 20 draws would miss it more often than not, hence
  // 5000.
  for (const taken of [others, new Set(others)]) assert.equal(generateCode(1, taken, 5000), 'Q');
});
