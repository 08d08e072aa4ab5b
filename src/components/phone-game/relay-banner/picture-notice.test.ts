/*
 * Checks the wording of the notice about pictures that phones do not show, and when a notice that
 * was put away may return. Both work on the same pair of lists, refused and notSent, and the
 * difference between the two decides the advice, the retry and whether a hidden notice still
 * covers the new state.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { isCoveredBy, missingPictures, pictureNoticeText } from './picture-notice.ts';

test('pictures that phones are not shown are named, each with what can be done about it', () => {
  const both = pictureNoticeText({ refused: ['background picture'], notSent: ['logo'], trying: false });
  assert.deepEqual(both, {
    text: [
      "The game is running normally, but the background picture and logo are not showing on players' phones.",
      'The game service would not take the background picture. Choose a different picture on the Card Themes page, or carry on without.',
      'The internet connection here was too slow to send the logo. Try again when the connection is better, or carry on without.',
    ].join('\n\n'),
    canRetry: true,
    trying: false,
  });
  const again = pictureNoticeText({ refused: [], notSent: ['logo', 'card panel picture'], trying: true });
  assert.match(again?.text ?? '', /\n\nSending them again\. This notice goes when they have arrived\.$/);
  // A picture in both lists counts as refused only. Nothing is left to send again, so canRetry and
  // trying are false although trying was passed as true.
  const one = pictureNoticeText({ refused: ['logo'], notSent: ['logo'], trying: true });
  assert.match(one?.text ?? '', /^The game .* the logo is not .*\n\nThe game service would not take it\./);
  assert.deepEqual([one?.canRetry, one?.trying], [false, false]);
  // A name of 41 characters is not taken up, which leaves nothing to tell.
  assert.equal(pictureNoticeText({ refused: ['x'.repeat(41)], notSent: [], trying: false }), null);
  assert.equal(pictureNoticeText(null), null);
});

test('a notice that was put away comes back for a new picture only', () => {
  const hidden = missingPictures({ refused: [], notSent: ['logo'] });
  assert.ok(isCoveredBy(hidden, missingPictures({ refused: [], notSent: ['logo'] })));
  assert.ok(!isCoveredBy(hidden, missingPictures({ refused: [], notSent: ['logo', 'background picture'] })));
  // The same logo, but now refused and no longer just unsent: that is news, so the notice comes
  // back.
  assert.ok(!isCoveredBy(hidden, missingPictures({ refused: ['logo'], notSent: [] })));
  assert.ok(!isCoveredBy(hidden, missingPictures({ refused: 7, notSent: null })));
});
