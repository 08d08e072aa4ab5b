/*
 * Checks the choice of the screen for the room, the reading of a stored choice, and the search for
 * the screen under a window. The screens are plain objects laid out side by side, and the cases
 * refer to them by id. Each case gives the screens, the one the console is on and perhaps the
 * host's choice, and expects a verdict together with a screen.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { displayUnder, parseVenueChoice, pickVenueDisplay } from './venue-display.ts';

const laptop = { id: 1, label: 'Laptop', internal: true, bounds: { x: 0, y: 0, width: 1920, height: 1080 } };
const projector = { id: 2, label: 'Projector', bounds: { x: 1920, y: 0, width: 1280, height: 720 } };
const tv = { id: 3, label: 'TV', bounds: { x: 3200, y: 0, width: 1920, height: 1080 } };
/**
 * Keeps the projector's id but moves it to x 0, so that its area lies wholly within the laptop's.
 */
const mirror = { ...projector, bounds: { ...projector.bounds, x: 0 } };
/**
 * The label is empty, so the cases expect a choice to be found by its id.
 */
const choose = (id: number) => ({ id, label: '' });

/**
 * "on" is the id of the console's screen and "venue" the id expected for the room. A choice that
 * mirrors the console's screen counts as the console's own, and the TV is taken instead. With the
 * console on screen 2 and a choice that is missing, 'console-on-tv' is expected rather than
 * 'chosen-missing'.
 */
const cases = [
  { what: 'one screen', displays: [laptop], on: 1, verdict: 'single', venue: undefined },
  { what: 'a mirrored projector', displays: [laptop, mirror], on: 1, verdict: 'mirrored', venue: undefined },
  { what: 'a mirrored choice', displays: [laptop, mirror, tv], on: 1, choice: 2, verdict: 'chosen-console', venue: 3 },
  { what: 'no screen', displays: [], on: null, verdict: 'single', venue: undefined },
  { what: 'console on the laptop', displays: [laptop, projector], on: 1, verdict: 'ok', venue: 2 },
  { what: 'console on the TV', displays: [laptop, projector], on: 2, verdict: 'console-on-tv', venue: 1 },
  { what: 'first external screen', displays: [laptop, projector, tv], on: 1, verdict: 'ok', venue: 2 },
  { what: 'external before built-in', displays: [laptop, projector, tv], on: 2, verdict: 'ok', venue: 3 },
  { what: "the host's choice", displays: [laptop, projector, tv], on: 1, choice: 3, verdict: 'ok', venue: 3 },
  {
    what: 'a choice that is unplugged',
    displays: [laptop, projector],
    on: 1,
    choice: 3,
    verdict: 'chosen-missing',
    venue: 2,
  },
  {
    what: "the console's own screen",
    displays: [laptop, projector],
    on: 1,
    choice: 1,
    verdict: 'chosen-console',
    venue: 2,
  },
  { what: 'a choice on the laptop', displays: [laptop, projector], on: 2, choice: 1, verdict: 'ok', venue: 1 },
  {
    what: 'a bad choice on the TV',
    displays: [laptop, projector],
    on: 2,
    choice: 9,
    verdict: 'console-on-tv',
    venue: 1,
  },
  { what: 'an unknown console screen', displays: [laptop, projector], on: 7, verdict: 'ok', venue: 2 },
];

for (const { what, displays, on, choice, verdict, venue } of cases) {
  test(`The room's screen: ${what}`, () => {
    const pick = pickVenueDisplay(displays, on, choice ? choose(choice) : null);
    assert.deepEqual([pick.verdict, pick.display?.id], [verdict, venue]);
    // The laptop is expected only when the console is on the TV, and is then the same screen as
    // the one picked for the room.
    assert.equal(pick.laptop?.id, verdict === 'console-on-tv' ? venue : undefined);
  });
}

test('Screens without a name are told apart by where they are built in', () => {
  const { displays } = pickVenueDisplay(
    [
      { id: 1, internal: true },
      { id: 2, label: '' },
    ],
    1,
    null,
  );
  // A missing label and an empty one are treated alike, and a screen without bounds has width 0.
  assert.deepEqual(
    displays.map(({ label, width }) => [label, width]),
    [
      ['Built-in display', 0],
      ['External display', 0],
    ],
  );
});

test('A stored choice that cannot be read means the automatic one', () => {
  // '{}' and '7' are valid JSON but hold no id, so parsing alone is not enough.
  for (const stored of [null, '', 'not JSON', '{}', '{"id":null}', '7']) assert.equal(parseVenueChoice(stored), null);
  assert.deepEqual(parseVenueChoice('{"id":2,"label":"TV"}'), { id: 2, label: 'TV' });
});

test('A window is on the screen that holds most of it', () => {
  const displays = [laptop, projector];
  // The window reaches from x 1800 to 2600: 120 pixels of its width are on the laptop and 680 on
  // the projector. In the next case it ends at 2000, which leaves 720 on the laptop and 80 on the
  // projector.
  assert.equal(displayUnder(displays, { x: 1800, y: 0, width: 800, height: 600 }), projector);
  assert.equal(displayUnder(displays, { x: 1200, y: 0, width: 800, height: 600 }), laptop);
  // A window that touches no screen gets undefined, not the nearest one.
  assert.equal(displayUnder(displays, { x: -32000, y: -32000, width: 160, height: 28 }), undefined);
});
