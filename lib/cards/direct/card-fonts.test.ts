/*
 * Checks the card fonts by writing real documents and reading the PDF source, and checks that
 * characters without a glyph are reported. Compression is off where the output is searched, or the
 * patterns could miss what they look for.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { createCardDocument, findUnprintableText } from './card-fonts.ts';

test('the card fonts are embedded under the standard names', async () => {
  const document = createCardDocument({ compress: false });
  document.text('Привет').font('Helvetica-Bold').text('Ελλάδα').font('Helvetica').text('Ő').end();
  const written = Buffer.concat(await document.toArray()).toString('latin1');
  // An embedded subset's name carries a tag of capitals and a plus sign, which is cut off before
  // comparing.
  const names = new Set(written.match(/\/FontName \/[A-Z]+\+\S+/g)?.map((name) => name.split('+')[1]));
  assert.deepEqual([...names].sort(), ['Arimo-Bold', 'Arimo-Regular']);
  assert.equal(written.match(/\/FontFile2/g)?.length, 2);
});

test('the box for a missing character is drawn as wide as it is measured', async () => {
  const document = createCardDocument({ compress: false });
  // At size 1000 a measured width is in the same thousandths of the font size as the PDF's width
  // table, whose first entry is glyph 0, the box.
  const measured = document.fontSize(1000).widthOfString('日');
  document.text('日').end();
  const [, drawn] = /\/W \[0 \[([\d.]+)/.exec(Buffer.concat(await document.toArray()).toString('latin1')) ?? [];
  assert.equal(Number(drawn), measured);
});

test('characters that the card fonts lack are named once for each text', () => {
  const document = createCardDocument();
  const item = (label: string, text: string, font = 'Helvetica') => ({ label, text, font });
  // The variation selector and the joiner inside the emoji are invisible, so neither is reported.
  const items = [
    item('Love', 'Love ❤\uFE0F 日本', 'Helvetica-Bold'),
    item('Family', '👩‍👧 日'),
    item('Love', '日本語'),
    item('Fine', 'Dvořák Ωμέγα שלום'),
  ];
  assert.deepEqual(findUnprintableText(document, items), [
    { label: 'Love', chars: ['❤', '日', '本', '語'] },
    { label: 'Family', chars: ['👩', '👧', '日'] },
  ]);
  // The default font is opened at creation, so a wrong folder fails there and not at the first
  // text.
  assert.throws(() => createCardDocument({}, '/no/such/folder'));
  assert.throws(() => findUnprintableText(document, [item('Odd', 'x', '/no/such/font.ttf')]));
});
