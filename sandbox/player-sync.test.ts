/*
 * Plays three computers against the player-sync routes over HTTP, two of one organisation and one
 * of none. The steps build on each other: what one computer posts is read by the other, and the
 * notification counts rest on the players and attendance posted before.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { seedRules } from '../lib/common/competitions/scoring.ts';
import { TRIAL_ORGANISATION } from './profiles.ts';
import { startSandbox } from './server.ts';

const sandbox = await startSandbox();
test.after(sandbox.close);

/** A computer of a business, signed in. */
const computer = (organisation_id: string | null) => {
  // A random address keeps the accounts apart, even where two computers share an organisation.
  const email = `${crypto.randomUUID()}@harbour.example`;
  const account = sandbox.accounts.add({
    email,
    businessname: 'Harbour',
    firstname: '',
    lastname: '',
    organisation_id,
  });
  const { token } = sandbox.accounts.signIn(account, 'laptop');
  return async (method: string, path: string, body?: object) => {
    const answer = await fetch(`${sandbox.url}/player-sync/${path}`, {
      method,
      headers: { Authorization: `Bearer ${token}` },
      ...(body && { body: JSON.stringify(body) }),
    });
    // Status and body are merged into one object, so a single deepEqual checks both.
    return { status: answer.status, ...((await answer.json()) as object) };
  };
};

const night = { gig_date: '2026-12-04', venue_id: 'crown', voided_at: null };
const cup = { scope: 'all_venues', starts_on: null, ends_on: null, rules: seedRules('cup'), multipliers: [] };
const played = (id: string, pass_code: string, cards_played: number) => ({ ...night, id, pass_code, cards_played });

test('the computers of a business share its players and standings', async () => {
  const [monday, thursday, solo] = [TRIAL_ORGANISATION.id, TRIAL_ORGANISATION.id, null].map(computer);
  assert.ok(monday && thursday && solo);
  assert.equal((await solo('GET', 'players')).status, 409);

  // ADA is sent as deleted: her attendance still counts in the standings, but she is neither
  // listed nor notified.
  const pass = (code: string, deleted_at: string | null = null) => ({ id: code, code, display_name: code, deleted_at });
  await monday('POST', 'batch', {
    competitions: [{ id: 'cup', ...cup }],
    passes: [pass('SAM'), pass('KIM'), pass('ADA', '2026')],
    attendance: [played('1', 'SAM', 2), played('2', 'KIM', 4), played('3', 'ADA', 1)],
  });
  // Record 5 is skipped because nobody has sent a Pass for LEE. Record 6 is accepted but voided,
  // so its 9 cards add nothing and SAM stays at 2 + 2 = 4.
  const attendance = [played('4', 'SAM', 2), played('5', 'LEE', 9), { ...played('6', 'SAM', 9), voided_at: '2026' }];
  assert.deepEqual(await thursday('POST', 'batch', { attendance }), {
    status: 200,
    rejected: [],
    skipped: [{ id: '5' }],
  });

  const standing = (position: number, code: string, points: number, games_played: number) => ({
    position,
    code,
    display_name: code,
    points,
    games_played,
    cards_played: points,
    wins: 0,
  });
  assert.deepEqual(await thursday('GET', 'competitions/cup/standings'), {
    status: 200,
    standings: [standing(1, 'KIM', 4, 1), standing(1, 'SAM', 4, 2), standing(3, 'ADA', 1, 1)],
  });
  // A deletion travels as an ordinary record with a status, and the standings then answer as if
  // the competition had never been sent.
  await monday('POST', 'batch', { competitions: [{ id: 'cup', ...cup, status: 'deleted' }] });
  assert.deepEqual(await monday('GET', 'competitions/cup/standings'), { status: 200, standings: [], unsynced: true });

  const players = [pass('SAM'), pass('KIM')].map(({ code, display_name }) => ({ code, display_name }));
  assert.deepEqual(await thursday('GET', 'players'), { status: 200, players });

  const notify = (requestId: string, more = {}) =>
    thursday('POST', 'push-broadcast', { requestId, body: 'Bingo tonight', venueId: 'crown', ...more });
  const counts = (answer: object) => {
    const { recipients, remainingToday, duplicate, code } = answer as Record<string, unknown>;
    return [recipients, remainingToday, duplicate ?? code];
  };
  // A preview spends nothing, so both previews still show 2 remaining. SAM and KIM were at the
  // crown, and nobody was at the anchor.
  assert.deepEqual(counts(await notify('', { preview: true })), [2, 2, undefined]);
  assert.deepEqual(counts(await notify('', { preview: true, venueId: 'anchor' })), [0, 2, undefined]);
  assert.deepEqual(counts(await notify('first')), [2, 1, undefined]);
  // Repeating a request id is answered as a duplicate and leaves the remaining count at 1.
  assert.deepEqual(counts(await notify('first')), [2, 1, true]);
  assert.deepEqual(counts(await notify('second')), [2, 0, undefined]);
  // Two broadcasts have been counted by now, so a new id is refused.
  assert.deepEqual(counts(await notify('third')), [undefined, undefined, 'broadcast-limit']);
});
