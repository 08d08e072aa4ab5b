/*
 * Checks the two decisions behind letting a player in without the host: whether the settings and
 * the song count allow it, and which facts still send the request to the host. The functions under
 * test are pure, so each test walks a table or varies one set of facts, with nothing to set up.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { answeredBefore, autoAcceptBlocked, shouldAutoAccept } from './auto-accept.ts';

test('players come in by themselves until the song that the host chose', () => {
  const on = { digital_auto_accept: 1 };
  const tenth = { ...on, digital_auto_accept_until: 'songs', digital_auto_accept_songs: 10 };
  // Songs are typed unknown because text counts too: '9' reads as 9. What cannot be read as a
  // whole number from 0 up becomes infinity, which is below no limit, so the answer is no.
  const cases: [settings: object | null, songs: unknown, wanted: boolean][] = [
    [null, 0, false],
    [{ digital_auto_accept: 0 }, 0, false],
    [on, 0, true],
    [on, 1, false],
    [tenth, 9, true],
    [tenth, '9', true],
    [tenth, 10, false],
    [{ ...tenth, digital_auto_accept_songs: 1.5 }, 9, true],
    [on, undefined, false],
    [on, '', false],
    [on, -1, false],
    [on, 0.5, false],
  ];
  for (const [settings, songs, wanted] of cases) {
    assert.equal(shouldAutoAccept(settings, songs), wanted, `${JSON.stringify(settings)} ${songs}`);
  }
});

test('the host decides when something speaks against it', () => {
  const facts = {
    answeredBefore: false,
    strangerAfterRemoval: false,
    connectionUsed: false,
    freeCards: 12,
    totalCards: 50,
    requested: 2,
  };
  // 12 free less 2 requested leaves 10, exactly a fifth of 50, and only less than that blocks.
  assert.equal(autoAcceptBlocked(facts), null, 'a fifth is left');
  assert.equal(autoAcceptBlocked({ ...facts, freeCards: 11 }), 'fewer than 20% of the cards would be left');
  // 0 - 0 < 0 is false, so an empty deck is blocked by its own check on totalCards.
  assert.match(autoAcceptBlocked({ ...facts, freeCards: 0, totalCards: 0, requested: 0 }) ?? '', /^fewer/);
  assert.match(autoAcceptBlocked({ ...facts, connectionUsed: true }) ?? '', /^this connection/);
  assert.match(autoAcceptBlocked({ ...facts, strangerAfterRemoval: true }) ?? '', /^a player was removed/);
  assert.match(autoAcceptBlocked({ ...facts, answeredBefore: true, connectionUsed: true }) ?? '', /^removed/);

  // Each entry lacks one id. A joiner with two nulls must not match those gaps, so both sides have
  // to be present before they are compared.
  const turnedAway = [
    { deviceId: 'phone', pass_id: null },
    { deviceId: null, pass_id: 'pass' },
  ];
  const cases: [joiner: object, known: boolean][] = [
    [{ deviceId: 'phone' }, true],
    [{ deviceId: 'other', passId: 'pass' }, true],
    [{ deviceId: null, passId: null }, false],
    [{ deviceId: 'other' }, false],
  ];
  for (const [joiner, known] of cases) assert.equal(answeredBefore(turnedAway, joiner), known, JSON.stringify(joiner));
});
