/*
 * Pins how characters are recovered from a PDF's bytes, from the font maps and `/ActualText`
 * entries up to whole files and the final list of missing ones. The small builders below assemble
 * just enough of a PDF to be searched, with damage where a test wants it.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { deflateSync } from 'node:zlib';
import { charsFromActualText, charsFromCMap, charsInPdf, missingFromPdf } from './pdf-text-chars.ts';

const sorted = (characters: Set<string>) => [...characters].sort().join('');

test('the characters that a font map names', () => {
  // In turn: a surrogate pair, an empty and an odd-length target that add nothing, a range
  // counting up from A, a range with a list, a reversed range, one that stops at U+FFFF, and a
  // section without its end.
  const cases: [map: string, characters: string][] = [
    ['beginbfchar <01> <0041> <02> <D83D DE00> <03> <> <04> <00420043> <05> <004> endbfchar', 'ABC😀'],
    ['beginbfrange <0010> <0012> <0041> endbfrange', 'ABC'],
    ['beginbfrange <0010> <0011> [<0058> <0059>] <0012> <0012> <005A> endbfrange', 'XYZ'],
    ['beginbfrange <0012> <0010> <0041> endbfrange', ''],
    ['beginbfrange <0010> <0012> <FFFF> endbfrange', '\uffff'],
    ['beginbfchar <01> <0041>', ''],
  ];
  for (const [map, characters] of cases) assert.equal(sorted(charsFromCMap(map, new Set())), characters, map);
  // The range spans over 16 million codes, yet yields no more than the 65,536 values of 16 bits.
  assert.equal(charsFromCMap('beginbfrange <000000> <FFFFFF> <0000> endbfrange', new Set()).size, 65_536);
});

test('the characters that a page names for joined letters', () => {
  // Octal \376\377 is the UTF-16 mark FE FF, so \006\047 reads as U+0627. Without the mark each
  // byte is a character, and the unknown escape \q keeps its backslash.
  const cases: [content: string, characters: string][] = [
    ['/ActualText <FEFF0627>', '\u0627'],
    ['/ActualText<FEFF 06 27 0>', '\u0627'],
    ['/ActualText (\\376\\377\\006\\047)', '\u0627'],
    ['/ActualText (\\(a\\)\\q\\053)', '()+\\aq'],
    ['/ActualText <E9>', 'é'],
    ['/ActualText 7', ''],
  ];
  for (const [content, characters] of cases) assert.equal(sorted(charsFromActualText(content, new Set())), characters);
});

const map = (character: string) =>
  `begincmap beginbfchar <01> <${character.charCodeAt(0).toString(16).padStart(4, '0')}> endbfchar`;
const stream = (dictionary: string, data: Buffer | string, end = '\nendstream') =>
  Buffer.concat([Buffer.from(`1 0 obj <<${dictionary}>> stream\n`), Buffer.from(data), Buffer.from(`${end} endobj\n`)]);
const pdf = (...streams: Buffer[]) => Buffer.concat([Buffer.from('%PDF-1.4\n'), ...streams]);

test('a PDF is read past what is damaged in it', () => {
  const packed = deflateSync(map('B'));
  const long = deflateSync(`${map('C')}${' '.repeat(50_000)}0.2718281828459045`);
  const file = pdf(
    stream('/Length 12 0 R', map('A')),
    stream(`/Length1 9/Length ${packed.length}/Filter/FlateDecode`, packed, ''),
    stream('/Filter/FlateDecode', 'not compressed at all'),
    stream('/Filter/FlateDecode', long.subarray(0, long.length - 8)),
    stream('/Filter/DCTDecode', map('Q')),
    stream('', '/Span<</ActualText(D)>>BDC'),
    stream('/Length 99999', map('X')),
    stream('', map('Y')),
  );
  // A is found though its length is a mere reference, and C though its data is cut short. Q sits
  // in a picture stream, and X claims a length past the end of the file; neither it nor Y after it
  // counts.
  assert.equal(sorted(charsInPdf(file)), 'ABCD');
});

test('only visible characters that the file lacks are missing, by the name of their text', () => {
  const item = (label: string, text: string) => ({ label, text, font: 'Helvetica' });
  // The space, the variation selector and the joiner are not reported, and both texts named One
  // share an entry.
  const items = [item('One', 'A ❤\uFE0F'), item('Two', 'AZ'), item('One', '❤Z\u200d'), item('Three', 'A')];
  assert.deepEqual(missingFromPdf(pdf(stream('', map('A'))), items), [
    { label: 'One', chars: ['❤', 'Z'] },
    { label: 'Two', chars: ['Z'] },
  ]);
  // A file that yields no characters at all gives nothing to compare with, so nothing is reported.
  assert.deepEqual(missingFromPdf(pdf(stream('', 'no maps')), items), []);
});
