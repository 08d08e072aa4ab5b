/*
 * Drives a PictureWatch on a mocked clock against a relay that is only a plain object, and checks
 * what the host is told and which pictures are asked after. The tests hand over settings, report
 * trouble, change what the relay holds and let time pass until the watch looks again. Its checks
 * come 15 seconds apart, or 4 seconds after a try again, so the times passed here are chosen to
 * end just before a check or to reach one.
 */
import assert from 'node:assert/strict';
import { afterEach, beforeEach, mock, test } from 'node:test';
import { pass, settle } from '../../test/support/scripted-relay.ts';
import type { PictureProblem } from '../common/relay/host-status.ts';
import type { GameMeta, PictureSlot } from '../vendor/relay-host/index.ts';
import type { PictureReport } from './open-game.ts';
import { PictureWatch } from './picture-watch.ts';

// Date has to be mocked along with setTimeout, as the watch works out ages from Date.now() when a
// timer fires. The watch is made inside each test, after this has run.
beforeEach(() => mock.timers.enable({ apis: ['setTimeout', 'Date'], now: 1_000_000 }));
afterEach(() => mock.timers.reset());

const MINUTE = 60_000;
const picture = (letter: string) => ({ contentType: 'image/webp', data: Buffer.from(letter) });
const [a, b, c] = [picture('a'), picture('b'), picture('c')];

/** A game whose relay answers as `holds` says: by slot, or false. */
const watched = () => {
  const told: (PictureProblem | null)[] = [];
  const asked: string[] = [];
  const state = { game: {} as object | null, holds: {} as Partial<Record<PictureSlot, boolean | null>> };
  const watch = new PictureWatch({
    game: () => state.game,
    holds: async (_game, slot, { data }) => {
      asked.push(`${slot} ${data}`);
      // A slot left out of `holds` counts as not shown (false), while one set to null stands for a
      // relay that cannot tell. The two must stay apart, since only false makes the watch report a
      // picture as lost.
      return state.holds[slot] ?? (slot in state.holds ? null : false);
    },
    currentMeta: () => ({}),
    onProblem: (problem) => told.push(problem),
  });
  const hand = (meta: GameMeta) => {
    // Handing over only records the settings; it is `tell` that reports a change and starts the
    // timer for the next check.
    watch.handed(meta);
    watch.tell();
  };
  const report = (kind: PictureReport['kind'], ...slots: PictureSlot[]) => watch.report({ kind, slots });
  return { watch, told, asked, state, hand, report };
};

const problem = (refused: string[], notSent: string[] = [], trying = false) => ({ refused, notSent, trying });

test('what phones are not shown is named until they are, or the host has changed it', async () => {
  const { watch, told, state, hand, report } = watched();
  hand({ logo: a, background: b });
  report('refused', 'logo');
  // The logo is already refused, so this leaves it there and only the background becomes not sent.
  report('not-sent', 'background', 'logo');
  assert.deepEqual(watch.problem, problem(['logo'], ['background picture']));
  hand({ logo: a, background: c });
  assert.deepEqual(watch.problem, problem(['logo'], ['background picture']), 'another picture, no better connection');
  // The timer started by the first `hand` is not restarted by later ones, so its check falls due
  // at 14,500 + 500 ms.
  await pass(14_500);
  state.holds = { background: true };
  await pass(500);
  assert.deepEqual(watch.problem, problem(['logo']));
  hand({ logo: b, background: c });
  assert.equal(watch.problem, null);
  hand({ logo: a });
  assert.deepEqual(watch.problem, problem(['logo']), 'chosen again, it is dropped without a word from the relay');
  watch.forget();
  assert.equal(told.at(-1), null);
  // One for each change: logo refused, background missing, background arrived, logo replaced,
  // refused logo chosen again, game forgotten. The second `hand` changed nothing in the problem
  // and told nothing.
  assert.equal(told.length, 6);
  hand({ logo: a });
  assert.equal(watch.problem, null, 'the next game may have another relay');
});

test('a refusal that comes late is put right by what the relay holds', async () => {
  const { watch, state, hand, report } = watched();
  hand({ background: a });
  hand({ background: b });
  // Blamed on `b`, the picture in use, until the check finds that the relay holds it. The blame
  // then passes to `a`, handed over within the five minutes before the refusal.
  report('refused', 'background');
  state.holds = { background: true };
  await pass(15_000);
  assert.equal(watch.problem, null);
  state.holds = {};
  hand({ background: a });
  assert.deepEqual(watch.problem, problem(['background picture']), 'it was about the one before');

  hand({ logo: c });
  hand({});
  // No logo is in use by now, so there is nothing to name, but `c` is remembered as the last one
  // handed over.
  report('refused', 'logo');
  assert.equal(watch.problem, null);
  hand({ logo: c });
  assert.deepEqual(watch.problem, problem(['logo']));
});

test('Try again says so until the picture has arrived, for two minutes at most', async () => {
  const { watch, told, asked, state, hand, report } = watched();
  const tryAgain = () => watch.tryAgain(() => hand({ background: a }));
  hand({ background: a });
  report('not-sent', 'background');
  tryAgain();
  assert.deepEqual(watch.problem, problem([], ['background picture'], true));
  await pass(4000);
  assert.deepEqual(asked, ['background a']);
  // Checks follow at 4 s and then every 15 s, so the first one past two minutes comes at 4 + 8 ×
  // 15 = 124 s, where this ends.
  await pass(2 * MINUTE);
  assert.deepEqual(watch.problem, problem([], ['background picture']));
  tryAgain();
  state.holds = { background: true };
  await pass(4000);
  assert.equal(watch.problem, null);
  assert.deepEqual(
    told.map((said) => said?.trying),
    [false, true, false, true, undefined],
  );
});

test('a picture that was lost without a word is looked for once, after three minutes', async () => {
  const { watch, asked, state, hand } = watched();
  state.holds = { logo: true };
  // The empty card panel picture has no bytes, so it is never looked for and never named as
  // missing.
  hand({ logo: a, background: b, cardBackground: picture('') });
  await pass(3 * MINUTE - 500);
  assert.deepEqual(asked, []);
  await pass(15_000);
  assert.deepEqual(watch.problem, problem([], ['background picture']));
  state.holds = { logo: true, background: true };
  await pass(15_000);
  asked.length = 0;
  await pass(10 * MINUTE);
  assert.deepEqual(asked, []);

  state.holds = { logo: null };
  hand({ logo: a });
  // An unanswered look is repeated at each check from three minutes on, and given up once the
  // settings are ten minutes old.
  await pass(10 * MINUTE + 15_000);
  assert.equal(watch.problem, null, 'a relay that cannot be asked proves nothing');
  asked.length = 0;
  await pass(10 * MINUTE);
  assert.deepEqual(asked, []);
});

test('an answer about a game that is over says nothing of the next one', async () => {
  const { watch, told, state, hand, report } = watched();
  hand({ logo: a });
  report('not-sent', 'logo');
  state.holds = { logo: true };
  // Ticking without settling leaves the check waiting for its answer, so the game can be exchanged
  // in between.
  mock.timers.tick(15_000);
  state.game = {};
  await settle();
  assert.deepEqual(watch.problem, problem([], ['logo']));
  state.game = null;
  await pass(MINUTE);
  assert.equal(told.length, 1);
});
