/*
 * Pins the wording and layout of the export dialogs: how long lists and long songs are cut, and
 * which paragraphs drop out when they have nothing to say.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { directTextWarning, fallbackOffer, noFontWarning, overflowWarning, shortenForDialog } from './export-texts.ts';

test('a long list names eight and counts the rest', () => {
  // Nine problems are one more than a list shows, so the last becomes "…and 1 more". The same two
  // characters in each still give one line of advice per script.
  const problems = Array.from({ length: 9 }, (_, i) => ({ label: `Song ${i}`, chars: ['ก', 'あ'] }));
  assert.equal(
    noFontWarning(problems).detail,
    `No font installed on this computer has the characters shown in brackets, so they will print as empty boxes:

• Song 0  (ก あ)
• Song 1  (ก あ)
• Song 2  (ก あ)
• Song 3  (ก あ)
• Song 4  (ก あ)
• Song 5  (ก あ)
• Song 6  (ก あ)
• Song 7  (ก あ)
…and 1 more

Install a font for them, then export again:
• Thai: install Noto Sans Thai
• Japanese: install Noto Sans JP

Free fonts for every language: https://fonts.google.com/noto`,
  );
});

test('songs are cut between characters, and the size is the theme’s', () => {
  assert.equal(shortenForDialog('a'.repeat(70), 70), 'a'.repeat(70));
  // This emoji is three code points but counts as one character: of 100, 69 stay and the ellipsis
  // makes 70.
  assert.equal(shortenForDialog('👩‍👧'.repeat(100), 70), `${'👩‍👧'.repeat(69)}…`);
  const { detail } = overflowWarning(['x'.repeat(100)], 8.5);
  assert.match(detail, /^Even at the smallest text size \(8\.5pt\) these do not fit/);
  assert.ok(detail.includes(`\n\n• ${'x'.repeat(69)}…\n\nShorten`));
});

test('only the parts that have something to say are there', () => {
  assert.match(
    directTextWarning([], ['שיר השירים']).detail,
    /^These Hebrew titles .*:\n\n• שיר השירים\n\nThe card font covers/,
  );
  // Without a theme or lost pictures, only the reason and the question remain.
  assert.equal(fallbackOffer('It failed.').detail.split('\n\n').length, 2);
  assert.match(
    fallbackOffer('It failed.', 'Neon').detail,
    /^It failed\.\n\nThe older renderer .* standard look, not "Neon"\.\n\nMake it/,
  );
});
