/*
 * Checks the guide's parsers by writing what they return in a compact form and comparing it with
 * the form expected for each source text. One table of rows goes through the inline parser, the
 * other through the block parser, whose blocks are reduced by helpers that call each other for
 * nested content. Heading ids have a test of their own, since an id depends on the headings before
 * it.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { type GuideBlock, parseGuideBlocks } from './blocks.ts';
import { type GuideInline, parseGuideInline } from './inline.ts';
import type { GuideList } from './list.ts';

/**
 * Text is not escaped, so a tag typed in the source looks the same here as a parsed mark.
 */
const shown = (inlines: readonly GuideInline[]): string =>
  inlines
    .map((inline) => {
      if (inline.t === 'text') return inline.v;
      if (inline.t === 'code') return `<code>${inline.v}</code>`;
      return inline.t === 'link'
        ? `<a ${inline.href}>${shown(inline.c)}</a>`
        : `<${inline.t}>${shown(inline.c)}</${inline.t}>`;
    })
    .join('');

/**
 * An item without children becomes a bare string, one with children an array that starts with its
 * own text.
 */
const listOutline = ({ ordered, items }: GuideList): unknown => ({
  [ordered ? 'numbers' : 'bullets']: items.map(({ content, children }) =>
    children.length ? [shown(content), ...children.map(listOutline)] : shown(content),
  ),
});

const outline = (block: GuideBlock): unknown => {
  switch (block.t) {
    case 'h':
      return `${block.level} ${block.text} #${block.id}`;
    case 'p':
      return shown(block.c);
    case 'list':
      return listOutline(block);
    case 'table':
      return { table: [block.head, ...block.rows].map((row) => row.map(shown)) };
    case 'callout':
      return { [block.kind]: block.blocks.map(outline) };
  }
};

test('the marks within a line', () => {
  // Bold ends at the next pair of stars even inside backticks, and a link's address ends at the
  // first closing bracket, so "b(c)d" yields the address "b(c" and leaves "d)" as text.
  const lines: [line: string, shown: string][] = [
    ['Press **Play Game**, then `s`.', 'Press <b>Play Game</b>, then <code>s</code>.'],
    ['**a *b* `**` [c](d.md#e)**', '<b>a <i>b</i> `</b>` <a d.md#e>c</a>**'],
    ['[*a* `b`](c)', '<a c><i>a</i> <code>b</code></a>'],
    ['***both***', '<b>*both</b>*'],
    ['in*si*de, 2 * 3 * 4, *a *', 'in<i>si</i>de, 2 * 3 * 4, <i>a </i>'],
    ['[a](b c) [a](b(c)d) ![a](b)', '[a](b c) <a b(c>a</a>d) !<a b>a</a>'],
    ['`` _a_ <b>x</b> https://a.example [ ] done', '`` _a_ <b>x</b> https://a.example [ ] done'],
    ['', ''],
  ];
  for (const [line, expected] of lines) assert.equal(shown(parseGuideInline(line)), expected, line);
});

test('the blocks of a chapter', () => {
  // The first item decides whether a whole list is numbered, so "3. a", "- b", "1. c" stay one
  // numbered list. Table rows may differ in length from the head, and a pipe inside backticks
  // still splits a cell.
  const chapters: [text: string, blocks: unknown[]][] = [
    [' \n\r\n', []],
    ['# Title #\r## Any C##\n### a', ['1 Title #title', '2 Any C #any-c', '3 a #a']],
    ['#### a\n#b\n # c\n\n## ', ['#### a #b # c', '##']],
    ['a\n b \n- c\nd\n|e\n# f', ['a b', { bullets: ['c'] }, 'd', '|e', '1 f #f']],
    // Callouts
    ['> **Note:** a\n> b\n>\n> - c\n\n> d', [{ note: ['a b', { bullets: ['c'] }] }, { important: ['d'] }]],
    ['> **TIP**: \n>a', [{ tip: ['a'] }]],
    ['> **Warning** a\n>> **Tip:** b', [{ important: ['a', { tip: ['b'] }] }]],
    ['> **Why?** a', [{ important: ['<b>Why?</b> a'] }]],
    // Tables
    ['|a|b|\n|--|\n|1||`2|3`|\n| 4\n5', [{ table: [['a', 'b'], ['1', '', '`2', '3`'], ['4']] }, '5']],
    ['|a|\n|-|', ['|a|', '|-|']],
    // Lists
    ['3. a\n- b\n1. c', [{ numbers: ['a', 'b', 'c'] }]],
    ['- **a\n  b**\n\n- c\n\n  d', [{ bullets: ['<b>a b</b>', 'c'] }, 'd']],
    ['- a\n    - b\n  - c\n- d', [{ bullets: [['a', { bullets: ['b'] }, { bullets: ['c'] }], 'd'] }]],
    ['- [ ] a\n\n\n- b\n1) c', [{ bullets: ['[ ] a'] }, { bullets: ['b'] }, '1) c']],
    ['  * a\n- b', [{ bullets: ['a'] }, { bullets: ['b'] }]],
  ];
  for (const [text, blocks] of chapters) assert.deepEqual(parseGuideBlocks(text).map(outline), blocks, text);
});

test('headings keep ids of their own within a chapter, those in callouts among them', () => {
  // Looks at top-level headings only; those inside callouts are left out of the result.
  const ids = (text: string) =>
    parseGuideBlocks(text)
      .flatMap((block) => (block.t === 'h' ? block.id : []))
      .join(' ');
  // The heading in the callout is not listed but still uses up a number, hence the step from
  // "step-1" to "step-1-3". Titles that leave nothing for an id share the base "section".
  assert.equal(ids('## Step 1\n> ## Step 1\n\n## Step 1\n## ★\n## Ночь'), 'step-1 step-1-3 section section-2');
  assert.equal(ids("## Can't the café’s “TV” play 5×5 cards? Yes!"), 'cant-the-cafes-tv-play-5-5-cards-yes');
});
