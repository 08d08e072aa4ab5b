/*
 * Pins how the renderer is chosen, which words a card falls back to, and the order of the print
 * warnings. The environment is passed in as an object, so the machine's own setting plays no part.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { cardContent, cardPdfRenderer, printReportWarnings } from './card-print.ts';

test('cards are drawn directly only when that is asked for', () => {
  const renderer = (word?: string) => cardPdfRenderer({ TAVELO_PDF_RENDERER: word });
  assert.deepEqual(['direct', 'DIRECT'].map(renderer), ['direct', 'direct']);
  // Case is ignored, but the word is not trimmed: ' direct' gives 'html', just as a misspelling
  // does.
  assert.deepEqual([undefined, '', 'html', 'dirct', ' direct'].map(renderer), Array(5).fill('html'));
});

test('the words of a card fall back to the standard ones', () => {
  assert.deepEqual(cardContent(undefined, 'Friday'), {
    playlistName: 'Friday',
    headerText: '',
    displayOption: 'Artist - Title',
  });
  assert.equal(cardContent({ header_text: null, display_option: 'Title Only' }, '').displayOption, 'Title Only');
});

test('what printed differently is told in order: fonts, header, free square', () => {
  assert.deepEqual(printReportWarnings(undefined), []);
  // A bare string is no array, so it names no font instead of being spread into letters.
  assert.deepEqual(printReportWarnings({ missingFonts: 'Inter' }), []);
  const told = printReportWarnings({ freeOverflow: true, headerOverflow: true, missingFonts: ['Inter', 'Lato'] });
  assert.deepEqual(
    told.map((sentence) => sentence.split(' ').slice(0, 3).join(' ')),
    ['Font "Inter" is', 'Font "Lato" is', 'The playlist name', 'The free-space text'],
  );
});
