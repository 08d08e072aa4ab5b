/** A section of the guide in the assistant's own Markdown, which has paragraphs and lists alone. */
import type { GuideBlock } from '../../lib/common/guide/blocks.ts';
import type { GuideInline } from '../../lib/common/guide/inline.ts';
import type { GuideList } from '../../lib/common/guide/list.ts';

/**
 * Keyed by the kind of inline. The same mark goes before and after the content.
 */
const MARKS = { text: '', code: '`', b: '**', i: '*', link: '' };

/**
 * An inline with "v" is a leaf; others hold inlines in "c" and are written from the inside out, so
 * bold around the text Home gives **Home**.
 */
const writeLine = (inlines: readonly GuideInline[]): string =>
  inlines
    .map((inline) => MARKS[inline.t] + ('v' in inline ? inline.v : writeLine(inline.c)) + MARKS[inline.t])
    .join('');

/**
 * Numbers come from the position, from 1 up. A nested list follows its item without indentation
 * and counts for itself.
 */
const writeList = ({ ordered, items }: GuideList): string =>
  items
    .flatMap(({ content, children }, at) => [
      `${ordered ? `${at + 1}.` : '-'} ${writeLine(content)}`,
      ...children.map(writeList),
    ])
    .join('\n');

const writeBlock = (block: GuideBlock): string => {
  switch (block.t) {
    case 'h':
      return `**${block.text}**`;
    case 'p':
      return writeLine(block.c);
    case 'list':
      return writeList(block);
    case 'table':
      // Each row becomes one bullet: cells A and B give "- A: B".
      return block.rows.map((cells) => `- ${cells.map(writeLine).join(': ')}`).join('\n');
    case 'callout':
      return writeAnswer(block.blocks);
  }
};

export const writeAnswer = (blocks: readonly GuideBlock[]): string => blocks.map(writeBlock).join('\n\n');
