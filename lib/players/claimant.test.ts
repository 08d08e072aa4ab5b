/*
 * Checks how typed names and addresses are cleaned and how they decide which Pass somebody gets.
 * The decision works only on the passes handed to it, so the cases supply what a lookup would have
 * found by address, code or device.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { decidePassAction, isValidEmail, type KnownPass, normaliseDisplayName } from './claimant.ts';

test('a name is one line of at most 40 characters, whatever a phone sends', () => {
  // The emoji takes two UTF-16 units, so after 39 letters the cut at 40 leaves half of it, which
  // is removed too.
  const names: [unknown, string][] = [
    [' Sam\u0000\tLee\u00a0 \n', 'Sam Lee'],
    ['x'.repeat(60), 'x'.repeat(40)],
    [`${'x'.repeat(39)}🎤`, 'x'.repeat(39)],
    ['\u0007 \n', ''],
    [undefined, ''],
  ];
  for (const [typed, name] of names) assert.equal(normaliseDisplayName(typed), name);
});

test('an address is judged by its shape', () => {
  const valid = [' Sam@Example.COM ', 'a.b+c@d.e.fg'];
  // The long address has a fitting shape but comes to 256 characters, above the limit of 254.
  const invalid = [
    'sam@example',
    'sam@example.c',
    'sam lee@example.com',
    's@m@example.com',
    `${'x'.repeat(250)}@ab.cd`,
    null,
  ];
  // The filter hands back the strings as typed, because trimming and lower case happen only inside
  // the check.
  assert.deepEqual([...valid, ...invalid].filter(isValidEmail), valid);
});

const sam: KnownPass = { id: 'sam', email: 'sam@example.com', email_redacted: 0 };
const kim: KnownPass = { id: 'kim', email: 'kim@example.com', email_redacted: 0 };
const imported: KnownPass = { id: 'imported', email: null, email_redacted: 1 };

test('the address names a player, then the code; a phone never does', () => {
  // Flattens a decision to action, reason and pass ids, whichever of the two id fields it carries;
  // kinds with neither add none.
  const decide = (found: Parameters<typeof decidePassAction>[1], typed = {}) => {
    const decision = decidePassAction(
      { email: ' SAM@example.com', displayName: 'Sam', deviceId: 'phone', ...typed },
      found,
    );
    const { action, reason } = decision;
    const passes = 'passIds' in decision ? decision.passIds : 'passId' in decision ? [decision.passId] : [];
    return [action, reason, ...passes];
  };
  // In a conflict the Pass of the code comes first. Kim's code under Sam's address is ambiguous
  // because her Pass has another address, while the imported one has none to contradict it and is
  // linked. A known device changes only the reason for creating a Pass, and its null entry is
  // skipped.
  const cases: [ReturnType<typeof decide>, string[]][] = [
    [decide({}, { email: ' ' }), ['invalid', 'email-required']],
    [decide({}, { email: 'sam' }), ['invalid', 'email-invalid']],
    [decide({}, { displayName: ' ' }), ['invalid', 'name-required']],
    [decide({ byEmail: sam, byCode: sam }), ['link', 'email-match', 'sam']],
    [decide({ byEmail: sam, byCode: kim }), ['conflict', 'code-and-email-disagree', 'kim', 'sam']],
    [decide({ byCode: kim }), ['ambiguous', 'code-belongs-to-another-email', 'kim']],
    [decide({ byCode: imported }), ['link', 'code-match', 'imported']],
    [decide({ byDevice: [kim, null] }), ['create', 'new-email-on-known-device']],
    [decide({}), ['create', 'new-player']],
  ];
  for (const [decided, expected] of cases) assert.deepEqual(decided, expected);

  // Both passes are linked by code here, sam because the address agrees. Only the one that is
  // flagged and has no address takes the typed one.
  const filled = (pass: KnownPass) => {
    const decision = decidePassAction({ email: 'sam@example.com', displayName: 'Sam' }, { byCode: pass });
    return decision.action === 'link' && decision.fillsRedactedEmail;
  };
  assert.deepEqual([imported, sam].map(filled), [true, false]);
});
